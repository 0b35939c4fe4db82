#include "Client/base/TestBase.h"
#include "Client/base/screens/RequirementRow.h"
#include "Engine/Core/economy/UpgradeOps.h"
#include "Utils/BLWFormattingUtils.h"
#include "Utils/widgets/BLWText.h"

namespace Korrin::Client {
namespace {

using namespace std::chrono_literals;
using testing::IsEmpty;

struct RequirementsTest : TestBase {
    // What it says; the button last, or "met".
    std::string Row(const Requirements& needed) {
        if (!m_row)
            m_row =
                Object::Create<RequirementRow>(Platform::Resources::LoadTemplate("Widgets/RequirementRow"), &Canvas());
        m_row->Init(needed.Reqs.at(0), "layout2");
        const auto text = [&](const char* name) { return m_row->Owner().Child(name)->FindBelow<BLWText>()->Text(); };
        const Object* const button = m_row->Owner().Child("Button");
        return text("Name") + ", " + text("Count") + ", " + (button->IsActive() ? text("Button") : "met");
    }
    Object& Canvas() { return *Screen().Owner().Parent(); }

    Ref<RequirementRow> m_row;
};

TEST_F(RequirementsTest, ARowComparesWhatIsThereWithWhatIsNeeded) {
    Give("t_rss_a", 1000);
    Give("t_rss_token_a", 1500);
    const struct {
        std::string item;
        int amount;
        std::string row;
    } items[] = {
        {"t_rss_a", 1000, "Copper, 1,000 / 1,000, met"},
        {"t_rss_a", 1500, "Copper, 1,000 / 1,500, Get"},  // the tokens alone are enough
        {"t_rss_a", 2500, "Copper, 1,000 / 2,500, Buy"},  // they are not added
        {"t_hc", 5000, "Gold, 1,000 / 5,000, Buy"},
    };
    for (const auto& [item, amount, row] : items) {
        Requirements needed;
        needed.AddItem(item, amount);
        EXPECT_EQ(Row(needed), row);
    }
    const std::pair<std::string, std::string> prereqs[] = {
        {"b_town_hall.1", "Town hall, Level 1 / 1, met"}, {"b_town_hall.3", "Town hall, Level 1 / 3, Go"},
        {"b_hospital.2", "Hospital, Level 0 / 2, Go"},    {"u_test.1", "Spearmen, Level 1 / 1, met"},
        {"u_sniper.2", "Archers, Level 0 / 2, Go"},
    };
    for (const auto& [prereq, row] : prereqs) {
        Requirements needed;
        needed.AddPrereq(prereq);
        EXPECT_EQ(Row(needed), row);
    }
}

TEST_F(RequirementsTest, WhatIsUnderWayCountsDown) {
    Train(20);
    StartUpgrade(TownHall);
    const auto left = [] {
        const auto seconds = Rules::UpgradeOps::UpgradeTimeLeft(View(TownHall).Structure(), Core::Now());
        return Brellow::Utils::BLWFormattingUtils::TimerToString(ToInt32(seconds), false, false, false);
    };
    Requirements upgrade, work;
    upgrade.AddUpgradableInProgress(View(TownHall).SharedStructure());
    work.AddWorkInProgress(View(Barracks).SharedStructure());
    EXPECT_EQ(Row(work), "Training, " + View(Barracks).GetWorkTimer() + ", Go");
    EXPECT_EQ(Row(upgrade), "Town hall, " + left() + ", Go");
    clock.Step(10s);
    Step();
    EXPECT_TRUE(hand.Sees(left()));  // by itself
    clock.Step(1min);
    Step();
    EXPECT_EQ(Row(upgrade), "Town hall, Collect it first, Go");
}

TEST_F(RequirementsTest, ItsButtonLeadsToWhatIsMissing) {
    const auto go = [&](Requirement missing) {
        Requirements needed;
        needed.Reqs.push_back(std::move(missing));
        Row(needed);
        m_row->OnButtonClicked();
        Step();
    };
    const auto selected = [&] { return Screen().StructureButtonsActive(); };
    go({.Type = RequirementType::Prereq, .Prereq = "b_town_hall.3"});
    EXPECT_TRUE(selected() && hand.Sees("Town hall"));
    go({.Type = RequirementType::Prereq, .Prereq = "b_nowhere.3"});
    EXPECT_FALSE(selected());  // the base is in view, nothing more
    go({.Type = RequirementType::Prereq, .Prereq = "u_sniper.2"});
    EXPECT_FALSE(selected());
    EXPECT_TRUE(hand.Sees(LS::Get("ui.hud.not_implemented")));
    go({.Type = RequirementType::UpgradableInProgress, .UpgradableInProgress = View(Site).SharedStructure()});
    EXPECT_TRUE(selected() && hand.Sees("Build"));
    go({.Type = RequirementType::WorkInProgress, .UpgradableInProgress = View(Barracks).SharedStructure()});
    EXPECT_EQ(BLWScreenManager::TopmostID(), ScreenID::UnitProduction);
    EXPECT_THAT(stage.TakeErrors(), IsEmpty());
}

}  // namespace
}  // namespace Korrin::Client
