// Events, and the comparable handlers that serve them.
//
//     Event<int, const std::string&> Changed;
//
//     Changed.Add(Bind<&Screen::OnChanged>(this));      // until it is removed by an equal delegate:
//     Changed.Remove(Bind<&Screen::OnChanged>(this));
//     m_changed = Changed.Subscribe([this](int id, const std::string&) { Show(id); });  // until m_changed goes
//
//     Changed.Raise(7, name);
#pragma once
#include <concepts>
#include <cstddef>
#include <functional>
#include <memory>
#include <type_traits>
#include <utility>
#include <vector>

namespace Korrin {

// What a delegate calls, whatever its signature: two keys are equal when they name the same function on the same
// object.
struct DelegateKey {
    void* target = nullptr;  // none for a free function
    void (*function)() = nullptr;

    explicit operator bool() const { return function != nullptr; }
    bool operator==(const DelegateKey&) const = default;
};

template <class Signature>
class Delegate;

// A function, or a member function on an object, in two words. It does not keep its object alive. Two delegates made
// from the same function and object are equal; so an object has to be given by the same type each time.
template <class Result, class... Args>
class Delegate<Result(Args...)> {
public:
    Delegate() = default;
    // From the key of a delegate of this very signature.
    explicit Delegate(const DelegateKey& key) : m_target(key.target), m_call(reinterpret_cast<Call>(key.function)) {}

    // For a function whose parameters are not exactly Args. Bind() below suits all others.
    template <auto Function>
    static Delegate To() {
        return Delegate(nullptr, &CallFunction<Function>);
    }
    template <auto Function, class T>
    static Delegate To(T* object) {
        return Delegate(const_cast<std::remove_const_t<T>*>(object), &CallOn<Function, T>);
    }

    Result operator()(Args... args) const { return m_call(m_target, std::forward<Args>(args)...); }
    explicit operator bool() const { return m_call != nullptr; }
    bool operator==(const Delegate&) const = default;

    DelegateKey Key() const { return {m_target, reinterpret_cast<void (*)()>(m_call)}; }

private:
    using Call = Result (*)(void* target, Args...);
    Delegate(void* target, Call call) : m_target(target), m_call(call) {}

    // Not lambdas: these have one address in the whole program, and equality rests on it.
    template <auto Function>
    static Result CallFunction(void*, Args... args) {
        return std::invoke(Function, std::forward<Args>(args)...);
    }
    template <auto Function, class T>
    static Result CallOn(void* target, Args... args) {
        return std::invoke(Function, static_cast<T*>(target), std::forward<Args>(args)...);
    }

    void* m_target = nullptr;
    Call m_call = nullptr;
};

template <class Result, class... Args>
Delegate<Result(Args...)> DelegateFor(Result (*)(Args...));
template <class Result, class T, class... Args>
Delegate<Result(Args...)> DelegateFor(Result (T::*)(Args...));
template <class Result, class T, class... Args>
Delegate<Result(Args...)> DelegateFor(Result (T::*)(Args...) const);

// Bind<&Screen::OnChanged>(this), Bind<&OnChanged>(): a delegate of the function's own signature.
template <auto Function>
auto Bind() {
    return decltype(DelegateFor(Function))::template To<Function>();
}
template <auto Function, class T>
auto Bind(T* object) {
    return decltype(DelegateFor(Function))::template To<Function>(object);
}

// The handlers of one event. Only Event and Subscription use it.
class EventHandlers {
public:
    using Destroy = void (*)(void* target);
    struct Handler {
        DelegateKey key;            // no function: removed while the event was raised
        Destroy destroy = nullptr;  // for a lambda, which the event owns
    };

    EventHandlers() = default;
    EventHandlers(const EventHandlers&) = delete;
    EventHandlers& operator=(const EventHandlers&) = delete;
    ~EventHandlers();

    void Add(const Handler& handler);
    bool RemoveLast(const DelegateKey& key);
    std::size_t RemoveTarget(const void* target);
    bool Empty() const;
    void Close() { m_closed = true; }

    // Stands around each raising: what is removed meanwhile stays in its place until the outermost one ends.
    class Raising {
    public:
        explicit Raising(std::shared_ptr<EventHandlers> handlers);
        ~Raising();
        Raising(const Raising&) = delete;
        Raising& operator=(const Raising&) = delete;

        // The next handler of those that were there at the start and still are; none at the end.
        DelegateKey Next();

    private:
        std::shared_ptr<EventHandlers> m_handlers;
        std::size_t m_next = 0;
        std::size_t m_end;
    };

private:
    void Sweep();

    std::vector<Handler> m_handlers;
    int m_raising = 0;  // how many raisings are under way, one inside the other
    bool m_removed = false;
    bool m_closed = false;
};

// Keeps a lambda subscribed. It may outlive its event.
class [[nodiscard]] Subscription {
public:
    Subscription() = default;
    Subscription(std::weak_ptr<EventHandlers> handlers, const DelegateKey& key)
        : m_handlers(std::move(handlers)), m_key(key) {}
    Subscription(Subscription&&) noexcept = default;
    Subscription& operator=(Subscription&& other) noexcept;
    ~Subscription() { End(); }

    void End();

private:
    std::weak_ptr<EventHandlers> m_handlers;
    DelegateKey m_key;
};

// Calls its handlers in the order in which they were added. Everything happens on one thread.
//
// A handler may add and remove handlers, raise the event again and destroy it. One that is added meanwhile is first
// called the next time; one that is removed is not called any more, since its object may be gone; when the event is
// destroyed, its raising ends. An exception of a handler leaves Raise, and the handlers behind it are not called.
template <class... Args>
class Event {
public:
    using Handler = Delegate<void(Args...)>;

    Event() = default;
    Event(const Event&) = delete;
    Event& operator=(const Event&) = delete;
    ~Event() {
        if (const auto handlers = std::move(m_handlers)) handlers->Close();
    }

    // A handler that is added twice is called twice.
    void Add(Handler handler) { Handlers()->Add({handler.Key(), nullptr}); }
    // Removes the last one that is equal. False when there is none.
    bool Remove(Handler handler) { return m_handlers && m_handlers->RemoveLast(handler.Key()); }
    // Removes all delegates bound to this object and answers their number.
    std::size_t RemoveTarget(const void* target) { return m_handlers ? m_handlers->RemoveTarget(target) : 0; }

    template <std::invocable<Args...> Function>
    Subscription Subscribe(Function function) {
        auto owned = std::make_unique<Function>(std::move(function));
        const DelegateKey key = Handler::template To<&Event::Invoke<Function>>(owned.get()).Key();
        Handlers()->Add({key, [](void* target) { delete static_cast<Function*>(target); }});
        owned.release();
        return Subscription(m_handlers, key);
    }

    void Raise(Args... args) const {
        if (!m_handlers) return;
        EventHandlers::Raising raising(m_handlers);
        while (const DelegateKey next = raising.Next()) Handler{next}(args...);
    }

    bool Empty() const { return !m_handlers || m_handlers->Empty(); }

private:
    template <class Function>
    static void Invoke(Function* function, Args... args) {
        std::invoke(*function, std::forward<Args>(args)...);
    }
    const std::shared_ptr<EventHandlers>& Handlers() {
        if (!m_handlers) m_handlers = std::make_shared<EventHandlers>();
        return m_handlers;
    }
    std::shared_ptr<EventHandlers> m_handlers;
};

}  // namespace Korrin
