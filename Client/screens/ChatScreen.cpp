#include "Client/screens/ChatScreen.h"

#include "Client/core/server/ServerCmds.h"
#include "Engine/Core/values/Blanks.h"

namespace Korrin::Client {

void ChatScreen::Describe(Description<ChatScreen>& is) {
    is.Inherits<BLWScreen>();
    is.Field("m_inputField", &ChatScreen::m_inputField);
    is.Operation("OnSendClicked", &ChatScreen::OnSendClicked);
}

void ChatScreen::Open(const Transport::TilloChannel& channel) {
    if (auto* const screen = BLWScreenManager::Show<ChatScreen>(ScreenID::ChatPopup)) screen->Init(channel);
}

void ChatScreen::Init(const Transport::TilloChannel& channel) {
    m_channel = channel;
    m_inputField->SetText("");
}

void ChatScreen::OnSendClicked() {
    if (!Rules::WithoutBlanks(m_inputField->Text()).empty())
        ServerCmds::SendChatMessage(m_channel, m_inputField->Text());
    HideMe();
}

}  // namespace Korrin::Client
