// Every picture that the game's data names is there.
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <set>

#include "Engine/Core/config/Config.h"
#include "Engine/Core/config/ConfigMap.h"
#include "LocalServer/GameConfig.h"
#include "Platform/draw/TestHud.h"
#include "Platform/draw/TestScreen.h"
#include "Platform/scene/templates/Resources.h"

namespace Korrin::Client {
namespace {

using namespace Engine::Core;
using Platform::TestImage;
using Platform::TestRect;
using testing::IsEmpty;

struct GameDataTest : testing::Test {
    template <class Table, class Use>
    static void ForEach(const Table& table, Use use) {
        for (const auto& [id, record] : table) use(*record);
    }
    void NeedPicture(const std::string& name) {
        if (!name.empty()) pictures.insert(name);
    }

    const Config config = LocalServer::GameConfig();
    std::set<std::string> pictures;
};

TEST_F(GameDataTest, EveryPictureIsThere) {
    ForEach(config.Structures, [&](const ConfigStructure& structure) {
        NeedPicture(structure.WorkIcon);
        NeedPicture(structure.StructureIconFormula);
    });
    ForEach(config.ArmyUnits, [&](const ConfigArmyUnit& unit) {
        NeedPicture(unit.Icon);
        NeedPicture(unit.LargeIcon);
    });
    ForEach(config.Heroes, [&](const ConfigHero& hero) {
        NeedPicture(hero.Icon);
        NeedPicture(hero.Image);
    });
    ForEach(config.HeroSkills, [&](const ConfigHeroSkill& skill) { NeedPicture(skill.Icon); });
    ForEach(config.Items, [&](const ConfigItem& item) {
        NeedPicture(item.Icon);
        NeedPicture(item.Background);
        if (item.Type == ItemType::Resource || item.Type == ItemType::HardCurrency) NeedPicture(item.ID);
    });
    ForEach(config.Mines, [&](const ConfigMine& mine) { NeedPicture(mine.ResourceIcon); });

    Platform::TestScreen screen;
    const Platform::SpriteAtlas atlas("tight");
    std::set<std::string> missing;
    std::string sheet;
    int count = 0;
    for (const std::string& name : pictures) {
        if (!atlas.Find(name)) missing.insert(name);
        const int column = count % 14, row = count / 14;
        ++count;
        sheet +=
            (count > 1 ? "," : "") +
            TestImage(name, TestRect(Platform::TestMiddle, -884.0f + 136 * column, 440.0f - 136 * row, 128, 128), name);
    }
    EXPECT_THAT(missing, IsEmpty());
    CreateTestCanvas(screen, sheet);
    screen.Step(2);
    screen.Show("Icons");  // for a person to judge
}

}  // namespace
}  // namespace Korrin::Client
