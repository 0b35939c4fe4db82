// Who hears which messages. Everything here belongs to one thread.
//
//     connection.AddListener(Bind<&Game::OnReplyLoad>(this));     // void OnReplyLoad(const ReplyLoad&, QueryId)
//     connection.RemoveListener(Bind<&Game::OnReplyLoad>(this));
#pragma once
#include <cstddef>
#include <cstdint>
#include <optional>
#include <tuple>
#include <unordered_map>
#include <vector>

#include "Base/Event.h"
#include "ServerFramework/Base/MessageType.h"
#include "ServerFramework/ClientTransport/Frame.h"
#include "ServerFramework/ClientTransport/Sequence.h"

namespace Marlis::ClientTransport {

// The forms of a listener. A message from an unreliable channel comes with the frame in which it was sent. The message
// lasts as long as the call: copy what is to stay.
template <class T>
using OnMessageDelegate = Korrin::Delegate<void(const T& message)>;
template <class T>
using OnMessage2Delegate = Korrin::Delegate<void(const T& message, QueryId queryId)>;
template <class T>
using OnMessageFrameDelegate = Korrin::Delegate<void(const T& message, std::optional<Frame> frame)>;
template <class T>
using OnMessage2FrameDelegate = Korrin::Delegate<void(const T& message, std::optional<Frame> frame, QueryId queryId)>;
using OnTypelessMessageDelegate =
    Korrin::Delegate<void(const ServerFramework::AnyMessage& message, std::optional<Frame> frame, QueryId queryId)>;

// A received message on its way to the listeners.
struct DispatchJob {
    std::optional<ClientTransport::Frame> Frame{};
    ServerFramework::AnyMessage Message{};
    ClientTransport::QueryId QueryId{};

    std::tuple<std::optional<ClientTransport::Frame>, ClientTransport::QueryId> With() const {
        return {Frame, QueryId};
    }
};

// Calls the listeners of a message's type in the order in which they were added. A listener may add and remove
// listeners: one that is added for the type at hand hears the current message too, one that is removed does not any
// more, and no other is skipped or called twice.
class Listeners {
public:
    // Only types that stand here can have listeners; any other is an ArgumentError.
    void AddType(const ServerFramework::MessageType* type) { m_lists.try_emplace(type); }

    template <class T, class... More>
    void Add(Korrin::Delegate<void(const T&, More...)> listener) {
        Add(listener.Key(), ServerFramework::TypeOf<T>(), [](const Korrin::DelegateKey& key, const DispatchJob& job) {
            Korrin::Delegate<void(const T&, More...)>{key}(*job.Message.As<T>(), std::get<More>(job.With())...);
        });
    }
    void Add(OnTypelessMessageDelegate listener, const ServerFramework::MessageType* type);

    // Removes every listener that is equal.
    void Remove(const Korrin::DelegateKey& listener, const ServerFramework::MessageType* type);
    // Removes every listener that is bound to this object and answers their number.
    int RemoveForTarget(const void* target);

    // False when nobody listens. What a listener throws leaves this call, and those behind it are not called.
    bool Dispatch(const DispatchJob& job);

private:
    using Call = void (*)(const Korrin::DelegateKey& listener, const DispatchJob& job);
    struct Listener {
        Korrin::DelegateKey key;
        Call call;
    };
    using List = std::vector<Listener>;
    // A dispatch under way. Its place follows what is added and removed. A listener may pump the connection: then one
    // runs inside the other.
    struct Running {
        const List* list;
        std::size_t next;
        std::size_t end;
    };

    void Add(const Korrin::DelegateKey& key, const ServerFramework::MessageType* type, Call call);
    List& ListOf(const ServerFramework::MessageType* type);
    template <class Condition>
    int RemoveIf(List& list, Condition condition);

    std::unordered_map<const ServerFramework::MessageType*, List> m_lists;
    std::vector<Running> m_running;  // the innermost last
};

}  // namespace Marlis::ClientTransport
