#include "Engine/Core/values/ItemCollection.h"

#include <algorithm>
#include <cmath>
#include <vector>

#include "Base/Json.h"
#include "Base/Numbers.h"
#include "Engine/Core/values/Blanks.h"
#include "Engine/Core/values/CoreError.h"

namespace Korrin::Engine::Core {
namespace {

std::optional<std::int32_t> ParseAmount(std::string_view text) {
    if (text.size() > 1 && text[0] == '+' && text[1] != '-') text.remove_prefix(1);
    return ParseNumber<std::int32_t>(text);
}

}  // namespace

const ImmutableItemCollection ImmutableItemCollection::Empty;

// ---- queries ----

std::int32_t ItemCollectionBase::Num(std::string_view itemId) const {
    const std::int32_t* amount = Find(itemId);
    return amount ? *amount : 0;
}

bool ItemCollectionBase::Has(const ItemCollectionBase& items) const {
    return std::ranges::all_of(items, [this](const auto& item) { return Num(item.first) >= item.second; });
}

bool ItemCollectionBase::Has(std::string_view itemId, std::int32_t amount) const {
    const std::int32_t* held = Find(itemId);
    return held && *held >= amount;
}

bool ItemCollectionBase::IsEmpty() const {
    return std::ranges::none_of(*this, [](const auto& item) { return item.second > 0; });
}

std::int32_t ItemCollectionBase::SumOfAllItems() const {
    std::int64_t sum = 0;
    for (const auto& [id, amount] : *this) sum += amount;
    return ClampToInt32(sum);
}

ItemAmount ItemCollectionBase::GetItemAt(std::int32_t index) const {
    if (index < 0) throw OutOfRange("No item before the first", "idx");
    if (index >= Count()) return {"t_none", 0};
    return *std::next(begin(), index);
}

std::string ItemCollectionBase::ToString() const {
    std::string text;
    for (const auto& [id, amount] : *this) {
        if (!text.empty()) text += ',';
        text += '(' + id + '=' + NumberToText(amount) + ')';
    }
    return text;
}

std::int32_t ItemCollectionBase::GetHashCode() const {
    constexpr std::uint32_t factor = 0xA5555529;
    std::uint32_t hash = 373119288;
    for (const auto& [id, amount] : *this) {
        hash = hash * factor + static_cast<std::uint32_t>(std::hash<std::string>{}(id));
        hash = hash * factor + static_cast<std::uint32_t>(amount);
    }
    return static_cast<std::int32_t>(hash);
}

bool ItemCollectionBase::SameAmounts(const ItemCollectionBase& other) const {
    return std::ranges::all_of(*this, [&](const auto& item) {
        const std::int32_t* amount = other.Find(item.first);
        return amount && *amount == item.second;
    });
}

// ---- changes ----

void ItemCollectionBase::Parse(std::string_view text) {
    const std::string cleaned = WithoutBlanks(text);
    for (const std::string& group : Split(cleaned, '(')) {
        const std::size_t end = group.find_last_not_of("),");
        if (end == std::string::npos) continue;
        for (const std::string& element : Split(std::string_view(group).substr(0, end + 1), ',')) {
            if (element.empty()) continue;
            const std::vector<std::string> parts = Split(element, '=');
            const auto amount = parts.size() == 2 ? ParseAmount(parts[1]) : std::nullopt;
            if (!amount || parts[0].empty()) throw CoreError("Invalid item list: " + cleaned);
            Add(parts[0], *amount);
        }
    }
}

void ItemCollectionBase::AddAmount(std::string_view itemId, std::int32_t amount) {
    if (amount > 0) Set(std::string(itemId), SaturatingAdd(Num(itemId), amount));
}

void ItemCollectionBase::AddPositive(const ItemCollectionBase& items) {
    for (const auto& [id, amount] : items) AddAmount(id, amount);
}

// What is added later comes last, as in any new collection: a removed entry would leave its place.
void ItemCollectionBase::KeepPositive() {
    if (std::ranges::all_of(*this, [](const auto& item) { return item.second > 0; })) return;
    const ItemCollectionBase all = *this;
    Clear();
    AddPositive(all);
}

void ItemCollectionBase::SubtractAmount(std::string_view itemId, std::int32_t amount) {
    const std::int32_t* held = Find(itemId);
    if (!held) return;
    if (const std::int32_t left = SaturatingSubtract(*held, amount); left > 0)
        Set(std::string(itemId), left);
    else
        Remove(itemId);
}

void ItemCollectionBase::SubtractAll(const ItemCollectionBase& items) {
    for (const auto& [id, amount] : items) SubtractAmount(id, amount);
}

template <class Function>
void ItemCollectionBase::ChangeAmounts(Function function) {
    for (const auto& [id, amount] : *this) {
        if (const std::int32_t changed = function(amount); changed > 0)
            Set(id, changed);
        else
            Remove(id);
    }
}

void ItemCollectionBase::Scale(std::int32_t factor) {
    ChangeAmounts([=](std::int32_t amount) { return SaturatingMultiply(amount, factor); });
}

void ItemCollectionBase::Scale(float factor) {
    ChangeAmounts([=](std::int32_t amount) {
        return ToInt32(std::nearbyint(static_cast<double>(static_cast<float>(amount) * factor)));
    });
}

ItemCollection::ItemCollection(const ImmutableItemCollection& items) { AddPositive(items); }

void ItemCollection::AddRange(std::span<const ItemAmount> items) {
    for (const auto& [id, amount] : items) ItemCollectionBase::Add(id, amount);
}

void ItemCollection::AddRange(const ItemCollectionBase& items) {
    if (&items == this) throw ArgumentError("cannot add range to self", "dict");
    for (const auto& [id, amount] : items) ItemCollectionBase::Add(id, amount);
}

void ItemCollection::SetTo(std::string_view itemId, std::int32_t amount) {
    if (amount > 0)
        Set(std::string(itemId), amount);
    else
        Remove(itemId);
}

void ItemCollection::SetTo(const ItemCollectionBase& items) {
    if (&items == this) return;
    Clear();
    AddPositive(items);
}

ImmutableItemCollection::ImmutableItemCollection(std::span<const ItemAmount> contents) {
    for (const auto& [id, amount] : contents) Add(id, amount);
}

ImmutableItemCollection ImmutableItemCollection::AsItem(std::string_view itemId) {
    ImmutableItemCollection one;
    one.Add(std::string(itemId), 1);
    return one;
}

// ---- JSON ----

Json ToJson(const ItemCollectionBase& items) {
    Json json = Json::Object();
    for (const auto& [id, amount] : items) json.Add(id, amount);
    return json;
}

namespace {

// 0 for null. A number may be written as a text.
std::int32_t AmountFrom(const Json& json) {
    if (json.IsNull()) return 0;
    const auto written = json.IsText() ? ParseLooseNumber<std::int32_t>(json.Text()) : std::nullopt;
    return written ? *written : json.Integer<std::int32_t>();
}

}  // namespace

void FromJson(const Json& json, ItemCollection& items) {
    constexpr std::array kinds{"Null", "Boolean", "Integer", "Float", "String", "StartArray"};
    if (!json.IsObject())
        throw FormatError(FormatText("ItemCollection can only be deserialized from Object, got TokenType.{0}",
                                     kinds[static_cast<std::size_t>(json.Kind())]));
    std::vector<ItemAmount> read;
    for (const Json& member : json.Members())
        if (const std::int32_t amount = AmountFrom(member); amount > 0) read.emplace_back(member.Name(), amount);
    ItemCollection(items).AddRange(read);  // fails before anything changes
    items.AddRange(read);
}

}  // namespace Korrin::Engine::Core
