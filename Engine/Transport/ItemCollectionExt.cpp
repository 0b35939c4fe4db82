#include "Engine/Transport/ItemCollectionExt.h"

namespace Korrin::Transport {
namespace {

void Append(std::vector<Objects::Item>& list, const Core::ItemCollectionBase& items) {
    list.reserve(list.size() + static_cast<std::size_t>(items.Count()));
    for (const auto& [id, amount] : items) list.push_back({.item_id = id, .amount = amount});
}

void AddAll(Core::ItemCollection& items, const std::vector<Objects::Item>& list) {
    for (const Objects::Item& item : list) items.Add(item.item_id.value_or(""), item.amount);
}

}  // namespace

namespace ItemCollectionExt {

Objects::ItemCollection ToTransport(const Core::ItemCollectionBase& items) {
    Objects::ItemCollection contract;
    FillFrom(contract, items);
    return contract;
}

Core::ItemCollection FromTransport(const Objects::ItemCollection& contract) {
    Core::ItemCollection items;
    FillFrom(items, contract);
    return items;
}

void FillFrom(Objects::ItemCollection& contract, const Core::ItemCollectionBase& items) {
    Append(contract.items, items);
}

void FillFrom(Core::ItemCollection& items, const Objects::ItemCollection& contract) { AddAll(items, contract.items); }

}  // namespace ItemCollectionExt

namespace InventoryExt {

Objects::Inventory ToTransport(const Core::Inventory& inventory) {
    Objects::Inventory contract;
    Append(contract.items, inventory);
    return contract;
}

Core::Inventory FromTransport(const Objects::Inventory& contract) {
    Core::Inventory inventory;
    AddAll(inventory, contract.items);
    return inventory;
}

}  // namespace InventoryExt

}  // namespace Korrin::Transport
