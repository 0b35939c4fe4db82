#pragma once
#include "Engine/Transport/contracts/Contract.h"

namespace Korrin::Objects {
using Records::Extra;
using Records::Text;

struct Item {
    Text item_id{};
    std::int32_t amount{};
    Extra extra{};
};
KORRIN_RECORD(Item);

// What a player owns, one entry for each item.
struct Inventory {
    std::vector<Item> items{};
    Extra extra{};
};
KORRIN_RECORD(Inventory);

// Any other amount of items: cargo, costs, rewards.
struct ItemCollection {
    std::vector<Item> items{};
    Extra extra{};
};
KORRIN_RECORD(ItemCollection);

}  // namespace Korrin::Objects
