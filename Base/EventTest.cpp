#include "Base/Event.h"

using namespace Korrin;

namespace {

std::vector<std::string> heard;

void HearFreely(int value) { heard.push_back("free " + std::to_string(value)); }

struct Listener {
    std::string name;
    void Hear(int value) { heard.push_back(name + " " + std::to_string(value)); }
    void HearToo(int value) { heard.push_back(name + " " + std::to_string(value)); }
    void HearQuietly(int) const noexcept {}
    int Sum(int a, int b) const { return a + b; }
};

class EventTest : public testing::Test {
protected:
    EventTest() { heard.clear(); }
    using Heard = std::vector<std::string>;

    Event<int> m_event;
    Listener m_a{"a"}, m_b{"b"};
};

}  // namespace

TEST_F(EventTest, DelegatesAreEqualByFunctionAndObject) {
    EXPECT_EQ(Bind<&Listener::Hear>(&m_a), Bind<&Listener::Hear>(&m_a));
    EXPECT_NE(Bind<&Listener::Hear>(&m_a), Bind<&Listener::Hear>(&m_b));
    EXPECT_NE(Bind<&Listener::Hear>(&m_a), Bind<&Listener::HearToo>(&m_a));  // also where both have the same code
    EXPECT_EQ(Bind<&HearFreely>(), Bind<&HearFreely>());
    EXPECT_NE(Bind<&HearFreely>().Key(), Bind<&Listener::Hear>(&m_a).Key());
    EXPECT_FALSE(Delegate<void(int)>());

    const Listener& constant = m_a;
    const auto sum = Bind<&Listener::Sum>(&constant);
    EXPECT_EQ(sum(2, 3), 5);
    EXPECT_EQ(decltype(sum)(sum.Key()), sum);
}

TEST_F(EventTest, CallsHandlersInTheirOrderUntilTheyAreRemoved) {
    m_event.Add(Bind<&Listener::Hear>(&m_a));
    m_event.Add(Bind<&Listener::Hear>(&m_b));
    m_event.Add(Bind<&HearFreely>());
    m_event.Add(Bind<&Listener::Hear>(&m_a));
    m_event.Raise(1);
    EXPECT_EQ(heard, (Heard{"a 1", "b 1", "free 1", "a 1"}));

    heard.clear();
    EXPECT_TRUE(m_event.Remove(Bind<&Listener::Hear>(&m_a)));  // the last one of two
    EXPECT_FALSE(m_event.Remove(Bind<&Listener::HearToo>(&m_a)));
    EXPECT_EQ(m_event.RemoveTarget(&m_b), 1u);
    EXPECT_EQ(m_event.RemoveTarget(nullptr), 0u);
    m_event.Raise(2);
    EXPECT_EQ(heard, (Heard{"a 2", "free 2"}));
}

TEST_F(EventTest, ASubscriptionEndsWithItsOwner) {
    auto alive = std::make_shared<int>(7);
    const std::weak_ptr<int> captured = alive;
    Subscription subscription = m_event.Subscribe([alive = std::move(alive)](int value) { *alive += value; });
    m_event.Raise(1);
    EXPECT_EQ(*captured.lock(), 8);

    Subscription moved = std::move(subscription);
    subscription.End();
    EXPECT_FALSE(m_event.Empty());
    moved = m_event.Subscribe([](int) {});
    EXPECT_TRUE(captured.expired());
    moved = {};
    EXPECT_TRUE(m_event.Empty());
}

TEST_F(EventTest, ASubscriptionMayOutliveItsEvent) {
    auto event = std::make_unique<Event<int>>();
    const Subscription subscription = event->Subscribe([](int) {});
    event.reset();
}

TEST_F(EventTest, HandlersMayChangeTheEventThatCallsThem) {
    Subscription first, second, added;
    first = m_event.Subscribe([&](int value) {
        heard.push_back("first");
        second.End();  // its turn has not come: it is not called any more
        first.End();   // what runs stays alive until it has ended
        for (int i = 0; i < 100; ++i) m_event.Add(Bind<&Listener::HearQuietly>(&m_b));
        added = m_event.Subscribe([](int) { heard.push_back("added"); });
        if (value > 0) m_event.Raise(value - 1);  // the new one is there already
        heard.push_back("first ends");
    });
    second = m_event.Subscribe([](int) { heard.push_back("second"); });
    m_event.Add(Bind<&Listener::Hear>(&m_a));
    m_event.Raise(1);
    EXPECT_EQ(heard, (Heard{"first", "a 0", "added", "first ends", "a 1"}));
}

TEST_F(EventTest, AHandlerMayDestroyTheEvent) {
    auto event = std::make_unique<Event<int>>();
    Subscription own = event->Subscribe([&, text = std::string("a text that is too long to be held in place")](int) {
        event.reset();
        heard.push_back(text.substr(0, 6));
    });
    event->Add(Bind<&Listener::Hear>(&m_a));
    event->Raise(1);
    EXPECT_EQ(heard, Heard{"a text"});
}

TEST_F(EventTest, AnExceptionLeavesTheEventInOrder) {
    Subscription thrower = m_event.Subscribe([&](int) {
        thrower.End();
        throw std::runtime_error("no");
    });
    m_event.Add(Bind<&Listener::Hear>(&m_a));
    EXPECT_THROW(m_event.Raise(1), std::runtime_error);
    m_event.Raise(2);
    EXPECT_EQ(heard, Heard{"a 2"});
}

// What a lambda holds may itself let go of the event when it is destroyed.
TEST_F(EventTest, CapturesMayComeBackWhenTheyAreDestroyed) {
    struct Leaving {
        Event<int>* event;
        Listener* listener;
        ~Leaving() { event->RemoveTarget(listener); }
    };
    auto event = std::make_unique<Event<int>>();
    for (int i = 0; i < 3; ++i) event->Add(Bind<&Listener::Hear>(&m_a));
    const auto subscribe = [&] {
        return event->Subscribe([leaving = std::make_shared<Leaving>(event.get(), &m_a)](int) {});
    };
    Subscription subscription = subscribe();
    subscription.End();
    EXPECT_TRUE(event->Empty());
    subscription = subscribe();
    event.reset();
}
