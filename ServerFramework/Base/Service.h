// A whole service from one table: what asks, what answers, and what stands between the two.
//
//     struct GameTable : OperationTable<
//         Op<"Load", CmdLoad, ReplyLoad>,
//         Op<"KickMe", CmdKickMe>> {};  // one way: success is answered without a message
//     using Game = Service<GameTable>;
//
// The table has a name of its own, so that errors and stack traces show that and not all of its rows.
//
// An operation is called by its command, whose type names it:
//
//     const auto client = Game::AddClient(connection);
//     auto loading = client->Call(CmdLoad{.player_id = 7}, stop);
//     const ReplyLoad reply = co_await loading;
//
// A server implements the handler, one function for each row, and registers it:
//
//     class GameServer final : public Game::IHandler<Player> {
//         Task<ReplyLoad> Handle(CmdLoad command, Player player, std::stop_token stop) override;
//         Task<> Handle(CmdKickMe command, Player player, std::stop_token stop) override;
//     };
//     Game::AddService(connection, std::make_shared<GameServer>(), FindPlayer);
//
// Handlers take everything by value, for as coroutines they outlive the call.
#pragma once
#include <algorithm>
#include <array>
#include <concepts>
#include <cstdint>
#include <functional>
#include <memory>
#include <stop_token>
#include <string_view>
#include <tuple>
#include <type_traits>
#include <utility>

#include "Base/Errors.h"
#include "Base/Task.h"
#include "ServerFramework/Base/BaseClient.h"
#include "ServerFramework/Base/BaseService.h"

namespace ServerFramework {

// ---- the rows of a table ----

template <std::size_t N>
struct OperationName {
    char text[N]{};
    constexpr OperationName(const char (&name)[N]) { std::copy_n(name, N, text); }
};

template <class M>
constexpr int OpcodeOf() {
    if constexpr (std::is_void_v<M>)
        return Operation::OneWay;
    else
        return M::Opcode;
}

// The opcodes are those of the messages unless the row says otherwise.
template <OperationName Name, class C, class R = void, int RequestOpcode = OpcodeOf<C>(),
          int ReplyOpcode = OpcodeOf<R>()>
struct Op {
    using Command = C;
    using Reply = R;

    static constexpr const MessageType* ReplyType() {
        if constexpr (std::is_void_v<R>)
            return &NoResponse;
        else
            return &rowOf<R>;
    }
    static constexpr Operation row{
        {{Name.text, sizeof Name.text - 1}, &rowOf<C>, ReplyType()}, RequestOpcode, ReplyOpcode};
};

template <class... Ops>
struct OperationTable {
    static constexpr std::array<Operation, sizeof...(Ops)> operations{Ops::row...};
    static constexpr std::array requestOpcodes{Ops::row.requestOpcode...};
    static constexpr std::array replyOpcodes{Ops::row.replyOpcode...};

    template <std::size_t Number>
    using Row = std::tuple_element_t<Number, std::tuple<Ops...>>;

    // Which row has this command; their number when none has.
    template <class Command>
    static constexpr std::size_t RowOf() {
        constexpr std::array<bool, sizeof...(Ops)> same{std::same_as<Command, typename Ops::Command>...};
        return static_cast<std::size_t>(std::ranges::find(same, true) - same.begin());
    }
};

// ---- the service ----

// In here a row goes by its number: its types would get into the names of symbols, and with them the whole table.
template <class Table>
struct Service {
    static constexpr std::array operations = Table::operations;
    static constexpr std::size_t size = operations.size();

    template <std::size_t Number>
    struct Row {
        using Command = typename Table::template Row<Number>::Command;
        using Reply = typename Table::template Row<Number>::Reply;
    };
    template <class Command>
    static constexpr std::size_t rowOf = Table::template RowOf<Command>();
    template <class Command>
    static constexpr bool knows = rowOf<Command> < size;
    template <class Command>
    using ReplyTo = typename Row<rowOf<Command>>::Reply;

    class IClient {
    public:
        virtual ~IClient() = default;

        // The task ends with the reply, with the failure of the query, or as cancelled as soon as a stop is requested.
        template <class Command>
        requires knows<Command> Korrin::Task<ReplyTo<Command>> Call(const Command& command,
                                                                    std::stop_token cancel = {}) {
            const auto completion = std::make_shared<Completion<ReplyTo<Command>>>();
            Ask(operations[rowOf<Command>], AnyMessage::Borrowed(command), completion, std::move(cancel));
            return completion->GetTask();
        }

    protected:
        // The command is borrowed for the call.
        virtual void Ask(const Operation& operation, const AnyMessage& command, std::shared_ptr<ICompletion> completion,
                         std::stop_token cancel) = 0;
    };

    // What a server implements: a function for each of the first rows.
    template <class Context, std::size_t Rows>
    class IHandlerOf : public IHandlerOf<Context, Rows - 1> {
    public:
        using IHandlerOf<Context, Rows - 1>::Handle;
        virtual Korrin::Task<typename Row<Rows - 1>::Reply> Handle(typename Row<Rows - 1>::Command command,
                                                                   Context context, std::stop_token cancel) = 0;
    };
    template <class Context>
    class IHandlerOf<Context, 0> {
    public:
        virtual ~IHandlerOf() = default;
        void Handle() = delete;
    };

