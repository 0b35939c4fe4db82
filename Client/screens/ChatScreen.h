// Writes a line into one channel of the chat.
#pragma once
#include "Client/core/Names.h"
#include "Engine/Transport/contracts/ChatMessages.h"
#include "Platform/scene/canvas/TextField.h"

namespace Korrin::Client {

class ChatScreen : public BLWScreen {
public:
    static void Describe(Description<ChatScreen>& is);

    static void Open(const Transport::TilloChannel& channel);

private:
    void Init(const Transport::TilloChannel& channel);
    void OnSendClicked();

    Ref<Platform::TextField> m_inputField;
    Transport::TilloChannel m_channel;
};

}  // namespace Korrin::Client
