// Amounts of items, and a player's stock of them.
//
// Reading adds one entry after the other: amounts of 0 and less are dropped, and those of a repeated item add up.
#pragma once
#include "Engine/Core/values/ItemCollection.h"
#include "Engine/Transport/Conversion.h"
#include "Engine/Transport/contracts/objects/Items.h"

namespace Korrin::Transport {

namespace ItemCollectionExt {

Objects::ItemCollection ToTransport(const Core::ItemCollectionBase& items);
Core::ItemCollection FromTransport(const Objects::ItemCollection& contract);
// These add to what is there.
void FillFrom(Objects::ItemCollection& contract, const Core::ItemCollectionBase& items);
void FillFrom(Core::ItemCollection& items, const Objects::ItemCollection& contract);

}  // namespace ItemCollectionExt

namespace InventoryExt {

Objects::Inventory ToTransport(const Core::Inventory& inventory);
Core::Inventory FromTransport(const Objects::Inventory& contract);

}  // namespace InventoryExt

}  // namespace Korrin::Transport
