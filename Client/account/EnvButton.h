// Logs in to one of the environments that EnvironmentScreen offers.
#pragma once
#include <memory>

#include "Client/account/EnvironmentScreen.h"
#include "Utils/widgets/BLWButton.h"

namespace Korrin::Client {

class EnvButton : public BLWButton {
public:
    static void Describe(Description<EnvButton>& is) { is.Inherits<BLWButton>(); }

    void Init(const ServerEnvironment& environment, const std::shared_ptr<const Template>& look);

private:
    ServerEnvironment m_environment;
};

}  // namespace Korrin::Client
