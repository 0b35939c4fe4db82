#include "Client/base/Base3D.h"

#include "Base/Log.h"
#include "Client/base/BaseCameraControl.h"
#include "Client/base/BaseSlot.h"
#include "Client/base/BaseStructure.h"
#include "Client/base/screens/BaseScreen.h"
#include "Client/core/Core.h"
#include "Client/core/state/GameStateNotification.h"
#include "Engine/Core/config/ConfigRecords.h"
#include "Engine/Core/config/Strings.h"
#include "Engine/Core/player/Player.h"
#include "Engine/Core/player/Structure.h"
#include "Platform/scene/templates/Resources.h"

namespace Korrin::Client {

namespace {

struct Tables {
    OrderedMap<std::int32_t, Ref<BaseSlot>> slots;
    OrderedMap<Guid, Ref<BaseStructure>> views;
};
Tables& Current() {
    static Tables tables;
    return tables;
}

}  // namespace

void Base3D::Describe(Description<Base3D>& is) {
    is.Field("m_root", &Base3D::m_root);
    is.Field("m_structureCollectEffectSmall", &Base3D::m_structureCollectEffectSmall);
    is.Field("m_structureCollectEffectNormal", &Base3D::m_structureCollectEffectNormal);
    is.Field("m_structureCollectEffectBig", &Base3D::m_structureCollectEffectBig);
    is.Field("m_structureCollectEffectWall", &Base3D::m_structureCollectEffectWall);
}

const OrderedMap<std::int32_t, Ref<BaseSlot>>& Base3D::Slots() { return Current().slots; }
const OrderedMap<Guid, Ref<BaseStructure>>& Base3D::BaseStructures() { return Current().views; }
BaseStructure* Base3D::Find(const Guid& structureId) {
    const Ref<BaseStructure>* const view = Current().views.Find(structureId);
    return view ? view->Get() : nullptr;
}

// ---- its life ----

void Base3D::OnWake() {
    if (!TryRegister()) return;
    m_cameraManager = Owner().Find<BaseCameraControl>();
    CollectSlots();
}

void Base3D::OnEnable() {
    m_changes = GameStateNotification::When(NotificationType::PlayerStructures, [this] { UpdateStructures(); });
    UpdateStructures();
    SetDefaults();
}

void Base3D::OnDisable() {
    m_changes.End();
    DisableEffects();
}

// Its views go with it. Those of another base may be there already.
void Base3D::OnDestroy() {
    SingletonBehaviour::OnDestroy();
    for (const auto& [id, view] : Current().views)
        if (!view) Current().views.Remove(id);
}

void Base3D::SetDefaults() { m_cameraManager->SetDefaultView(); }

// ---- slots and views ----

void Base3D::CollectSlots() {
    Current().slots.Clear();
    for (BaseSlot* slot : m_root->FindAllBelow<BaseSlot>())
        if (!Slots().Find(slot->SlotNumber())) Current().slots.Set(slot->SlotNumber(), slot);
}

void Base3D::UpdateStructures() {
    if (!Core::Ready()) return;
    for (const Rules::Structure& structure : Core::Player().Structures())
        if (!Find(structure.Id())) AddView(structure);
    if (auto* screen = BaseScreen::Opened()) screen->UpdateStructureUIs();
}

void Base3D::AddView(const Rules::Structure& structure) {
    const Ref<BaseSlot>* const slot = Slots().Find(structure.StructureSlot());
    if (!slot || !*slot) {
        if (m_withoutSlot.insert(structure.Id()).second)
            Log(LogLevel::Error, "Can't find slot for structure: {0} slot: {1}", structure.Config()->ID,
                structure.StructureSlot());
        return;
    }
    const auto from = Platform::Resources::LoadTemplate("BaseStructures/" + structure.Config()->BaseStructure);
    auto* const view = Object::Create<BaseStructure>(from, &(*slot)->Owner());
    if (!view) return;
    Current().views.Set(structure.Id(), view);
    view->Init(Share(structure));
}

// ---- effects ----

void Base3D::PlayStructureCollectedEffect(const BaseStructure& baseStructure) {
    DisableEffects();
    const std::string_view id = baseStructure.ConfigStructure().BaseID();
    const Ref<Object>& effect = id == Rules::Strings::STRUCTURE_TOWN_HALL_ROOT_ID ? m_structureCollectEffectBig
                                : id == Rules::Strings::STRUCTURE_WALL_ROOT_ID    ? m_structureCollectEffectWall
                                : baseStructure.ProducesResources()               ? m_structureCollectEffectSmall
                                                                                  : m_structureCollectEffectNormal;
    effect->SetPosition(baseStructure.Owner().Position());
    effect->SetActive(true);
}

void Base3D::DisableEffects() {
    for (const auto& effect : {m_structureCollectEffectSmall, m_structureCollectEffectNormal,
                               m_structureCollectEffectBig, m_structureCollectEffectWall})
        if (effect) effect->SetActive(false);
}

}  // namespace Korrin::Client
