#include "LocalServer/game/Turn.h"

#include "Engine/Core/army/ArmyOps.h"
#include "Engine/Core/army/ArmyUnits.h"
#include "Engine/Core/army/PlayerArmy.h"
#include "Engine/Core/economy/ShopOps.h"
#include "Engine/Core/player/Player.h"
#include "Engine/Transport/ArmyExt.h"
#include "Engine/Transport/ArmyUnitsExt.h"
#include "Engine/Transport/ItemCollectionExt.h"

namespace Korrin::LocalServer {

using namespace Engine::Core;

void Turn::Use(std::string_view item, bool purchase) const { Pay(ImmutableItemCollection::AsItem(item), purchase); }

void Turn::Pay(const ItemCollectionBase& price, bool purchase) const {
    if (purchase)
        ShopOps::Purchase(Config(), Player, price, true, ConfigShopType::ItemShop);
    else
        Player.Inventory().Subtract(price);
}

UnitList Turn::UnitsOf(const std::vector<Objects::ArmyUnits>& stacks) const {
    UnitList units = Transport::ArmyUnitsExt::ArmyUnitsFromTransport(stacks, Config());
    units.RemoveAll([](const ArmyUnits& stack) { return stack.Amount() == 0; });
    return units;
}

Objects::Inventory Turn::Inventory() const { return Transport::InventoryExt::ToTransport(Player.Inventory()); }
Objects::Army Turn::BaseArmy() const { return Transport::ArmyExt::ArmyToTransportFull(*Player.GetBaseArmy()); }

}  // namespace Korrin::LocalServer
