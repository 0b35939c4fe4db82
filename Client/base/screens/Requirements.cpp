#include "Client/base/screens/Requirements.h"

#include "Engine/Core/player/Structure.h"

namespace Korrin::Client {

using enum RequirementType;

void Requirements::AddItem(std::string item, std::int32_t amount) {
    Reqs.push_back({.Type = Item, .Item = std::move(item), .Amount = amount});
}
void Requirements::AddItemCollection(const Rules::ImmutableItemCollection& items) {
    for (const auto& [item, amount] : items) AddItem(item, amount);
}
void Requirements::AddPrereq(std::string prereq) { Reqs.push_back({.Type = Prereq, .Prereq = std::move(prereq)}); }
void Requirements::AddUpgradableInProgress(std::shared_ptr<const Rules::IUpgradable> upgradable) {
    Reqs.push_back({.Type = UpgradableInProgress, .UpgradableInProgress = std::move(upgradable)});
}
void Requirements::AddWorkInProgress(std::shared_ptr<const Rules::Structure> structure) {
    Reqs.push_back({.Type = WorkInProgress, .UpgradableInProgress = std::move(structure)});
}

}  // namespace Korrin::Client
