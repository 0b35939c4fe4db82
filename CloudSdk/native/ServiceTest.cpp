/*
 * Tests how calls are registered, answered and dropped, with the test in the role of the library:
 * it takes an id from AddPendingCallback() or AddLastingHandler() and passes it to a receiver such
 * as Succeed or Fail. The handlers note what they get, and the log shows what was ignored or
 * failed. Together the cases pin down the order inside Receive(): find the call, find the handler,
 * claim the end, raise a pending error, run the handler.
 */
#include "CloudSdk/native/Service.h"

#include <barrier>

#include "CloudSdk/CloudTest.h"
#include "CloudSdk/native/Receive.h"
#include "CloudSdk/native/StringDict.h"
#include "CloudSdk/services/Eraser.h"

namespace Nimbo {
namespace {

using testing::Contains;
using testing::HasSubstr;
using testing::Not;

// A service whose calls the test answers in the library's place.
class Probe : public Service {
public:
    using Success = Callback<"Probe.Success", void(std::int32_t number)>;
    using Error = Callback<"Probe.Error", void(const std::string& message)>;
    using Progress = Callback<"Probe.Progress", void(double share), Answers::Many>;
    using Choice = Callback<"Probe.Choice", OptionalText(const std::string& text), Answers::Many>;
    using Content =
        Callback<"Probe.Content", bool(Korrin::OrderedMap<std::string, std::string> content), Answers::Many>;

    // A Summary serves as the native object, so it has to be deleted by delete_Summary. Which
    // object it is doesn't matter here, since the answers come from the test.
    static std::shared_ptr<Probe> New() { return std::make_shared<Probe>(NIMBOSDKPINVOKE::new_Summary(nullptr)); }
    explicit Probe(Created created) : Service("Probe", created, NIMBOSDKPINVOKE::delete_Summary) {}
    using Service::AddLastingHandler;
    using Service::AddPendingCallback;
};

// Only the kind is named; the result and the native parameters of Receive() are deduced from the
// declared function type.
constexpr Abi::Answer<Abi::Int> Succeed = Receive<Probe::Success>;
constexpr Abi::Answer<Abi::Text> Fail = Receive<Probe::Error>;
constexpr Abi::Answer<double> Progress = Receive<Probe::Progress>;
constexpr Abi::Question<Abi::NewText, Abi::Text> Choose = Receive<Probe::Choice>;
constexpr Abi::Question<Abi::Bool, Abi::Object> Show = Receive<Probe::Content>;

class ServiceTest : public CloudTest {
protected:
    // What the handlers of Call() got, in the order of arrival; -1 stands for an error.
    std::vector<std::int32_t> heard;
    std::shared_ptr<Probe> probe = Probe::New();

