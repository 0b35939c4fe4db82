#include "Engine/Core/values/Alg.h"

#include "Base/OrderedMap.h"

namespace Korrin::Engine::Core {

TEST(AlgTest, ClampBearsCrossedLimits) {
    EXPECT_EQ(Alg::Clamp(5, 1, 3), 3);
    EXPECT_EQ(Alg::Clamp(0, 1, 3), 1);
    EXPECT_EQ(Alg::Clamp(2, 1, 3), 2);
    EXPECT_EQ(Alg::Clamp(0, 3, 1), 3);
    EXPECT_EQ(Alg::Clamp(4, 3, 1), 1);
}

TEST(AlgTest, MergesWhatIsNew) {
    std::vector<int> list{3, 1};
    EXPECT_EQ(Alg::InplaceMerge(list, std::vector{2, 1, 2}), (std::vector{3, 1, 2}));

    OrderedMap<int, std::string> lengths{{1, "a"}};
    Alg::InplaceMerge(
        lengths, std::vector<std::string>{"bb", "c", "dd"}, [](const std::string& text) { return int(text.size()); },
        std::identity(), [](const std::string& held, const std::string& text) { return held + text; });
    EXPECT_EQ(lengths, (OrderedMap<int, std::string>{{1, "ac"}, {2, "bbdd"}}));
}

TEST(AlgTest, AppendsConverted) {
    std::vector<std::string> texts{"0"};
    Alg::AppendMapFrom(texts, std::vector{1, 2}, [](int number) { return std::to_string(number); });
    EXPECT_EQ(texts, (std::vector<std::string>{"0", "1", "2"}));
}

}  // namespace Korrin::Engine::Core
