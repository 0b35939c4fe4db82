#include "ServerFramework/Base/Answer.h"

#include "Base/Errors.h"
#include "Base/Text.h"
#include "ServerFramework/Base/Connection.h"

namespace ServerFramework {

std::exception_ptr Detail::UnexpectedResponse(const MessageType& expected, const AnyMessage& received) {
    const MessageType& type = received.type ? *received.type : NoResponse;
    return std::make_exception_ptr(Korrin::FormatError(
        Korrin::FormatText("Expected response of type {0} but received {1}", expected.name, type.name)));
}

static Korrin::Task<> ForwardWhenDone([[maybe_unused]] std::shared_ptr<void> handler, std::unique_ptr<IAnswer> answer,
                                      std::shared_ptr<ICompletion> to) {
    const AnswerEnd end{*answer};
    co_await end;
    try {
        to->TrySetResult(answer->Message());
    } catch (...) {
        to->TrySetException(std::current_exception());
    }
}

void Forward(std::shared_ptr<void> handler, std::unique_ptr<IAnswer> answer, std::shared_ptr<ICompletion> to) {
    Korrin::Detach(ForwardWhenDone(std::move(handler), std::move(answer), std::move(to)), "forwarding an answer");
}

}  // namespace ServerFramework
