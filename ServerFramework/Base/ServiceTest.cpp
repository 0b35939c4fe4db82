// Both sides of a small service, with bytes between them.
#include "ServerFramework/Base/Service.h"

#include "Base/Log.h"
#include "Base/records/Codec.h"
#include "Base/records/RecordTable.h"
#include "ServerFramework/Base/TestConnection.h"

namespace ServerFramework::Sample {

using Korrin::Task;
using Korrin::TaskSource;

struct CmdAdd {
    static constexpr std::uint16_t Opcode = 10;
    std::vector<std::int32_t> numbers{};
};
struct ReplyAdd {
    static constexpr std::uint16_t Opcode = 11;
    std::int64_t sum{};
    Korrin::Records::Text note{};
};
struct CmdName {
    static constexpr std::uint16_t Opcode = 12;
    std::int32_t number{};
};
struct ReplyName {
    static constexpr std::uint16_t Opcode = 13;
    Korrin::Records::Text name{};
};
struct CmdStore {
    static constexpr std::uint16_t Opcode = 14;
    std::int32_t number{};
};
KORRIN_RECORD(CmdAdd);
KORRIN_RECORD(ReplyAdd);
KORRIN_RECORD(CmdName);
KORRIN_RECORD(ReplyName);
KORRIN_RECORD(CmdStore);
KORRIN_TABLE(CmdAdd, FIELD(1, numbers))
KORRIN_TABLE(ReplyAdd, FIELD(1, sum), FIELD(2, note))
KORRIN_TABLE(CmdName, FIELD(1, number))
KORRIN_TABLE(ReplyName, FIELD(1, name))
KORRIN_TABLE(CmdStore, FIELD(1, number))

struct NumbersTable
    : OperationTable<Op<"Add", CmdAdd, ReplyAdd>, Op<"Name", CmdName, ReplyName>, Op<"Store", CmdStore>> {};
using Numbers = Service<NumbersTable>;

struct Handler final : Numbers::IHandler<QueryContext> {
    Task<ReplyAdd> Handle(CmdAdd command, QueryContext, std::stop_token stop) override {
        ++calls;
        lastStop = stop;
        if (command.numbers.empty()) throw Korrin::InvalidOperation("nothing to add");
        if (waiting) {
            auto waits = Korrin::UntilStopped(waiting->Get(), stop);
            co_await waits;
        }
        ReplyAdd reply;
        for (const std::int32_t number : command.numbers) reply.sum += number;
        if (longNote) reply.note = std::string(5000, 'x');
        co_return reply;
    }
    Task<ReplyName> Handle(CmdName, QueryContext, std::stop_token) override {
        throw Korrin::KeyNotFound("no names here");  // no coroutine: leaves the call itself
    }
    Task<> Handle(CmdStore command, QueryContext, std::stop_token) override {
        stored = command.number;
        co_return;
    }

    std::optional<TaskSource<>> waiting;  // an addition ends when this does
    bool longNote = false;
    int calls = 0;
    std::int32_t stored = 0;
    std::stop_token lastStop;
};

struct Outcomes final : ITracer {
    void Success(std::string_view method, const TraceRecord& trace) override { Add("Success", method, trace); }
    void Cancel(std::string_view method, const TraceRecord& trace) override { Add("Cancel", method, trace); }
    void Fail(std::string_view method, const TraceRecord& trace, const std::exception_ptr&) override {
        Add("Fail", method, trace);
    }
    void Add(std::string outcome, std::string_view method, const TraceRecord& trace) {
        EXPECT_LE(trace.Start, trace.Decoded);
        EXPECT_LE(trace.Decoded, trace.End);
        all.push_back(std::move(outcome.append(" ").append(method)));
    }
    std::vector<std::string> all;
};

class ServiceTest : public testing::Test {
protected:
    ServiceTest() { TestConnection::Join(near, far); }
    ~ServiceTest() override { EXPECT_EQ(near.lockedBuffers + far.lockedBuffers, 0) << "a send buffer stayed locked"; }

    TestConnection::Frame Command(std::uint32_t queryId) {
        return {CmdAdd::Opcode, QueryID32{queryId}, Korrin::Records::ToBytes(CmdAdd{.numbers = {1, 2}})};
    }

