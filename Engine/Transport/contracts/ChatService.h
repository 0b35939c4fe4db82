// How a player's line reaches the chat. What others say arrives as a push, see TransportProtocol.h.
#pragma once
#include <array>
#include <utility>

#include "Engine/Transport/contracts/ChatMessages.h"
#include "ServerFramework/Base/Service.h"

namespace Korrin::Transport {
using ServerFramework::Op;

// The operation names no reply type, so a sent line gets no answer of its own.
struct ChatTable : ServerFramework::OperationTable<Op<"SendChat", CmdSendChat>> {};
using ChatOperations = ServerFramework::Service<ChatTable>;

// The number comes from CmdSendChat::Opcode. Changing it there stops the build here.
static_assert(ChatTable::requestOpcodes == std::array{4001});
// For an operation without a reply the table holds -1, which no uint16 opcode can equal.
static_assert(ChatTable::replyOpcodes == std::array{-1});

using IChatClient = ChatOperations::IClient;
template <class Context>
using IChat = ChatOperations::IHandler<Context>;
using ChatClient = ChatOperations::Client;
template <class Context>
using ChatService = ChatOperations::Dispatcher<Context>;
template <class Context>
using ChatServiceBase = ChatOperations::ServiceBase<Context>;
template <class Context>
using ChatForwarder = ChatOperations::HandlerAsClient<Context>;
template <class Context>
using ChatClientForwarder = ChatOperations::ClientAsHandler<Context>;

// A plain function pointer, so callers must pass every argument, including those that have a
// default.
inline constexpr auto AddChatClient = &ChatOperations::AddClient;
// A generic lambda passes on whatever arguments AddService is given, and forwarding keeps
// temporaries movable.
inline constexpr auto AddChatService = []<class... Arguments>(Arguments&&... arguments) {
    return ChatOperations::AddService(std::forward<Arguments>(arguments)...);
};

}  // namespace Korrin::Transport
