/*
 * Shows who defends a place, asking the server and filling the list when the answer comes. Open
 * shows the popup and hands it the POI; Init forgets the former armies, asks and draws the waiting
 * state. Answers and changes of armies arrive through two subscriptions that last while the popup
 * is enabled, and both end in Fill, which redraws everything from m_poi and m_armies.
 */
#include "Client/map/screens/POIDefencesPopup.h"

#include "Client/core/Core.h"
#include "Client/core/LS.h"
#include "Client/core/server/ServerCmds.h"
#include "Client/core/state/GameStateNotification.h"
#include "Client/map/screens/PlayerRow.h"
#include "Engine/Core/army/ArmyBase.h"
#include "Engine/Core/player/Player.h"
#include "Engine/Core/world/GameState.h"
#include "Engine/Core/world/Map.h"
#include "Engine/Core/world/POI.h"
#include "Utils/widgets/BLWCollection.h"
#include "Utils/widgets/BLWText.h"

namespace Korrin::Client {

void POIDefencesPopup::Describe(Description<POIDefencesPopup>& is) {
    is.Inherits<BLWScreen>();
    is.Field("m_title", &POIDefencesPopup::m_title);
    is.Field("m_collection", &POIDefencesPopup::m_collection);
    is.Field("m_note", &POIDefencesPopup::m_note);
    is.Operation("CloseClicked", &POIDefencesPopup::CloseClicked);
}

void POIDefencesPopup::OnEnable() {
    m_answers = ServerCmds::OnReinforcements.Subscribe(
        [this](const auto& hexPos, const auto& armies) { ReinforcementsInfoReceiveid(hexPos, armies); });
    m_changes = GameStateNotification::When(NotificationType::Armies, [this] { Fill(); });
}
void POIDefencesPopup::OnDisable() {
    m_answers.End();
    m_changes.End();
}

void POIDefencesPopup::Open(const Rules::POI& poi) {
    if (auto* const popup = BLWScreenManager::Show<POIDefencesPopup>(ScreenID::POIDefencesPopup)) popup->Init(poi);
}
void POIDefencesPopup::Init(const Rules::POI& poi) {
    // Must come before Fill, or the defenders of the former place would stand under the new title.
    m_armies.reset();
    m_poi = Share(poi);
    AskAnew();
    Fill();
}
bool POIDefencesPopup::IsAskingPending() const { return ServerCmds::IsGetReinforcementsPending(); }

// It may have gone while an earlier question was answered.
void POIDefencesPopup::Ask() {
    // Looked up by its position each time, as m_poi may be older than what the map now holds.
    const Rules::POI* const poi = Core::Map().TryGetPOI(m_poi->HexPos());
    if (poi && poi->IsInteractable()) ServerCmds::GetReinforcements(poi->HexPos());
}

void POIDefencesPopup::ReinforcementsInfoReceiveid(Rules::HexPos hexPos, const Armies& armies) {
    // An answer about another place, perhaps one asked for before, must not fill this list.
    if (!m_poi || hexPos != m_poi->HexPos()) return;
    NeedNotAsk();
    m_armies = armies;
    Fill();
}

void POIDefencesPopup::Fill() {
    const std::string title = Title();
    // Without a title of its own, setting the same key again brings back the template's text over
    // an earlier label.
    title.empty() ? m_title->SetKey(m_title->Key()) : m_title->SetLabel(title);
    // No answer yet and an empty answer differ: the note appears for the second alone, though the
    // list is empty in both.
    m_note->SetLabel(m_armies && m_armies->empty() ? LS::Get("ui.poidefences.nobody") : "");
    m_collection->Create(m_armies ? static_cast<int>(m_armies->size()) : 0);
    if (!m_armies) return;
    for (int i = 0; const auto& army : *m_armies) m_collection->GetItem<PlayerRow>(i++)->Init(*army);
}

std::string POIDefencesPopup::Title() const {
    // Fill can run before Init has set a place, through Show or a change of armies.
    if (!m_poi) return "";
    if (m_poi->Type() == Rules::POI::POIType::MiningSpot) return LS::Get("ui.poidefences.mining_spot");
    if (m_poi->Type() != Rules::POI::POIType::PlayerBase || !m_poi->PlayerId()) return "";
    // The owner may be unknown to the game state; then the template's title stands.
    const Rules::Player* const owner = Core::GameState().Players().Find(*m_poi->PlayerId());
    return owner ? LS::Format("ui.poidefences.player_base", ToText(owner->PlayerName())) : "";
}

}  // namespace Korrin::Client
