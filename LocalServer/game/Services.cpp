#include "LocalServer/game/Services.h"

#include <utility>

#include "Base/records/Codec.h"
#include "Engine/Core/values/Blanks.h"
#include "Engine/Core/values/CoreError.h"
#include "Engine/Transport/contracts/ChatService.h"
#include "Engine/Transport/contracts/GameService.h"
#include "Engine/Transport/contracts/HacksService.h"
#include "LocalServer/game/Commands.h"
#include "LocalServer/game/ConfigShelf.h"
#include "LocalServer/game/Sessions.h"
#include "LocalServer/game/Turn.h"

namespace Korrin::LocalServer {

using namespace Transport;
using SessionPtr = std::shared_ptr<Session>;

namespace {

struct Game {
    LocalServer::World& World;
    LocalServer::Sessions& Sessions;
    const ConfigShelf& Configs;
    const bool ServesTesters;
};

template <class Reply>
Sessions::Told ToldBy(const Reply& reply) {
    Sessions::Told told{};
    if constexpr (requires { reply.player; }) told.Player = reply.player.has_value();
    if constexpr (requires { reply.inventory; }) told.Inventory = true;
    if constexpr (requires { reply.structures; }) told.Structures = true;
    if constexpr (requires { reply.army_unit_skills; }) told.Skills = true;
    if constexpr (requires { reply.armies; }) told.Armies = true;
    if constexpr (requires { reply.army; }) told.Armies = true;
    if constexpr (requires { reply.base_army; }) told.Armies = true;
    return told;
}

// Runs a command for the player of its session.
template <class Reply, class Command>
Reply Perform(const Game& game, Session& session, const Command& command) {
    if constexpr (Commands::NeverSent<Command>) {
        throw Core::KernelError(Core::Status::COMMAND_NOT_FOUND);
    } else {
        game.Sessions.Collect();
        const Turn turn{game.World, *game.World.FindPlayer(session.PlayerId), game.Configs, game.ServesTesters};
        try {
            if constexpr (std::is_void_v<Reply>) {
                return Commands::Run(turn, command);
            } else {
                Reply reply = Commands::Run(turn, command);
                game.Sessions.DoneBy(session.PlayerId, ToldBy(reply));
                return reply;
            }
        } catch (const Core::CoreError& error) {
            // The configuration doesn't know what the command names.
            throw Core::KernelError(error.what(), Core::Status::INVALID_ARGUMENT);
        }
    }
}

class GameHandler final : public GameOperations::Handling<GameHandler, SessionPtr> {
public:
    explicit GameHandler(const Game& game) : m_game(game) {}

    template <class Command>
    Task<GameOperations::ReplyTo<Command>> Answer(Command command, SessionPtr session, std::stop_token) {
        auto reply = Perform<GameOperations::ReplyTo<Command>>(m_game, *session, command);
        if constexpr (std::same_as<Command, CmdLoad>) session->IsLoaded = true;
        co_return reply;
    }

private:
    const Game m_game;
};

class HacksHandler final : public HacksOperations::Handling<HacksHandler, SessionPtr> {
public:
    explicit HacksHandler(const Game& game) : m_game(game) {}

    template <class Command>
    Task<HacksOperations::ReplyTo<Command>> Answer(Command command, SessionPtr session, std::stop_token) {
        // Every client sends this one.
        constexpr bool isForAll = std::same_as<Command, CmdHackConfigureTimeouts>;
        if (!isForAll && !m_game.ServesTesters) throw Core::KernelError(Core::Status::COMMAND_NOT_FOUND);
        if constexpr (std::same_as<Command, CmdHackKickMe>)
            co_return m_game.Sessions.Kick(session->PlayerId, Protobuf::Shared::SessionStatus::KickedByPlayer);
        else
            co_return Perform<HacksOperations::ReplyTo<Command>>(m_game, *session, command);
    }

private:
    const Game m_game;
};

class ChatHandler final : public IChat<SessionPtr> {
public:
    explicit ChatHandler(const Game& game) : m_game(game) {}

    // Everybody gets what one writes: nothing empty, no books, and no flood of lines.
    Task<> Handle(CmdSendChat command, SessionPtr session, std::stop_token) override {
        constexpr std::size_t longestLine = 2000;
        constexpr int mostLinesPerSecond = 5;
        const bool isEmpty = Core::WithoutBlanks(TextOf(command.text)).empty();
        if (isEmpty || Records::ToBytes(command).size() > longestLine)
            throw Core::KernelError(Core::Status::INVALID_ARGUMENT);
        const std::int64_t now = m_game.World.NowSeconds();
        if (std::exchange(session->LastLineAt, now) != now) session->LinesInThatSecond = 0;
        if (++session->LinesInThatSecond > mostLinesPerSecond)
            throw Core::KernelError(Core::Status::OPERATION_NOT_PERMITTED);
        m_game.Sessions.Say(session->PlayerId, command.channel.value_or(TilloChannel()), command.text);
        co_return;
    }

private:
    const Game m_game;
};

}  // namespace

struct Services::Handlers {
    explicit Handlers(const Game& with)
        : game(std::make_shared<GameHandler>(with)),
          hacks(std::make_shared<HacksHandler>(with)),
          chat(std::make_shared<ChatHandler>(with)) {}

    std::shared_ptr<GameHandler> game;
    std::shared_ptr<HacksHandler> hacks;
    std::shared_ptr<ChatHandler> chat;
};

Services::Services(World& world, Sessions& sessions, const ConfigShelf& configs, bool servesTesters)
    : m_handlers(std::make_unique<Handlers>(Game{world, sessions, configs, servesTesters})) {}
Services::~Services() = default;

void Services::AddTo(const SessionPtr& session) const {
    const auto toSession = [session](const ServerFramework::QueryContext&) { return session; };
    AddGameService(session->Connection, m_handlers->game, toSession);
    AddHacksService(session->Connection, m_handlers->hacks, toSession);
    AddChatService(session->Connection, m_handlers->chat, toSession);
}

}  // namespace Korrin::LocalServer
