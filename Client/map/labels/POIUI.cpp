#include "Client/map/labels/POIUI.h"

#include "Client/core/Core.h"
#include "Client/map/Map3D.h"
#include "Client/map/POI3D.h"
#include "Engine/Core/player/Player.h"
#include "Engine/Core/world/GameState.h"
#include "Engine/Core/world/POI.h"
#include "Utils/widgets/BLWLayout.h"

namespace Korrin::Client {

void POIUI::Describe(Description<POIUI>& is) {
    is.Inherits<MapOverlay>();
    is.Field("m_layout", &POIUI::m_layout);
    is.Field("m_neutralColor", &POIUI::m_neutralColor);
}

void POIUI::Init(POI3D& poi3D, std::string_view layout) {
    m_poi3D = &poi3D;
    m_uiPosition = {0, 0, GetUIType() == POIUI_Type::Base ? -30.0f : -25.0f};
    SetActiveLayout(layout);
}

void POIUI::SetActiveLayout(std::string_view layout) {
    if (m_layout && !layout.empty()) m_layout->ActivateLayout(layout);
}

void POIUI::OnLateFrame() {
    if (!m_poi3D) return;
    if (!m_poi3D->Owner().IsActiveInHierarchy()) return Hide();
    if (ShowAt(m_poi3D->Owner().Position() + m_uiPosition)) UpdateUI();
}

const Rules::POI& POIUI::POI() const { return *m_poi3D->POI(); }

const Rules::Player* POIUI::Occupier() const {
    return POI().PlayerId() ? Core::GameState().Players().Find(*POI().PlayerId()) : nullptr;
}

Color POIUI::GuildColor(std::optional<std::int64_t> guildId) const {
    return Map3D::Instance()->GetGuildColor(guildId).value_or(m_neutralColor);
}

void POIUI::PlaceAbove(Object& part, float height, float pixels) const {
    const Vector3 place = ScreenPoint(m_poi3D->Owner().Position() + Vector3(0, height, 0));
    part.SetPosition({place.x, place.y + pixels, 0});
}

}  // namespace Korrin::Client
