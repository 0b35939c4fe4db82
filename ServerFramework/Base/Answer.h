// Answers without their types, on both sides of a query. What works with them is compiled once, not for each operation.
#pragma once
#include <coroutine>
#include <exception>
#include <memory>
#include <type_traits>
#include <utility>

#include "Base/Task.h"
#include "ServerFramework/Base/MessageType.h"

namespace ServerFramework {

// ---- the side that asks ----

// Whoever waits for the answer to a request. The first outcome wins; the others change nothing. Any thread.
class ICompletion {
public:
    virtual ~ICompletion() = default;
    // An answer of another type than the expected one is a failure. One without a type is a success that says no more.
    virtual void TrySetResult(AnyMessage response) = 0;
    virtual bool TrySetException(std::exception_ptr error) = 0;
};

namespace Detail {
std::exception_ptr UnexpectedResponse(const MessageType& expected, const AnyMessage& received);
}

template <class Response>
class Completion final : public ICompletion {
public:
    Korrin::Task<Response> GetTask() const { return m_source.Get(); }

    void TrySetResult(AnyMessage response) override {
        if constexpr (std::is_void_v<Response>)
            m_source.Set();
        else if (response.As<Response>())
            m_source.Set(std::move(*static_cast<Response*>(response.object.get())));
        else
            m_source.Fail(Detail::UnexpectedResponse(*TypeOf<Response>(), response));
    }
    bool TrySetException(std::exception_ptr error) override { return m_source.Fail(std::move(error)); }

private:
    const Korrin::TaskSource<Response> m_source{};
};

// ---- the side that answers ----

// What a handler is at work on.
class IAnswer {
public:
    virtual ~IAnswer() = default;
    virtual bool Done() const = 0;
    // Raises what the handler raised. Without an object when there is no message to send.
    virtual AnyMessage Message() const = 0;
    // False when the answer is there already.
    virtual bool AddWaiter(std::coroutine_handle<> waiter) const = 0;
};

// To be awaited: the end of an answer, also of one that failed.
struct AnswerEnd {
    const IAnswer& answer;
    bool await_ready() const { return answer.Done(); }
    bool await_suspend(std::coroutine_handle<> waiter) const { return answer.AddWaiter(waiter); }
    void await_resume() const {}
};

template <class Response>
class Answer final : public IAnswer {
public:
    explicit Answer(Korrin::Task<Response> task) : m_task(std::move(task)) {}

    bool Done() const override { return m_task.Done(); }
    AnyMessage Message() const override {
        if constexpr (std::is_void_v<Response>)
            return m_task.Result(), AnyMessage();
        else
            return AnyMessage::Of(m_task.Result());
    }
    bool AddWaiter(std::coroutine_handle<> waiter) const override { return m_task.await_suspend(waiter); }

private:
    const Korrin::Task<Response> m_task;
};

// Gives the answer of a handler to whoever waits for it, at once if it is there already. The handler lives as long.
void Forward(std::shared_ptr<void> handler, std::unique_ptr<IAnswer> answer, std::shared_ptr<ICompletion> to);

}  // namespace ServerFramework
