#include "Client/base/screens/Requirements.h"

#include "Client/core/Core.h"
#include "Client/core/LS.h"
#include "Engine/Core/config/Config.h"
#include "Engine/Core/config/Strings.h"
#include "Engine/Core/economy/StructureOps.h"
#include "Engine/Core/player/Structure.h"
#include "Engine/Core/values/CoreError.h"

namespace Korrin::Client {

using enum RequirementType;

std::string NameOfPrereq(const std::string& prereq) {
    const Rules::Config& config = Core::Config();
    if (prereq.starts_with(Rules::Strings::CONFIG_SKILL_PREFIX)) return config.GetSkill(prereq)->Name;
    if (!prereq.starts_with(Rules::Strings::CONFIG_STRUCTURE_PREFIX)) return config.GetArmyUnit(prereq)->Name;
    try {
        return config.GetStructure(prereq)->Name;
    } catch (const Rules::CoreError&) {  // a whole family: "b_resource_a.3" is any foundry of that level
        const auto family = config.GetStructureWithRootID(Rules::StructureOps::GetRootId(prereq));
        return family ? family->Name : prereq;
    }
}

std::string TellPrereq(const std::string& prereq) {
    return LS::Format("ui.info_screen.requirement", LS::Get(NameOfPrereq(prereq)),
                      Rules::ConfigUtils::GetLevel(prereq));
}

void Requirements::AddItem(std::string item, std::int32_t amount) {
    Reqs.push_back({.Type = Item, .Item = std::move(item), .Amount = amount});
}
void Requirements::AddItemCollection(const Rules::ImmutableItemCollection& items) {
    for (const auto& [item, amount] : items) AddItem(item, amount);
}
void Requirements::AddPrereq(std::string prereq) { Reqs.push_back({.Type = Prereq, .Prereq = std::move(prereq)}); }
void Requirements::AddUpgradableInProgress(std::shared_ptr<const Rules::IUpgradable> upgradable, bool isInTheWay) {
    Reqs.push_back(
        {.Type = UpgradableInProgress, .UpgradableInProgress = std::move(upgradable), .IsInTheWay = isInTheWay});
}
void Requirements::AddWorkInProgress(std::shared_ptr<const Rules::Structure> structure) {
    Reqs.push_back({.Type = WorkInProgress, .UpgradableInProgress = std::move(structure)});
}

}  // namespace Korrin::Client
