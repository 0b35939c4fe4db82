#include "ServerFramework/ClientTransport/Listeners.h"

#include <functional>

#include "Base/Errors.h"
#include "ServerFramework/ClientTransport/ControlMessages.h"

namespace Marlis::ClientTransport {

using Korrin::Bind;
using ServerFramework::AnyMessage;
using ServerFramework::TypeOf;
using testing::ElementsAre;

// Three listeners on one object. Each notes its name, then does what the test wants of it.
struct ListenersTest : testing::Test {
    void First(const NoServiceMessage&) { Hear("first", onFirst); }
    void Second(const NoServiceMessage& message, QueryId queryId) {
        Hear("second " + std::to_string(message.opcode) + " " + std::to_string(queryId.value_or(0)), onSecond);
    }
    void Third(const NoServiceMessage&, std::optional<Frame> frame, QueryId) {
        Hear(frame ? "third " + std::to_string(frame->Id) : "third", onThird);
    }
    void Any(const AnyMessage& message, std::optional<Frame>, QueryId) { Hear(message.type->FullName(), {}); }
    void Hear(std::string name, const std::function<void()>& then) {
        heard.push_back(std::move(name));
        if (then) then();
    }

    ListenersTest() {
        listeners.AddType(TypeOf<NoServiceMessage>());
        listeners.Add(Bind<&ListenersTest::First>(this));
        listeners.Add(Bind<&ListenersTest::Second>(this));
        listeners.Add(Bind<&ListenersTest::Third>(this));
    }
    std::vector<std::string> Dispatch() {
        heard.clear();
        listeners.Dispatch({Frame{30}, AnyMessage::Of(NoServiceMessage{7}), 12});
        return heard;
    }
    // Made here only: equal delegates name the object by the same type.
    auto FirstListener() { return Bind<&ListenersTest::First>(this); }
    auto ThirdListener() { return Bind<&ListenersTest::Third>(this); }
    auto AnyListener() { return Bind<&ListenersTest::Any>(this); }
    void Remove(Korrin::DelegateKey key) { listeners.Remove(key, TypeOf<NoServiceMessage>()); }

    Listeners listeners;
    std::vector<std::string> heard;
    std::function<void()> onFirst, onSecond, onThird;
};

TEST_F(ListenersTest, GetWhatTheirFormTakes) {
    EXPECT_THAT(Dispatch(), ElementsAre("first", "second 7 12", "third 30"));
    listeners.Add(AnyListener(), TypeOf<NoServiceMessage>());
    EXPECT_THAT(Dispatch(), ElementsAre("first", "second 7 12", "third 30", "Marlis.ClientTransport.NoServiceMessage"));
    EXPECT_THROW(listeners.Add(AnyListener(), TypeOf<AckMessage>()), Korrin::ArgumentError);
}

TEST_F(ListenersTest, MayRemoveThemselvesAndOthers) {
    onFirst = [this] { Remove(FirstListener().Key()); };
    EXPECT_THAT(Dispatch(), ElementsAre("first", "second 7 12", "third 30"));
    EXPECT_THAT(Dispatch(), ElementsAre("second 7 12", "third 30"));
    onSecond = [this] { Remove(ThirdListener().Key()); };
    EXPECT_THAT(Dispatch(), ElementsAre("second 7 12"));
    EXPECT_EQ(listeners.RemoveForTarget(&heard), 0);
    EXPECT_EQ(listeners.RemoveForTarget(this), 1);
    EXPECT_FALSE(listeners.Dispatch({{}, AnyMessage::Of(NoServiceMessage{}), {}}));
}

TEST_F(ListenersTest, HearTheCurrentMessageWhenAddedMeanwhile) {
    onFirst = [this] {
        onFirst = {};
        listeners.Add(FirstListener());
    };
    EXPECT_THAT(Dispatch(), ElementsAre("first", "second 7 12", "third 30", "first"));
}

// A listener that pumps the connection, and one that throws.
TEST_F(ListenersTest, KeepTheirPlacesInNestedDispatches) {
    onSecond = [this] {
        onSecond = {};
        Remove(FirstListener().Key());
        listeners.Dispatch({{}, AnyMessage::Of(NoServiceMessage{8}), {}});
        listeners.Add(FirstListener());
    };
    EXPECT_THAT(Dispatch(), ElementsAre("first", "second 7 12", "second 8 0", "third", "third 30", "first"));
    onSecond = [] { throw Korrin::Failure("it can't"); };
    EXPECT_THROW(Dispatch(), Korrin::Failure);
    onSecond = {};
    EXPECT_THAT(Dispatch(), ElementsAre("second 7 12", "third 30", "first"));
}

}  // namespace Marlis::ClientTransport
