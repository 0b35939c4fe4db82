/*
 * Works out what the configuration records store only as text: language keys, prices, item lists,
 * slots and the mines that an outpost allows. Item collections are parsed on first use and held in
 * the record's Kept members, from which references are returned. The text behind them must
 * therefore be final before the first call, and a reference lasts no longer than its record.
 */
#include "Engine/Core/config/ConfigRecords.h"

#include <algorithm>
#include <array>
#include <limits>

#include "Base/Text.h"
#include "Engine/Core/config/Config.h"
#include "Engine/Core/config/Strings.h"
#include "Engine/Core/values/ItemCollection.h"

namespace Korrin::Engine::Core {
namespace {

// "hc" for "t_hc".
std::string_view WithoutPrefix(std::string_view itemId) {
    // The min keeps substr from throwing on an id shorter than two characters; such an id gives an
    // empty text.
    return itemId.substr(std::min<std::size_t>(2, itemId.size()));
}

}  // namespace

// ---- items and the shop ----

TeleportType ConfigItem::GetTeleportType() const {
    if (const auto type = Parse<TeleportType>(Value, {.numbers = true})) return *type;
    throw ArgumentError(ID + ": \"" + Value + "\" is no kind of teleport");
}

std::string ConfigItem::GetNameKey() const { return std::string("cont.item.").append(WithoutPrefix(ID)); }
std::string ConfigItem::GetDescriptionKey() const { return std::string("cont.item_desc.").append(WithoutPrefix(ID)); }

std::string_view ConfigItem::ResourceToToken(std::string_view id) {
    // Paired by index with Strings::ITEM_ALL_RESOURCES, so both must keep the same order. An id
    // that is no resource comes back as the caller's own view and lives only as long as its text.
    constexpr std::array tokens{Strings::ITEM_RSSA_TOKEN, Strings::ITEM_RSSB_TOKEN, Strings::ITEM_RSSC_TOKEN,
                                Strings::ITEM_RSSD_TOKEN};
    for (std::size_t i = 0; i != tokens.size(); ++i)
        if (id == Strings::ITEM_ALL_RESOURCES[i]) return tokens[i];
    return id;
}

float ConfigShopItem::CostAsFloat() const {
    return CostType == ConfigCostType::HardCurrency ? ParseLooseNumber<float>(Cost).value_or(0) : 0;
}

const ImmutableItemCollection& ConfigShopItem::CostAsItems() const {
    if (CostType != ConfigCostType::Items) return ImmutableItemCollection::Empty;
    return m_cost.Get([this] { return ImmutableItemCollection(Cost); });
}

const ImmutableItemCollection& ConfigShopItem::GetItems(const Config& config) const {
    // The kept result does not depend on later arguments, so a record must be asked with its own
    // configuration from the start.
    return m_items.Get([&] {
        if (ShopType != ConfigShopType::SpecificItem) return ImmutableItemCollection(Items);
        const ItemCollection named(Items);
        ItemCollection items = named;
        // The loop walks the untouched list while items changes, since removing from the list
        // being walked could break the iteration.
        for (const auto& [id, amount] : named) {
            const auto* const bundle = config.Bundles.Find(id);
            if (!bundle) continue;
            items.Remove(id);
            items.Add((*bundle)->GetItems());
        }
        return ImmutableItemCollection(items);
    });
}

const ImmutableItemCollection& ConfigBundle::GetItems() const {
    return m_items.Get([this] { return ImmutableItemCollection(Items); });
}

// ---- all others ----

bool ConfigSkill::HasEffectDetail(std::string_view detail) const {
    return EffectDetail == Strings::CONFIG_ALL || (!detail.empty() && IdList(EffectDetail).Contains(detail));
}

std::vector<std::int32_t> ConfigStructure::GetAllowedSlots() const {
    std::vector<std::int32_t> slots;
    for (const std::string& text : Split(Slots, ',')) {
        const auto slot = ParseLooseNumber<std::int32_t>(text);
        if (!slot) throw FormatError(ID + ": \"" + text + "\" is no slot");
        slots.push_back(*slot);
    }
    return slots;
}

std::string ConfigArmyUnit::GetClassKey() const { return "cont.unit_class." + ToLower(ToText(Class)); }

bool ConfigOutpost::AllowsMine(std::string_view mineID) const {
    return std::ranges::any_of(IdList(Mines), [mineID](std::string_view allowed) {
        const auto [min, max] = ConfigUtils::GetIndexRange(allowed);
        if (max == std::numeric_limits<std::int32_t>::max()) return allowed == mineID;
        const std::int32_t level = ConfigUtils::GetLevel(mineID);
        // The id is rebuilt and compared whole: m_rss_b.[$x=1-2] at level 2 gives m_rss_b.2, so
        // another family or the spelling m_rss_b.02 does not match.
        return min <= level && level <= max && mineID == ConfigUtils::GetSpecificLevel(allowed, level);
    });
}

}  // namespace Korrin::Engine::Core
