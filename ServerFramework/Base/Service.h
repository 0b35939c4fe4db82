// A whole service from one table: what asks, what answers, and what stands between the two.
//
//     using Game = Service<Op<"Load", CmdLoad, ReplyLoad>, Op<"SendArmy", CmdSendArmy, ReplySendArmy>>;
//     using Hacks = Service<Op<"HackKickMe", CmdHackKickMe>>;      // one way: success is answered without a message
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
//         Task<ReplySendArmy> Handle(CmdSendArmy command, Player player, std::stop_token stop) override;
//     };
//     Game::AddService<Player>(connection, std::make_shared<GameServer>(), FindPlayer);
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

// ---- the faces of a service, one function for each row ----

template <class O>
class IClientRow {
public:
    virtual Korrin::Task<typename O::Reply> Call(const typename O::Command& command, std::stop_token cancel = {}) = 0;

protected:
    ~IClientRow() = default;
};

template <class Context, class O>
class IHandlerRow {
public:
    virtual Korrin::Task<typename O::Reply> Handle(typename O::Command command, Context context,
                                                   std::stop_token cancel) = 0;

protected:
    ~IHandlerRow() = default;
};

// Implements each row of IClient by Self::Ask<O>(command, cancel).
template <class Self, class IClient, class... Ops>
class Callable : public IClient {};
template <class Self, class IClient, class O, class... Rest>
class Callable<Self, IClient, O, Rest...> : public Callable<Self, IClient, Rest...> {
public:
    using Callable<Self, IClient, Rest...>::Call;
    Korrin::Task<typename O::Reply> Call(const typename O::Command& command, std::stop_token cancel = {}) final {
        return static_cast<Self&>(*this).template Ask<O>(command, std::move(cancel));
    }
};

// Implements each row of IHandler by Self::Answer<O>(command, context, cancel).
template <class Self, class IHandler, class Context, class... Ops>
class Handling : public IHandler {};
template <class Self, class IHandler, class Context, class O, class... Rest>
class Handling<Self, IHandler, Context, O, Rest...> : public Handling<Self, IHandler, Context, Rest...> {
public:
    using Handling<Self, IHandler, Context, Rest...>::Handle;
    Korrin::Task<typename O::Reply> Handle(typename O::Command command, Context context, std::stop_token cancel) final {
        return static_cast<Self&>(*this).template Answer<O>(command, std::move(context), std::move(cancel));
    }
};

// ---- the service ----

template <class... Ops>
struct Service {
    static constexpr std::array<Operation, sizeof...(Ops)> operations{Ops::row...};

    class IClient : public IClientRow<Ops>... {
    public:
        virtual ~IClient() = default;
        using IClientRow<Ops>::Call...;
    };

    template <class Context>
    class IHandler : public IHandlerRow<Context, Ops>... {
    public:
        virtual ~IHandler() = default;
        using IHandlerRow<Context, Ops>::Handle...;
    };

    // Asks over a connection.
    class Client final : public BaseClient, public Callable<Client, IClient, Ops...> {
    public:
        explicit Client(IConnection& connection) : BaseClient(connection, operations) {}

        template <class O>
        Korrin::Task<typename O::Reply> Ask(const typename O::Command& command, std::stop_token cancel) {
            return Request<typename O::Reply>(command, O::row.requestOpcode, std::move(cancel));
        }
    };

    // Makes what a handler is told about a query, once for each command.
    template <class Context>
    using Convert = std::function<Context(const QueryContext& context)>;

    // Has a handler answer what comes over a connection.
    template <class Context>
    class Dispatcher : public BaseService {
    public:
        Dispatcher(std::shared_ptr<IHandler<Context>> handler, Convert<Context> convert,
                   std::shared_ptr<ITracer> tracer = nullptr)
            : BaseService(operations, std::move(tracer)), m_handler(std::move(handler)), m_convert(std::move(convert)) {
            if (!m_convert) throw Korrin::ArgumentError("a service has to know what to tell its handler", "func");
        }