    template <class Context>
    class IHandler : public IHandlerOf<Context, size> {
    public:
        // Calls the function for this command.
        std::unique_ptr<IAnswer> Start(const Operation& operation, const AnyMessage& command, Context context,
                                       std::stop_token cancel) {
            static constexpr std::array start = []<std::size_t... Numbers>(std::index_sequence<Numbers...>) {
                return std::array{&IHandler::StartRow<Numbers>...};
            }
            (std::make_index_sequence<size>());
            const auto row = static_cast<std::size_t>(&operation - operations.data());
            return (this->*start[row])(command, std::move(context), std::move(cancel));
        }

    private:
        template <std::size_t Number>
        std::unique_ptr<IAnswer> StartRow(const AnyMessage& command, Context context, std::stop_token cancel) {
            return std::make_unique<Answer<typename Row<Number>::Reply>>(
                this->Handle(*command.As<typename Row<Number>::Command>(), std::move(context), std::move(cancel)));
        }
    };

    // For a handler that treats all commands alike: one template takes the place of all functions. It is
    // Task<ReplyTo<Command>> Self::Answer(Command, Context, std::stop_token).
    template <class Self, class Context, std::size_t Rows = size>
    class Handling : public Handling<Self, Context, Rows - 1> {
    public:
        using Handling<Self, Context, Rows - 1>::Handle;
        Korrin::Task<typename Row<Rows - 1>::Reply> Handle(typename Row<Rows - 1>::Command command, Context context,
                                                           std::stop_token cancel) final {
            return static_cast<Self&>(*this).Answer(std::move(command), std::move(context), std::move(cancel));
        }
    };
    template <class Self, class Context>
    class Handling<Self, Context, 0> : public IHandler<Context> {};

    // ---- over a connection ----

    class Client final : public BaseClient, public IClient {
    public:
        explicit Client(IConnection& connection) : BaseClient(connection, operations) {}

    private:
        void Ask(const Operation& operation, const AnyMessage& command, std::shared_ptr<ICompletion> completion,
                 std::stop_token cancel) override {
            Send(operation, command, std::move(completion), std::move(cancel));
        }
    };

    template <class Context>
    class Dispatcher : public BaseService {
    public:
        Dispatcher(std::shared_ptr<IHandler<Context>> handler, ContextConverter<Context> convert,
                   std::shared_ptr<ITracer> tracer = nullptr)
            : BaseService(operations, std::move(tracer)), m_handler(std::move(handler)), m_convert(std::move(convert)) {
            if (!m_handler) throw Korrin::ArgumentError("a service needs a handler", "handler");
            if (!m_convert) throw Korrin::ArgumentError("a service has to know what to tell its handler", "func");
        }

    private:
        std::unique_ptr<IAnswer> Serve(const Operation& operation, const AnyMessage& command,
                                       const QueryContext& context, std::stop_token stop) override {
            return m_handler->Start(operation, command, m_convert(context), std::move(stop));
        }

        const std::shared_ptr<IHandler<Context>> m_handler;
        const ContextConverter<Context> m_convert;
    };

    // For a server that is both: it derives from this and implements the functions of the handler.
    template <class Context>
    class ServiceBase : public Dispatcher<Context>, public IHandler<Context> {
    public:
        explicit ServiceBase(ContextConverter<Context> convert, std::shared_ptr<ITracer> tracer = nullptr)
            : Dispatcher<Context>(std::shared_ptr<IHandler<Context>>(std::shared_ptr<void>(), this), std::move(convert),
                                  std::move(tracer)) {}
    };

    // ---- without a connection ----

    // Lets a handler be called like a client.
    template <class Context>
    class HandlerAsClient : public IClient {
    public:
        const std::shared_ptr<IHandler<Context>> service;

    protected:
        explicit HandlerAsClient(std::shared_ptr<IHandler<Context>> handler) : service(std::move(handler)) {}
        // Asked once for each call.
        virtual Context MakeContext(const AnyMessage& request) = 0;

    private:
        void Ask(const Operation& operation, const AnyMessage& command, std::shared_ptr<ICompletion> completion,
                 std::stop_token cancel) override {
            Context context = MakeContext(command);
            auto answer = service->Start(operation, command, std::move(context), std::move(cancel));
            Forward(service, std::move(answer), std::move(completion));
        }
    };

    // Lets a client stand where a handler is wanted: it asks on.
    template <class Context>
    class ClientAsHandler final : public Handling<ClientAsHandler<Context>, Context> {
    public:
        explicit ClientAsHandler(std::shared_ptr<IClient> client) : m_client(std::move(client)) {}

        template <class Command>
        Korrin::Task<ReplyTo<Command>> Answer(const Command& command, Context, std::stop_token cancel) {
            return m_client->Call(command, std::move(cancel));
        }

    private:
        const std::shared_ptr<IClient> m_client;
    };

    // ---- registration ----

    static std::shared_ptr<Client> AddClient(IConnection& source) {
        auto client = std::make_shared<Client>(source);
        source.AddDispatcher(client);
        return client;
    }
    // The context of the handler is what `convert` makes of a query.
    template <class Handler, std::invocable<const QueryContext&> Convert>
    static auto AddService(IConnection& source, std::shared_ptr<Handler> handler, Convert convert,
                           std::shared_ptr<ITracer> tracer = nullptr) {
        using Context = std::decay_t<std::invoke_result_t<Convert, const QueryContext&>>;
        auto service = std::make_shared<Dispatcher<Context>>(std::move(handler), std::move(convert), std::move(tracer));
        source.AddDispatcher(service);
        return service;
    }
    // For a handler that wants the query itself.
    static auto AddService(IConnection& source, std::shared_ptr<IHandler<QueryContext>> handler,
                           std::shared_ptr<ITracer> tracer = nullptr) {
        return AddService(source, std::move(handler), std::identity(), std::move(tracer));
    }
};

}  // namespace ServerFramework
