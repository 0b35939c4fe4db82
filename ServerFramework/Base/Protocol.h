// Messages that travel without an answer, from a list of their types.
//
//     using Pushes = Protocol<MsgReload, MsgUpdatePlayer>;
//
//     const auto pushes = Pushes::Add(connection);
//     pushes->Send(MsgReload{});
//     pushes->On<MsgReload>().Add(Bind<&Session::OnReload>(this));
//
// A handler object that has a function for each message hears of them behind the subscribers, who may come and go on
// any thread.
#pragma once
#include <array>
#include <concepts>
#include <functional>
#include <memory>
#include <tuple>
#include <type_traits>
#include <utility>

#include "Base/Errors.h"
#include "ServerFramework/Base/BaseProtocol.h"
#include "ServerFramework/Base/SharedEvent.h"

namespace ServerFramework {

template <class Context, class M>
class IMessageRow {
public:
    virtual void Handle(const M& message, const Context& context) = 0;

protected:
    ~IMessageRow() = default;
};

template <class... Messages>
struct Protocol {
    static constexpr std::array<Operation, sizeof...(Messages)> messages{
        Operation{{TypeName<Messages>::full, &rowOf<Messages>, &NoResponse}, Messages::Opcode, Operation::OneWay}...};
    static constexpr std::array opcodes{int{Messages::Opcode}...};

    template <class M>
    static constexpr bool knows = (std::same_as<M, Messages> || ...);

    template <class Context>
    class IHandler : public IMessageRow<Context, Messages>... {
    public:
        virtual ~IHandler() = default;
        using IMessageRow<Context, Messages>::Handle...;
    };

    // For code that only sends.
    class Sender : public BaseProtocol {
    public:
        template <class M>
        requires knows<M>
        void Send(const M& message) { Transmit(AnyMessage::Borrowed(message), M::Opcode); }
        template <class M>
        requires knows<M>
        void Send(const M& message, IQueryContext& context) {
            Transmit(AnyMessage::Borrowed(message), M::Opcode, context);
        }

    protected:
        explicit Sender(IConnection& connection) : BaseProtocol(connection, messages) {}
    };

    template <class Context>
    class Stub final : public Sender {
    public:
        // The handler may be missing.
        Stub(IConnection& connection, ContextConverter<Context> convert, std::shared_ptr<IHandler<Context>> service)
            : Sender(connection), m_convert(std::move(convert)), m_service(std::move(service)) {
            if (!m_convert) throw Korrin::ArgumentError("a protocol has to know what to tell its listeners", "convert");
        }

        template <class M>
        requires knows<M> SharedEvent<const M&, const Context&>
        &On() { return std::get<SharedEvent<const M&, const Context&>>(m_events); }

    private:
        bool HasListener(std::size_t row) const override {
            static constexpr std::array isEmpty{&Stub::IsEmpty<Messages>...};
            return m_service || !(this->*isEmpty[row])();
        }
        void Deliver(std::size_t row, const QueryContext& context, const AnyMessage& message) override {
            static constexpr std::array deliver{&Stub::DeliverAs<Messages>...};
            (this->*deliver[row])(m_convert(context), message);
        }

        template <class M>
        bool IsEmpty() const {
            return std::get<SharedEvent<const M&, const Context&>>(m_events).Empty();
        }
        template <class M>
        void DeliverAs(const Context& context, const AnyMessage& message) {
            On<M>().Raise(*message.As<M>(), context);
            if (m_service) m_service->Handle(*message.As<M>(), context);
        }

        const ContextConverter<Context> m_convert;
        const std::shared_ptr<IHandler<Context>> m_service;
        std::tuple<SharedEvent<const Messages&, const Context&>...> m_events;
    };

    // Registers with a connection. The context of the listeners is what `convert` makes of a message's query.
    template <std::invocable<const QueryContext&> Convert,
              class Context = std::decay_t<std::invoke_result_t<Convert, const QueryContext&>>>
    static std::shared_ptr<Stub<Context>> Add(
        IConnection& source, Convert convert,
        std::shared_ptr<std::type_identity_t<IHandler<Context>>> service = nullptr) {
        auto stub = std::make_shared<Stub<Context>>(source, std::move(convert), std::move(service));
        source.AddDispatcher(stub);
        return stub;
    }
    // For listeners that want the query itself.
    static std::shared_ptr<Stub<QueryContext>> Add(IConnection& source,
                                                   std::shared_ptr<IHandler<QueryContext>> service = nullptr) {
        return Add(source, std::identity(), std::move(service));
    }
};

}  // namespace ServerFramework