    protected:
        using Query = BaseService::Query;

        void Serve(std::shared_ptr<Query> query, AnyMessage command) override {
            static constexpr std::array serve{&Dispatcher::ServeRow<Ops>...};
            const auto row = static_cast<std::size_t>(&query->operation - operations.data());
            (this->*serve[row])(std::move(query), command);
        }

    private:
        template <class O>
        void ServeRow(std::shared_ptr<Query> query, AnyMessage& command) {
            auto answer = Start<O>(*query, *static_cast<typename O::Command*>(command.object.get()));
            Continue(std::move(query), std::move(answer));
        }
        // A handler that raises an error instead of giving a task has failed like any other.
        template <class O>
        Korrin::Task<typename O::Reply> Start(const Query& query, typename O::Command& command) {
            try {
                return m_handler->Handle(std::move(command), m_convert(query.context), query.stop.get_token());
            } catch (...) {
                const Korrin::TaskSource<typename O::Reply> failed;
                failed.Fail(std::current_exception());
                return failed.Get();
            }
        }

        const std::shared_ptr<IHandler<Context>> m_handler;
        const Convert<Context> m_convert;
    };

    // For a server that is both: it derives from this and implements the functions of the handler.
    template <class Context>
    class ServiceBase : public Dispatcher<Context>, public IHandler<Context> {
    public:
        explicit ServiceBase(Convert<Context> convert, std::shared_ptr<ITracer> tracer = nullptr)
            : Dispatcher<Context>(std::shared_ptr<IHandler<Context>>(std::shared_ptr<void>(), this), std::move(convert),
                                  std::move(tracer)) {}
    };

    // ---- forwarders: without a connection between them ----

    // Lets a handler be called like a client.
    template <class Context>
    class HandlerAsClient : public Callable<HandlerAsClient<Context>, IClient, Ops...> {
    public:
        template <class O>
        Korrin::Task<typename O::Reply> Ask(const typename O::Command& command, std::stop_token cancel) {
            Context context = MakeContext(AnyMessage::Borrowed(command));
            return service->Handle(command, std::move(context), std::move(cancel));
        }
        const std::shared_ptr<IHandler<Context>> service;

    protected:
        explicit HandlerAsClient(std::shared_ptr<IHandler<Context>> handler) : service(std::move(handler)) {}
        // Asked once for each call. The request is borrowed for as long.
        virtual Context MakeContext(const AnyMessage& request) = 0;
    };

    // Lets a client stand where a handler is wanted: it asks on.
    template <class Context>
    class ClientAsHandler final : public Handling<ClientAsHandler<Context>, IHandler<Context>, Context, Ops...> {
    public:
        explicit ClientAsHandler(std::shared_ptr<IClient> client) : m_client(std::move(client)) {}

        template <class O>
        Korrin::Task<typename O::Reply> Answer(const typename O::Command& command, Context, std::stop_token cancel) {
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
    template <class Context>
    static std::shared_ptr<Dispatcher<Context>> AddService(IConnection& source,
                                                           std::shared_ptr<IHandler<Context>> handler,
                                                           std::type_identity_t<Convert<Context>> convert,
                                                           std::shared_ptr<ITracer> tracer = nullptr) {
        auto service = std::make_shared<Dispatcher<Context>>(std::move(handler), std::move(convert), std::move(tracer));
        source.AddDispatcher(service);
        return service;
    }
    // For a handler that wants the query itself.
    static std::shared_ptr<Dispatcher<QueryContext>> AddService(IConnection& source,
                                                                std::shared_ptr<IHandler<QueryContext>> handler,
                                                                std::shared_ptr<ITracer> tracer = nullptr) {
        return AddService<QueryContext>(source, std::move(handler), std::identity(), std::move(tracer));
    }
};

}  // namespace ServerFramework
