#include "Client/account/EnvButton.h"

namespace Korrin::Client {

void EnvButton::Init(const ServerEnvironment& environment, const std::shared_ptr<const Template>& look) {
    m_environment = environment;
    SetTemplate(look);
    SetLabel(environment.name.value_or(""));
    SetListener([this](BLWButton&) { EnvironmentScreen::LogIn(m_environment); });
}

}  // namespace Korrin::Client
