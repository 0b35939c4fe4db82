/*
 * Holds the configuration records to their two stored forms and checks the values they work out.
 * For the forms, a protobuf message generated from the schema is filled field by field and serves
 * as the reference: its bytes and a JSON text built from its descriptor must agree with what the
 * record reads and writes. The other tests build small records by hand and call their methods.
 */
#include "Engine/Core/config/ConfigRecords.h"

#include <gtest/gtest.h>

#include "Base/Json.h"
#include "Base/records/Codec.h"
#include "Base/records/TestMessages.h"
#include "Engine/Core/config/Config.h"
#include "Engine/Core/config/ConfigMap.h"
#include "Engine/Core/config/ConfigSchema.pb.h"
#include "Engine/Core/values/ItemCollection.h"

namespace Korrin::Engine::Core {
namespace {

// ---- the stored forms ----

Json ValueOf(const google::protobuf::Message& message, const google::protobuf::FieldDescriptor* field) {
    const auto& all = *message.GetReflection();
    switch (field->cpp_type()) {
        case field->CPPTYPE_STRING:
            return all.GetString(message, field);
        case field->CPPTYPE_INT32:
            return all.GetInt32(message, field);
        case field->CPPTYPE_UINT32:
            return all.GetUInt32(message, field);
        case field->CPPTYPE_INT64:
            return all.GetInt64(message, field);
        case field->CPPTYPE_UINT64:
            return all.GetUInt64(message, field);
        case field->CPPTYPE_FLOAT:
            return all.GetFloat(message, field);
        default:
            // Everything not listed above is read as a bool. Protobuf's reflection aborts when the
            // getter does not fit the field, so a schema field of another kind, such as a double,
            // needs its own case.
            return all.GetBool(message, field);
    }
}

// Each field of the schema has its number on the wire, and its name and place in JSON.
template <class Record, class Official>
void ExpectFormsOf() {
    Records::Chance chance(1);
    Official official;
    const auto& type = *official.GetDescriptor();
    // Fields are added in the order of the schema, under the schema's names. The comparison is
    // between texts, so a record whose JSON has the right fields in another order fails too.
    Json expected = Json::Object();
    for (int i = 0; i != type.field_count(); ++i) {
        chance.Set(official, type.field(i));
        expected.Add(type.field(i)->name(), ValueOf(official, type.field(i)));
    }
    const std::string bytes = official.SerializeAsString();

    const auto record = Records::FromBytes<Record>(bytes);
    EXPECT_EQ(ToText(ToJson(record)), ToText(expected));
    // Comparing whole byte strings also demands the same order of fields on the wire as protobuf
    // writes, not just equal values.
    EXPECT_EQ(Records::ToBytes(record), bytes) << type.name();

    // A fresh record, so that a field the JSON reader skips keeps its initial value and shows up
    // as a difference in the bytes.
    Record fromJson;
    FromJson(Json::Parse(ToText(expected)), fromJson);
    EXPECT_EQ(Records::ToBytes(fromJson), bytes) << type.name();
}

// A new record needs a line here, or this test does not compare it with the schema. ConfigMap has
// its own header but follows the same rules.
TEST(ConfigRecordsTest, AreStoredAsTheSchemaSays) {
    ExpectFormsOf<ConfigConsts, Schema::ConfigConsts>();
    ExpectFormsOf<ConfigPlayerSetup, Schema::ConfigPlayerSetup>();
    ExpectFormsOf<ConfigItem, Schema::ConfigItem>();
    ExpectFormsOf<ConfigStructure, Schema::ConfigStructure>();
    ExpectFormsOf<ConfigSkill, Schema::ConfigSkill>();
    ExpectFormsOf<ConfigArmyUnit, Schema::ConfigArmyUnit>();
    ExpectFormsOf<ConfigMine, Schema::ConfigMine>();
    ExpectFormsOf<ConfigHero, Schema::ConfigHero>();
    ExpectFormsOf<ConfigHeroSkill, Schema::ConfigHeroSkill>();
    ExpectFormsOf<ConfigCapability, Schema::ConfigCapability>();
    ExpectFormsOf<ConfigBoost, Schema::ConfigBoost>();
    ExpectFormsOf<ConfigHQ, Schema::ConfigHQ>();
    ExpectFormsOf<ConfigOutpost, Schema::ConfigOutpost>();
    ExpectFormsOf<ConfigShopItem, Schema::ConfigShopItem>();
    ExpectFormsOf<ConfigBundle, Schema::ConfigBundle>();
    ExpectFormsOf<ConfigMap, Schema::ConfigMap>();
}

TEST(ConfigRecordsTest, OnlySkillsOfUnitsMayBeMissing) {
    const std::string json = ToText(ToJson(ConfigArmyUnit{.Skills = "sk_a.1"}));
    ConfigArmyUnit unit;
    // The key is cut out together with its comma, so the rest is still valid JSON. A missing
    // Skills becomes nullopt, which differs from an empty text, while a missing key such as
    // _Refund is an error.
    FromJson(Json::Parse(ReplaceAll(json, R"("Skills":"sk_a.1",)", "")), unit);
    EXPECT_EQ(unit.Skills, std::nullopt);
    EXPECT_THROW(FromJson(Json::Parse(ReplaceAll(json, R"("_Refund":"",)", "")), unit), FormatError);
}

TEST(ConfigRecordsTest, AnAbsentFieldKeepsItsFirstValue) {
    const auto consts = Records::FromBytes<ConfigConsts>(std::string_view("\xA0\x7D\x07", 3));  // CombatRoundDuration
    EXPECT_EQ(consts.CombatRoundDuration, 5);
    // The bytes do not hold this field or the next, so the initializers in the struct must survive
    // the decoding.
    EXPECT_EQ(consts.OneFingerZoomMultiplier, 1.7f);
    EXPECT_EQ(consts.ResourceCollectDelay, 900u);
}

// ---- what records work out ----

TEST(ConfigRecordsTest, Items) {
    EXPECT_EQ(ConfigItem{.ID = "t_hc"}.GetNameKey(), "cont.item.hc");
    EXPECT_EQ(ConfigItem{.ID = "t_hc"}.GetDescriptionKey(), "cont.item_desc.hc");
    EXPECT_EQ(ConfigItem{}.GetNameKey(), "cont.item.");
    EXPECT_EQ(ConfigItem::ResourceToToken("t_rss_c"), "t_rss_token_c");
    EXPECT_EQ(ConfigItem::ResourceToToken("t_hc"), "t_hc");
    EXPECT_EQ(ConfigItem{.Value = "Universal"}.GetTeleportType(), TeleportType::Universal);
    // A number is accepted as well as a name, counted from 0 at Neutral. Names must match in case,
    // as the next line shows.
    EXPECT_EQ(ConfigItem{.Value = "4"}.GetTeleportType(), TeleportType::GuildHQ);
    EXPECT_THROW(ConfigItem{.Value = "universal"}.GetTeleportType(), ArgumentError);
}

TEST(ConfigRecordsTest, SkillsUnitsAndStructures) {
    const ConfigSkill two{.EffectDetail = "t_rss_a,t_rss_b"}, all{.EffectDetail = "*"};
    EXPECT_TRUE(two.HasEffectDetail("t_rss_b"));
    // Details are compared as whole ids: a leading blank, a mere beginning, the full list and an
    // empty text all fail. Only "*" accepts the empty one.
    for (const std::string_view detail : {" t_rss_b", "t_rss", "t_rss_a,t_rss_b", ""})
        EXPECT_FALSE(two.HasEffectDetail(detail)) << detail;
    EXPECT_TRUE(all.HasEffectDetail(""));

    EXPECT_EQ(ConfigArmyUnit{.Class = UnitClass::AntiArmor}.GetClassKey(), "cont.unit_class.antiarmor");
    EXPECT_FALSE(ConfigArmyUnit{}.GetSkills().Contains(""));

    EXPECT_THAT(ConfigStructure{.Slots = "3, 12"}.GetAllowedSlots(), testing::ElementsAre(3, 12));
    EXPECT_THROW(ConfigStructure{.Slots = "3,x"}.GetAllowedSlots(), FormatError);
}

TEST(ConfigRecordsTest, PricesOfTheShop) {
    using Items = ImmutableItemCollection;
    const ConfigShopItem currency{.CostType = ConfigCostType::HardCurrency, .Cost = " 0.3 "};
    EXPECT_EQ(currency.CostAsFloat(), 0.3f);
    EXPECT_EQ(currency.CostAsItems(), Items());
    const ConfigShopItem items{.CostType = ConfigCostType::Items, .Cost = "(t_hc=10,t_rss_a=50)"};
    EXPECT_EQ(items.CostAsFloat(), 0);
    EXPECT_EQ(items.CostAsItems(), Items("(t_rss_a=50,t_hc=10)"));
    // HardCurrency is the first cost type and so the default here. The text is therefore really
    // parsed, and since it is no number the price is 0.
    EXPECT_EQ(ConfigShopItem{.Cost = "free"}.CostAsFloat(), 0);

    ConfigShopItem copy = items;  // works its price out anew
    copy.Cost = "(t_hc=1)";
    // The original has already worked out its price above, so a copy that took the kept result
    // along would still answer with the old items.
    EXPECT_EQ(copy.CostAsItems(), Items("(t_hc=1)"));
}

TEST(ConfigRecordsTest, ABundlesItemsStandInItsPlace) {
    Config config;
    PutRecord(config.Bundles, {.ID = "b_one", .Items = "(t_a=1,t_hc=500)"});
    const std::string items = "(b_one=3,t_hc=1)";
    // The bundle's 500 t_hc join the 1 listed beside it, which makes 501. The outer parentheses
    // keep the macro from splitting its arguments at the comma inside the braces.
    EXPECT_EQ((ConfigShopItem{.ShopType = ConfigShopType::SpecificItem, .Items = items}.GetItems(config)),
              ImmutableItemCollection("(t_a=1,t_hc=501)"));
    // For other shop types the bundle's id stays in the list as an ordinary item.
    EXPECT_EQ((ConfigShopItem{.ShopType = ConfigShopType::ItemShop, .Items = items}.GetItems(config)),
              ImmutableItemCollection(items));
}

TEST(ConfigRecordsTest, OutpostsAllowMinesByLevel) {
    // An entry without a level, such as m_rss_d, allows just that id. The last range ends one
    // below the largest int32, because AllowsMine takes that largest value to mean that there is
    // no range.
    const ConfigOutpost outpost{.Mines = "m_rss_a.1,m_rss_b.[$x=1-2],m_rss_d,m_all.[$x=0-2147483646]"};
    for (const std::string_view mine : {"m_rss_a.1", "m_rss_b.2", "m_rss_d", "m_all.2000000000"})
        EXPECT_TRUE(outpost.AllowsMine(mine)) << mine;
    for (const std::string_view mine : {"m_rss_a.2", "m_rss_b.3", "m_rss_b.02", "m_rss_b", "m_rss_d.1", "m_all", ""})
        EXPECT_FALSE(outpost.AllowsMine(mine)) << mine;
    // A range that runs backwards raises an error instead of matching nothing.
    EXPECT_THROW(ConfigOutpost{.Mines = "m_a.[$x=2-1]"}.AllowsMine("m_a.1"), Failure);
}

}  // namespace
}  // namespace Korrin::Engine::Core
