// What an order needs, in the order in which it is shown: prerequisites, an end of what is under way, and its price.
//
//     Requirements needed;
//     needed.AddPrereq("b_town_hall.3");
//     needed.AddItemCollection(UpgradeOps::UpgradeCost(structure));
//     m_requirementsUi->Init(needed, "layout2");
#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "Base/Enum.h"
#include "Client/core/Names.h"
#include "Engine/Core/values/ItemCollection.h"

namespace Korrin::Engine::Core {
class IUpgradable;
}

namespace Korrin::Client {

KORRIN_ENUM(RequirementType, Item, Prereq, UpgradableInProgress, WorkInProgress)

struct Requirement {
    RequirementType Type{};
    std::string Item{};  // with so many of it
    std::int32_t Amount{};
    std::string Prereq{};                                              // "b_town_hall.3"
    std::shared_ptr<const Rules::IUpgradable> UpgradableInProgress{};  // or the structure that works
    bool IsInTheWay = true;                                            // else it is only told that this is under way
};

std::string NameOfPrereq(const std::string& prereq);  // a key
std::string TellPrereq(const std::string& prereq);    // "Needs Town hall at level 2"

class Requirements {
public:
    std::vector<Requirement> Reqs;

    void Clear() { Reqs.clear(); }
    void AddItem(std::string item, std::int32_t amount);
    void AddItemCollection(const Rules::ImmutableItemCollection& items);
    void AddPrereq(std::string prereq);
    void AddUpgradableInProgress(std::shared_ptr<const Rules::IUpgradable> upgradable, bool isInTheWay = true);
    void AddWorkInProgress(std::shared_ptr<const Rules::Structure> structure);
};

}  // namespace Korrin::Client