    TestConnection near{1}, far{2};
    std::shared_ptr<Handler> handler = std::make_shared<Handler>();
    std::shared_ptr<Outcomes> outcomes = std::make_shared<Outcomes>();
    std::shared_ptr<Numbers::Client> client = Numbers::AddClient(near);
    std::shared_ptr<Numbers::Dispatcher<QueryContext>> service = Numbers::AddService(far, handler, outcomes);
    std::string logged;
    Korrin::LogHook hook = Korrin::HookLog([this](const Korrin::LogRecord& record) {
        if (record.level >= Korrin::LogLevel::Information) logged.append(record.text) += '\n';
    });
};

// ---- answers ----

TEST_F(ServiceTest, RepliesMeetTheirRequests) {
    const auto three = client->Call(CmdAdd{.numbers = {1, 2}});
    const auto seven = client->Call(CmdAdd{.numbers = {3, 4}});
    EXPECT_FALSE(three.Done());
    std::swap(near.sent[0], near.sent[1]);
    Exchange(near, far);
    EXPECT_EQ(three.Result().sum, 3);
    EXPECT_EQ(seven.Result().sum, 7);
    EXPECT_EQ(client->PendingRequests(), 0u);
    EXPECT_EQ(outcomes->all, (std::vector<std::string>{"Success Add", "Success Add"}));
}

TEST_F(ServiceTest, AHandlerMayAnswerLater) {
    handler->waiting.emplace();
    const auto sum = client->Call(CmdAdd{.numbers = {1, 2}});
    Exchange(near, far);
    EXPECT_FALSE(sum.Done());

    handler->waiting->Set();
    Korrin::MainLoop::Current()->Pump();
    EXPECT_EQ(service->PendingResponses(), 1u);
    EXPECT_TRUE(far.sent.empty()) << "sent outside of Update()";
    Exchange(near, far);
    EXPECT_EQ(sum.Result().sum, 3);
}

TEST_F(ServiceTest, AOneWayCommandEndsWithoutAMessage) {
    const Task<> storing = client->Call(CmdStore{.number = 7});
    near.Deliver();
    EXPECT_EQ(handler->stored, 7);
    EXPECT_EQ(far.sent.front().opcode, TestConnection::Success);
    EXPECT_FALSE(storing.Done());
    Exchange(near, far);
    EXPECT_EQ(EndOf(storing), "done");
    EXPECT_TRUE(storing.Done());
}

// ---- failures ----

TEST_F(ServiceTest, TheHandlersOwnErrorIsSentAndLogged) {
    const auto add = client->Call(CmdAdd{});
    const auto name = client->Call(CmdName{});
    near.Deliver();
    std::vector<std::string> reasons;
    for (const auto& frame : far.sent) {
        std::exception_ptr error;
        EXPECT_TRUE(ExceptionCodec::Read(frame.payload, error));
        reasons.push_back(Korrin::DescribeError(error));
    }
    EXPECT_EQ(reasons, (std::vector<std::string>{"nothing to add", "no names here"}));
    far.Deliver();
    EXPECT_EQ(EndOf(add), "query aborted");
    EXPECT_EQ(EndOf(name), "query aborted");
    EXPECT_EQ(logged,
              "[query C1] the request handler for 'Add' threw an exception: InvalidOperation: nothing to add\n"
              "[query C2] the request handler for 'Name' threw an exception: KeyNotFound: no names here\n");
    EXPECT_EQ(outcomes->all, (std::vector<std::string>{"Fail Add", "Fail Name"}));
}

TEST_F(ServiceTest, AHandlerMayFailLater) {
    handler->waiting.emplace();
    const auto add = client->Call(CmdAdd{.numbers = {1}});
    near.Deliver();
    handler->waiting->Fail(std::make_exception_ptr(Korrin::IoError("no answer from the bank")));
    Korrin::MainLoop::Current()->Pump();
    service->Update();
    ASSERT_EQ(far.sent.size(), 1u);
    std::exception_ptr error;
    EXPECT_TRUE(ExceptionCodec::Read(far.sent.front().payload, error));
    EXPECT_EQ(Korrin::DescribeError(error), "no answer from the bank");
    far.Deliver();
    EXPECT_EQ(EndOf(add), "query aborted");
}

TEST_F(ServiceTest, BytesThatAreNoMessageEndTheQuery) {
    const std::string cut("\x08", 1), wrong("\x0F", 1);
    for (const std::string& payload : {cut, wrong}) {
        EXPECT_EQ(far.Receive({CmdAdd::Opcode, QueryID32{9}, payload}), DispatchResult::Dispatched);
        ASSERT_EQ(far.sent.size(), 1u);
        EXPECT_EQ(far.sent.front().opcode, TestConnection::Abort);
        EXPECT_EQ(far.sent.front().payload, "");
        far.sent.clear();

        const auto sum = client->Call(CmdAdd{.numbers = {1}});
        EXPECT_EQ(near.Receive({ReplyAdd::Opcode, near.sent.back().queryId, payload}), DispatchResult::Dispatched);
        EXPECT_EQ(EndOf(sum), "could not parse response");
    }
    EXPECT_EQ(handler->calls, 0);
    EXPECT_EQ(logged, "");
}

TEST_F(ServiceTest, AReplyOfAnotherTypeFailsTheRequest) {
    const auto sum = client->Call(CmdAdd{.numbers = {1}});
    near.Receive({ReplyName::Opcode, near.sent.back().queryId, ""});
    EXPECT_EQ(EndOf(sum), "Expected response of type ReplyAdd but received ReplyName");
}

TEST_F(ServiceTest, WhatDoesNotFitIsNotSent) {
    const auto large = client->Call(CmdAdd{.numbers = std::vector(5000, 1)});
    EXPECT_EQ(EndOf(large), "Cannot encode ServerFramework.Sample.CmdAdd in supplied buffer");
    EXPECT_TRUE(near.sent.empty());

    handler->longNote = true;
    const auto sum = client->Call(CmdAdd{.numbers = {1}});
    Exchange(near, far);
    EXPECT_EQ(EndOf(sum), "query aborted");
    EXPECT_EQ(logged, "[query C2] failed to serialize message of type ReplyAdd: buffer of size 1400 is insufficient\n");
}

TEST_F(ServiceTest, AFailureToSendLeavesTheCall) {
    near.closed = true;
    EXPECT_THROW(client->Call(CmdAdd{.numbers = {1}}), Korrin::IoError);
    EXPECT_EQ(client->PendingRequests(), 0u);
}

// ---- repeated queries ----

TEST_F(ServiceTest, ARepeatedQueryIsNotServedTwice) {
    handler->waiting.emplace();
    far.Receive(Command(5));
    far.Receive(Command(5));
    EXPECT_EQ(handler->calls, 1);
    ASSERT_EQ(far.sent.size(), 1u);
    EXPECT_EQ(far.sent.front().opcode, TestConnection::Duplicate);
    far.sent.clear();

    // The first is answered all the same, and its number can then be used again.
    handler->waiting->Set();
    Korrin::MainLoop::Current()->Pump();
    service->Update();
    EXPECT_EQ(far.sent.size(), 1u);
    far.Receive(Command(5));
    EXPECT_EQ(handler->calls, 2);
}

// ---- cancelling ----

TEST_F(ServiceTest, ACancelledRequestStopsItsHandler) {
    handler->waiting.emplace();
    std::stop_source stop;
    const auto sum = client->Call(CmdAdd{.numbers = {1}}, stop.get_token());
    Exchange(near, far);
    stop.request_stop();
    EXPECT_EQ(EndOf(sum), "cancelled");
    Exchange(near, far);
    EXPECT_TRUE(handler->lastStop.stop_requested());
    EXPECT_EQ(client->PendingRequests(), 0u);
    EXPECT_EQ(service->PendingResponses(), 0u);
    EXPECT_EQ(logged, "[query C1] the request handler for 'Add' was cancelled by the source\n");
    EXPECT_EQ(outcomes->all, std::vector<std::string>{"Cancel Add"});
    EXPECT_EQ(near.unrecognized + far.unrecognized, 0);
}

// It may go on, but nobody waits for what it says; its id is another query's by now.
TEST_F(ServiceTest, AHandlerThatIgnoresItsStopIsNotHeard) {
    struct Stubborn final : Numbers::IHandler<QueryContext> {
        Task<ReplyAdd> Handle(CmdAdd, QueryContext, std::stop_token) override { return answers.emplace_back().Get(); }
        Task<ReplyName> Handle(CmdName, QueryContext, std::stop_token) override {
            return TaskSource<ReplyName>().Get();
        }
        Task<> Handle(CmdStore, QueryContext, std::stop_token) override { return TaskSource<>().Get(); }
        std::deque<TaskSource<ReplyAdd>> answers;
    };
    TestConnection answering{3};
    const auto stubborn = std::make_shared<Stubborn>();
    const auto asked = Numbers::AddService(answering, stubborn);
    const auto answer = [&](std::size_t which) {
        stubborn->answers.at(which).Set({.sum = 7});
        Korrin::MainLoop::Current()->Pump();
        asked->Update();
    };
    answering.Receive(Command(5));
    EXPECT_TRUE(asked->CancelRequest(answering.id, {5}));
    answering.Receive(Command(5));
    answer(0);
    EXPECT_TRUE(answering.sent.empty());

    answering.Receive(Command(5));
    EXPECT_EQ(stubborn->answers.size(), 2u) << "the second query was forgotten";
    answering.sent.clear();
    answer(1);
    EXPECT_EQ(answering.sent.size(), 1u);
}

TEST_F(ServiceTest, ARequestCancelledBeforehandIsSentAndTakenBack) {
    std::stop_source stop;
    stop.request_stop();
    const auto sum = client->Call(CmdAdd{.numbers = {1}}, stop.get_token());
    EXPECT_EQ(EndOf(sum), "cancelled");
    EXPECT_EQ(near.sent.size(), 1u);
    client->Update();
    ASSERT_EQ(near.sent.size(), 2u);
    EXPECT_EQ(near.sent.back().opcode, TestConnection::Cancel);
}

TEST_F(ServiceTest, ACancelledRequestLeavesItsIdToTheNext) {
    std::stop_source stop;
    const auto first = client->Call(CmdAdd{.numbers = {1}}, stop.get_token());
    stop.request_stop();
    near.lastQuery = 0;
    const auto second = client->Call(CmdAdd{.numbers = {1, 2}});
    ASSERT_EQ(near.sent[0].queryId, near.sent[1].queryId);
    near.sent.pop_front();
    client->Update();  // tells the peer of the first
    near.sent.pop_back();
    Exchange(near, far);
    EXPECT_EQ(EndOf(second), "done");
}

TEST_F(ServiceTest, CancelsAreSentInPortions) {
    std::stop_source stop;
    for (int i = 0; i != 200; ++i) [[maybe_unused]] const auto task = client->Call(CmdStore{}, stop.get_token());
    near.sent.clear();
    stop.request_stop();
    for (const std::size_t expected : {128u, 72u, 0u}) {
        client->Update();
        EXPECT_EQ(near.sent.size(), expected);
        near.sent.clear();
    }
}

TEST_F(ServiceTest, AHandlerThatGivesUpByItselfIsAnswered) {
    handler->waiting.emplace();
    const auto sum = client->Call(CmdAdd{.numbers = {1}});
    Exchange(near, far);
    handler->waiting.reset();  // nobody will answer: what the handler waits for ends as cancelled
    Exchange(near, far);
    EXPECT_EQ(EndOf(sum), "query aborted");
}

TEST_F(ServiceTest, AConnectionThatGoesTakesItsQueriesWithIt) {
    handler->waiting.emplace();
    far.Receive(Command(5));
    const std::stop_token first = handler->lastStop;
    service->RemoveConnection(1);
    EXPECT_FALSE(first.stop_requested());
    service->RemoveConnection(far.id);
    EXPECT_TRUE(first.stop_requested());
    EXPECT_FALSE(service->CancelRequest(far.id, {5}));
    Exchange(near, far);
    EXPECT_EQ(outcomes->all, std::vector<std::string>{"Cancel Add"});
}

TEST_F(ServiceTest, ShuttingDownAbortsWhatIsRunning) {
    handler->waiting.emplace();
    const auto sum = client->Call(CmdAdd{.numbers = {1}});
    Exchange(near, far);
    service->Shutdown();
    Exchange(near, far);
    EXPECT_EQ(EndOf(sum), "query aborted");
}

TEST_F(ServiceTest, AClientThatGoesLeavesNobodyWaiting) {
    std::stop_source stop;
    const auto sum = client->Call(CmdAdd{.numbers = {1}}, stop.get_token());
    near.RemoveDispatcher(*client);
    client.reset();
    EXPECT_EQ(EndOf(sum), "cancelled");
    stop.request_stop();
}

// Cancels come from other threads while answers arrive. For the sanitizers.
TEST_F(ServiceTest, RequestsAreCancelledFromAnyThread) {
    for (int round = 0; round != 200; ++round) {
        std::stop_source stop;
        std::vector<Task<ReplyAdd>> sums;
        for (int i = 0; i != 5; ++i) sums.push_back(client->Call(CmdAdd{.numbers = {1}}, stop.get_token()));
        std::jthread canceller([&stop] { stop.request_stop(); });
        Exchange(near, far);
        canceller.join();
        Exchange(near, far);
        for (const auto& sum : sums) EXPECT_TRUE(sum.Done());
        EXPECT_EQ(client->PendingRequests(), 0u);
    }
}

// ---- what belongs to whom ----

TEST_F(ServiceTest, EachSideTakesItsOwnOpcodes) {
    const TestConnection::Frame reply{ReplyAdd::Opcode, QueryID32{1}, "junk"}, foreign{99, QueryID32{1}, ""};
    EXPECT_EQ(far.Receive(reply), DispatchResult::Unrecognized);
    EXPECT_EQ(near.Receive(Command(1)), DispatchResult::Unrecognized);
    EXPECT_EQ(near.Receive(reply), DispatchResult::Unrecognized) << "an answer to nobody";
    EXPECT_EQ(near.Receive(foreign), DispatchResult::Unrecognized);
    EXPECT_EQ(far.Receive({TestConnection::Cancel, QueryID32{1}, ""}), DispatchResult::Unrecognized);

    const Method add{"Add", TypeOf<CmdAdd>(), TypeOf<ReplyAdd>()};
    EXPECT_EQ(client->GetMethodForRequest(10), add);
    EXPECT_EQ(service->GetMethodForResponse(11), add);
    EXPECT_EQ(service->GetMethodForRequest(14), (Method{"Store", TypeOf<CmdStore>(), &NoResponse}));
    EXPECT_EQ(service->GetMethodForRequest(11), Method());
    EXPECT_EQ(service->GetMethodForResponse(0xFFFF), Method());
}

TEST_F(ServiceTest, EachClientOfAConnectionHearsItsOwnAnswers) {
    const auto other = Numbers::AddClient(near);
    const auto first = client->Call(CmdAdd{.numbers = {1}}), second = other->Call(CmdAdd{.numbers = {2, 3}});
    const auto failing = other->Call(CmdAdd{});
    Exchange(near, far);
    EXPECT_EQ(first.Result().sum, 1);
    EXPECT_EQ(second.Result().sum, 5);
    EXPECT_EQ(EndOf(failing), "query aborted");
    EXPECT_EQ(client->PendingRequests() + other->PendingRequests(), 0u);
}

// ---- forwarders ----

struct LocalNumbers final : Numbers::HandlerAsClient<QueryContext> {
    explicit LocalNumbers(std::shared_ptr<Handler> handler) : HandlerAsClient(std::move(handler)) {}
    QueryContext MakeContext(const AnyMessage& request) override {
        asked.push_back(request.type);
        return nullptr;
    }
    std::vector<const MessageType*> asked;
};

TEST_F(ServiceTest, NeedsAHandler) { EXPECT_THROW(Numbers::AddService(far, nullptr), Korrin::ArgumentError); }

TEST_F(ServiceTest, ForwardersJoinHandlersAndClients) {
    const auto local = std::make_shared<LocalNumbers>(handler);
    Numbers::ClientAsHandler<int> relay(local);
    const auto sum = relay.Handle(CmdAdd{.numbers = {1, 2}}, 0, {});
    EXPECT_EQ(sum.Result().sum, 3) << "not at once";
    Numbers::IClient& asClient = *local;
    EXPECT_TRUE(asClient.Call(CmdStore{.number = 4}).Done());
    EXPECT_EQ(handler->stored, 4);
    EXPECT_EQ(local->asked, (std::vector{TypeOf<CmdAdd>(), TypeOf<CmdStore>()}));
    EXPECT_THROW(asClient.Call(CmdAdd{}).Result(), Korrin::InvalidOperation);
}

}  // namespace ServerFramework::Sample
