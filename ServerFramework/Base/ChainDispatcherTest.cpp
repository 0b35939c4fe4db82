#include "ServerFramework/Base/ChainDispatcher.h"

#include "Base/Errors.h"

namespace ServerFramework {

struct Station final : IDispatch {
    explicit Station(std::uint16_t own, std::string_view name = {}) : opcode(own), method{name} {}
    DispatchResult Dispatch(const QueryContext&, std::uint16_t asked, Korrin::ByteView) override {
        ++offered;
        if (onOffer) onOffer();
        return asked == opcode ? DispatchResult::Dispatched : DispatchResult::Unrecognized;
    }
    Method GetMethodForRequest(std::uint16_t) const override { return method; }
    Method GetMethodForResponse(std::uint16_t) const override { return {}; }
    std::uint16_t opcode;
    Method method;
    int offered = 0;
    std::function<void()> onOffer;
};

TEST(ChainDispatcher, TheFirstThatTakesAMessageEndsTheWalk) {
    const auto first = std::make_shared<Station>(1), second = std::make_shared<Station>(2, "Load");
    ChainDispatcher chain({first, second});
    EXPECT_EQ(chain.Dispatch(nullptr, 1, {}), DispatchResult::Dispatched);
    EXPECT_EQ(second->offered, 0);
    EXPECT_EQ(chain.Dispatch(nullptr, 2, {}), DispatchResult::Dispatched);
    EXPECT_EQ(chain.Dispatch(nullptr, 3, {}), DispatchResult::Unrecognized);
    EXPECT_EQ(first->offered, 3);
    EXPECT_EQ(chain.GetMethodForRequest(1).name, "Load");
}

TEST(ChainDispatcher, ADispatcherMayRemoveItself) {
    const auto first = std::make_shared<Station>(1), second = std::make_shared<Station>(2);
    ChainDispatcher chain({first, second});
    first->onOffer = [&] { chain.Remove(*first); };
    EXPECT_EQ(chain.Dispatch(nullptr, 2, {}), DispatchResult::Dispatched) << "the second was passed over";
    EXPECT_EQ(chain.Count(), 1u);
}

TEST(ChainDispatcher, AVariableHoldsAChainOnlyWhenItNeedsOne) {
    const auto first = std::make_shared<Station>(1), second = std::make_shared<Station>(2);
    ChainDispatcher::Dispatcher held;
    ChainDispatcher::Append(held, first);
    EXPECT_EQ(held, first);
    ChainDispatcher::Append(held, second);
    EXPECT_EQ(held->Dispatch(nullptr, 2, {}), DispatchResult::Dispatched);
    EXPECT_TRUE(ChainDispatcher::Remove(held, *first));
    EXPECT_EQ(held, second);
    EXPECT_FALSE(ChainDispatcher::Remove(held, *first));
    EXPECT_TRUE(ChainDispatcher::Remove(held, *second));
    EXPECT_EQ(held, nullptr);
}

TEST(ChainDispatcher, RefusesWhatIsMissing) {
    const auto one = std::make_shared<Station>(1);
    try {
        ChainDispatcher({one, nullptr});
        FAIL() << "accepted";
    } catch (const Korrin::ArgumentError& error) {
        EXPECT_STREQ(error.what(), "dispatcher list contains null at index 1");
        EXPECT_EQ(error.parameter, "dispatchers");
    }
    ChainDispatcher chain;
    EXPECT_THROW(chain.Add(nullptr), Korrin::ArgumentError);
    try {
        chain.Single();
        FAIL() << "found one";
    } catch (const Korrin::InvalidOperation& error) {
        EXPECT_STREQ(error.what(), "expected one dispatcher but found 0");
    }
}

}  // namespace ServerFramework