    Abi::CallId Call() {
        return probe->AddPendingCallback(Probe::Success([this](std::int32_t number) { heard.push_back(number); }),
                                         Probe::Error([this](const std::string&) { heard.push_back(-1); }));
    }
    static constexpr const char* Ignored = "[Nimbo.Probe] Ignoring callback from previously disposed object instance";
};

// The second call is answered first, hence -1 before 7. The first call has ended by then, so 8 and
// "late" reach no handler and leave one warning each.
TEST_F(ServiceTest, EachCallIsAnsweredOnce) {
    const Abi::CallId first = Call(), second = Call();
    Fail(second, "no");
    Succeed(first, 7);
    EXPECT_THAT(logged, Not(Contains(Ignored)));
    Succeed(first, 8);
    Fail(first, "late");
    EXPECT_THAT(heard, testing::ElementsAre(-1, 7));
    EXPECT_THAT(logged, Contains(Ignored).Times(2));
}

TEST_F(ServiceTest, ASecondAnswerFindsNobodyWhileTheFirstIsHandled) {
    Abi::CallId id = 0;
    // The handler takes the id by reference, because it is known only after the registration. If
    // nested answers got through, 1, 2 and 3 would be heard; the end is claimed before the handler
    // runs, so 2 is already refused.
    id = probe->AddPendingCallback(Probe::Success([&](std::int32_t number) {
                                       heard.push_back(number);
                                       if (number < 3) Succeed(id, number + 1);
                                   }),
                                   Probe::Error([](const std::string&) {}));
    Succeed(id, 1);
    EXPECT_THAT(heard, testing::ElementsAre(1));
}

// The conversion has to look whether its source is empty. If it merely wrapped the source, the
// result would pass for a handler and fail only when called.
TEST_F(ServiceTest, AnEmptyHandlerOfAnotherKindIsNone) {
    using Other = Callback<"Probe.Other", void(std::int32_t number)>;
    EXPECT_FALSE(Probe::Success(Other()));
    EXPECT_FALSE(Probe::Success(static_cast<void (*)(std::int32_t)>(nullptr)));
    EXPECT_TRUE(Probe::Success(Other([](std::int32_t) {})));
}

// Disposal frees both registrations, so each answer finds no call and logs a warning. A new call
// is refused by Handle() before anything is registered.
TEST_F(ServiceTest, NobodyHearsOfADisposedOne) {
    const Abi::CallId first = Call(), second = Call();
    probe->Dispose();
    Succeed(first, 1);
    Fail(second, "");
    EXPECT_TRUE(heard.empty());
    EXPECT_THAT(logged, Contains(Ignored).Times(2));
    EXPECT_CLOUD_ERROR(Call(), ObjectDisposed, "Cannot access a disposed object.");
}

TEST_F(ServiceTest, RegistersNothingWithoutAHandler) {
    EXPECT_CLOUD_ERROR(probe->AddPendingCallback(Probe::Success([](std::int32_t) {}), Probe::Error()), Argument,
                       "handler should be a delegate");
    // A registration left behind would hold the service through its AsyncCallInfo, so the expiry
    // proves that there is none.
    const std::weak_ptr<Probe> gone = probe;
    probe.reset();
    EXPECT_TRUE(gone.expired());
}

TEST_F(ServiceTest, LivesUntilItsCallsAreAnswered) {
    const Abi::CallId call = Call();
    const std::weak_ptr<Probe> alive = probe;
    probe.reset();
    Succeed(call, 1);
    EXPECT_FALSE(alive.expired());  // the library may still be busy with its object
    // The answer has ended the call, but its reference went to ReleaseLater(). The update drops
    // it, and the service goes with it.
    Application::Update();
    EXPECT_TRUE(alive.expired());
}

// Progress is of a kind with many answers and doesn't claim the end, so 0.5 and 1 both arrive.
// Success ends the whole call with all its handlers, and 2 is dropped.
TEST_F(ServiceTest, ProgressKeepsTheCall) {
    std::vector<double> shares;
    const Abi::CallId call = probe->AddPendingCallback(Probe::Progress([&](double share) { shares.push_back(share); }),
                                                       Probe::Success([&](std::int32_t) {}));
    Progress(call, 0.5);
    Progress(call, 1);
    Succeed(call, 1);
    Progress(call, 2);
    EXPECT_THAT(shares, testing::ElementsAre(0.5, 1));
}

// The end is claimed before the handler runs, so the exception changes nothing about it: it is
// logged under the name of the kind, and the second answer is ignored.
TEST_F(ServiceTest, AFailingHandlerEndsItsCallAndGoesNoFurther) {
    const Abi::CallId call =
        probe->AddPendingCallback(Probe::Success([](std::int32_t) { throw Korrin::Failure("not today"); }));
    Succeed(call, 1);
    EXPECT_THAT(logged, Contains("Probe.Success: not today"));
    Succeed(call, 1);
    EXPECT_THAT(logged, Contains(Ignored));
}

TEST_F(ServiceTest, AnAnswerWithoutItsHandlerEndsNothing) {
    const Abi::CallId call = probe->AddPendingCallback(Probe::Success([this](std::int32_t) { heard.push_back(1); }));
    // The search for the handler fails before the end is claimed, so the call stays open for the
    // success that follows.
    Fail(call, "");
    EXPECT_THAT(logged, Contains(HasSubstr("AsyncCallInfo - handler for type 'Nimbo.Probe.Error' not found.")));
    Succeed(call, 1);
    EXPECT_THAT(heard, testing::ElementsAre(1));
}

// Only where the answer carries a text or an object: then it may be the answer that is damaged.
TEST_F(ServiceTest, APendingErrorTakesThePlaceOfAHandler) {
    const Abi::CallId call = Call(), other = Call();
    SWIGPendingException::Set(std::make_shared<Error>(ErrorKind::IO, "broken"));
    // A number carries no data that could be damaged, so this answer leaves the error pending and
    // reaches its handler.
    Succeed(other, 3);
    // The text makes Receive() raise the pending error after the end was claimed: the handler is
    // skipped, "broken" is logged, and the call is over all the same.
    Fail(call, "no");
    EXPECT_THAT(heard, testing::ElementsAre(3));
    EXPECT_THAT(logged, Contains("Probe.Error: broken"));
    Fail(call, "no");
    EXPECT_THAT(logged, Contains(Ignored));
}

// The same question can be asked repeatedly, as its kind takes many answers. A handler that fails
// yields no text at all, while a question after the disposal still gets a text back.
TEST_F(ServiceTest, AnswersQuestions) {
    const auto ask = [](Abi::CallId call) { return TakeText(Choose(call, "a")); };
    const Abi::CallId call =
        probe->AddPendingCallback(Probe::Choice([](const std::string& text) { return text + "b"; }));
    EXPECT_EQ(ask(call), "ab");
    EXPECT_EQ(ask(call), "ab");
    const Abi::CallId failing = probe->AddPendingCallback(
        Probe::Choice([](const std::string&) -> OptionalText { throw Korrin::Failure("can't choose"); }));
    EXPECT_EQ(ask(failing), std::nullopt);
    probe->Dispose();
    EXPECT_EQ(ask(call), "");
}

// The native map is gone at the end of the inner block, yet the handler's copy can still be read.
// The registration holds no reference to the service, so dropping the probe is enough to destroy
// it.
TEST_F(ServiceTest, ALastingHandlerGetsCopiesAndKeepsNothingAlive) {
    std::vector<Korrin::OrderedMap<std::string, std::string>> kept;
    const Abi::CallId handler =
        probe->AddLastingHandler(Probe::Content([&](Korrin::OrderedMap<std::string, std::string> content) {
            return !kept.emplace_back(std::move(content)).Empty();
        }));
    EXPECT_EQ(probe->AddLastingHandler(Probe::Content()), 0);
    {
        const StringDict lent = ToSwigDict(Korrin::OrderedMap<std::string, std::string>{{"a", "1"}});
        EXPECT_EQ(Show(handler, lent.Handle()), Abi::Bool::Yes);
        EXPECT_EQ(Show(handler, StringDict().Handle()), Abi::Bool::No);
    }
    EXPECT_EQ(kept.at(0).At("a"), "1");
    const std::weak_ptr<Probe> gone = probe;
    probe.reset();
    EXPECT_TRUE(gone.expired());
    // No call is found any more, so the null object is never looked at and the answer is No.
    EXPECT_EQ(Show(handler, nullptr), Abi::Bool::No);
}

// The library may answer on threads of its own while the main thread disposes.
TEST_F(ServiceTest, AnswersRaceWithDisposal) {
    constexpr int count = 1000;
    std::vector<std::shared_ptr<Probe>> probes;
    std::vector<Abi::CallId> calls;
    std::atomic<int> answers = 0;
    for (int i = 0; i < count; ++i) {
        probes.push_back(Probe::New());
        calls.push_back(probes.back()->AddPendingCallback(Probe::Success([&](std::int32_t) { ++answers; })));
    }
    std::barrier start(2);
    std::thread library([&] {
        start.arrive_and_wait();
        for (const Abi::CallId call : calls) Succeed(call, 1);
    });
    start.arrive_and_wait();
    for (const auto& one : probes) one->Dispose();
    library.join();
    EXPECT_EQ(answers + std::ranges::count(logged, Ignored), count);
}

}  // namespace
}  // namespace Nimbo
