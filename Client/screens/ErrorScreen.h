// A plain text in place of the game.
#pragma once
#include <string>

#include "Client/core/Names.h"

namespace Korrin::Client {

class ErrorScreen : public BLWScreen {
public:
    static void Describe(Description<ErrorScreen>& is);

    static void Open(const std::string& errorMsg);

private:
    void Init(const std::string& errorMsg);

    Ref<BLWText> m_label;
};

}  // namespace Korrin::Client
