#include "Client/base/buildings/StructureResource.h"

#include <algorithm>
#include <cmath>
#include <map>

#include "Client/base/Base3D.h"
#include "Client/base/screens/BaseScreen.h"
#include "Client/base/screens/StructureUI.h"
#include "Client/core/Core.h"
#include "Client/core/LS.h"
#include "Client/core/server/ServerCmds.h"
#include "Client/screens/HUD.h"
#include "Engine/Core/config/Config.h"
#include "Engine/Core/economy/StructureOps.h"
#include "Engine/Core/player/Player.h"
#include "Engine/Core/player/Structure.h"
#include "Platform/scene/FrameTime.h"
#include "Platform/scene/Stage.h"
#include "Utils/sound/AudioWrapper.h"

namespace Korrin::Client {

using namespace Rules::StructureOps;

namespace {

// By resource, in real seconds. What isn't there may be collected at once.
std::map<std::string, double>& LastCollectTimes() {
    static std::map<std::string, double> times;
    return times;
}

double RealTime() { return Platform::Stage::Current().Time().RealTime(); }

}  // namespace

std::int32_t StructureResource::Uncollected() const {
    return ProductionAt(Core::Config(), Core::Player(), ConfigStructure().ProducedType, Core::Now());
}

bool StructureResource::CanCollectWork() const {
    if (Structure().Level() == 0 || Uncollected() == 0) return false;
    const auto last = LastCollectTimes().find(ConfigStructure().ProducedType);
    return last == LastCollectTimes().end() || RealTime() > last->second + Core::Config().Consts.ResourceCollectDelay;
}

bool StructureResource::IsWorkFinished() const {
    return ProductionAtLimitTime(Core::Config(), Core::Player(), Structure(), Core::Now()) <= Core::Now();
}

void StructureResource::OnUpdate() { LastCollectTimes().clear(); }

BaseStructure::VisualLayouts StructureResource::WorkLayouts() const {
    if (!CanCollectWork()) return {"not working"};
    return {IsWorkFinished() ? "Production_Complete" : "Production_Active", "not working"};
}

void StructureResource::CollectWork() {
    if (ServerCmds::IsCollectProductionPending() && !CanCollectWork()) return;  // it is on its way already
    const std::int32_t amount = Uncollected();
    if (amount == 0) return HUD::ShowNotification(LS::Get("ui.structures.no_rss_to_collect"));
    const std::string& resource = ConfigStructure().ProducedType;
    Brellow::Utils::AudioWrapper::PostEvent("gameplay_base_resource_collect");
    LastCollectTimes()[resource] = RealTime();
    LetIconsFly(amount);
    m_isAskedFor = true;
    SendWhenFree();
}

bool StructureResource::WasJustCollected() const {
    constexpr double aMoment = 0.7;  // in which a finger goes on to the next producer
    const auto last = LastCollectTimes().find(ConfigStructure().ProducedType);
    return last != LastCollectTimes().end() && RealTime() < last->second + aMoment;
}

void StructureResource::SendWhenFree() {
    if (!m_isAskedFor || ServerCmds::IsCollectProductionPending()) return;
    m_isAskedFor = false;
    if (Uncollected() > 0) ServerCmds::CollectProduction(ConfigStructure().ProducedType);
}

void StructureResource::OnLateFrame() {
    BaseStructure::OnLateFrame();
    SendWhenFree();
}

int StructureResource::FlyingIcons(std::int32_t collected, std::int64_t limit) {
    const double share = limit > 0 ? static_cast<double>(collected) / static_cast<double>(limit) : 0;
    return ToInt32(std::ceil(std::clamp(25 * share, 1.0, 100.0)));
}

void StructureResource::LetIconsFly(std::int32_t collected) const {
    const BaseScreen* const screen = BaseScreen::Opened();
    if (!screen) return;
    const int icons = FlyingIcons(collected, GetProductionLimit(Core::Config(), Core::Player(), Structure()));
    const std::string& resource = ConfigStructure().ProducedType;
    for (const auto& [id, view] : Base3D::BaseStructures()) {
        if (!view || view->Structure().Level() == 0 || view->IsUpgrading()) continue;
        if (view->ConfigStructure().ProducedType != resource) continue;
        if (const auto* ui = screen->StructureUIs().Find(id); ui && *ui)
            HUD::AddFlyingResources((*ui)->Owner(), resource, icons);
    }
}

}  // namespace Korrin::Client
