#include "Client/map/screens/POIMenu.h"

#include <algorithm>

#include "Base/Log.h"
#include "Client/core/AssetCache.h"
#include "Client/core/Core.h"
#include "Client/core/GenericPopup.h"
#include "Client/core/LS.h"
#include "Client/core/server/ServerCmds.h"
#include "Client/core/state/GameStateNotification.h"
#include "Client/map/CameraManager.h"
#include "Client/map/Contest.h"
#include "Client/map/Map3D.h"
#include "Client/map/screens/ArmyCompositionScreen.h"
#include "Client/map/screens/CombatReportScreen.h"
#include "Client/map/screens/ContesterListElement.h"
#include "Client/map/screens/GuildSign.h"
#include "Client/map/screens/MapScreen.h"
#include "Client/map/screens/POIDefencesPopup.h"
#include "Client/map/screens/POISituation.h"
#include "Client/map/screens/RecallArmy.h"
#include "Client/map/screens/ScoutReportScreen.h"
#include "Client/screens/UseItemPopup.h"
#include "Engine/Core/army/ArmyOps.h"
#include "Engine/Core/army/ArmyUnits.h"
#include "Engine/Core/army/Hero.h"
#include "Engine/Core/army/OutArmy.h"
#include "Engine/Core/army/ScoutReportInfo.h"
#include "Engine/Core/combat/CombatOps.h"
#include "Engine/Core/config/Config.h"
#include "Engine/Core/config/ConfigRecords.h"
#include "Engine/Core/config/Strings.h"
#include "Engine/Core/player/Player.h"
#include "Engine/Core/player/PlayerOps.h"
#include "Engine/Core/values/CoreError.h"
#include "Engine/Core/values/TimeExt.h"
#include "Engine/Core/world/GameState.h"
#include "Engine/Core/world/Map.h"
#include "Engine/Core/world/MapOps.h"
#include "Platform/scene/FrameTime.h"
#include "Platform/scene/Stage.h"
#include "Platform/scene/canvas/Image.h"
#include "Utils/BLWFormattingUtils.h"
#include "Utils/motion/BLWTween.h"
#include "Utils/sound/AudioWrapper.h"
#include "Utils/widgets/BLWButton.h"
#include "Utils/widgets/BLWCollection.h"
#include "Utils/widgets/BLWLayout.h"
#include "Utils/widgets/BLWText.h"

namespace Korrin::Client {

using namespace Brellow::Utils::BLWFormattingUtils;
using Brellow::Utils::BLWTween;
using Brellow::Utils::AudioWrapper::PostEvent;
using Rules::POI;
namespace ArmyOps = Rules::ArmyOps;

namespace {

constexpr float PauseTime = 0.4f;  // in seconds: what a finger needs to see that its button has become another one

bool IsMine(const POI& poi) {
    return poi.Type() == POI::POIType::MiningSpot || poi.Type() == POI::POIType::GroupMiningSpot;
}

// An empty text takes no room.
void ShowIfAny(BLWText& label, const std::string& text) {
    label.SetLabel(text);
    label.Owner().SetActive(!text.empty());
}

// None for one that the configuration doesn't know.
std::shared_ptr<const Rules::ConfigMine> FindMine(const std::string& id) {
    try {
        return Core::Config().GetMine(id);
    } catch (const Rules::CoreError&) {
        return nullptr;
    }
}

// "1,200  +20%", where the player's own skills and heroes make a difference.
std::string MiningRate(const POI& mine, int output) {
    const bool isOwn = mine.PlayerId() == Core::Player().Id();
    const std::int64_t percent = !isOwn ? 100 : output > 0 ? std::int64_t{mine.MinedPerHour()} * 100 / output : 0;
    if (percent == 100) return FormatLargeValue(output);
    return FormatLargeValue(output) + "  " + (percent > 100 ? "+" : "") + NumberToText(percent - 100) + "%";
}

// For an item it leaves the combat there. In the first rounds the server refuses.
void OfferRetreat(Rules::HexPos hexPos, const Rules::OutArmy& army) {
    if (Core::TimeNow() < Rules::CombatOps::FirstRetreat(Core::Config(), army)) {
        GenericPopup::TellRefusal(Rules::Status::RETREAT_ITEM_CANNOT_BE_USED_YET);
        return;
    }
    UseItemPopup::Open({.title = "ui.use_item.recall_title",
                        .items = {std::string(Rules::Strings::ITEM_RECALL_RETREAT)},
                        .itemType = Rules::ItemType::Retreat,
                        .ok =
                            [hexPos](const std::string& item, bool purchase, int) {
                                BLWScreenManager::Hide(ScreenID::ItemsPointOfUse);
                                ServerCmds::WithdrawArmy(hexPos, item, purchase);
                            },
                        .hexPos = hexPos,
                        .army = Share(army)});
}

}  // namespace

void POIMenu::Describe(Description<POIMenu>& is) {
    is.Field("m_layout", &POIMenu::m_layout);
    is.Field("m_nameLabel", &POIMenu::m_nameLabel);
    is.Field("m_levelLabel", &POIMenu::m_levelLabel);
    is.Field("m_playerPowerLabel", &POIMenu::m_playerPowerLabel);
    is.Field("m_guildInfo", &POIMenu::m_guildInfo);
    is.Field("m_guildShortNameLabel", &POIMenu::m_guildShortNameLabel);
    is.Field("m_guildFullNameLabel", &POIMenu::m_guildFullNameLabel);
    is.Field("m_guildIcon", &POIMenu::m_guildIcon);
    is.Field("m_resourceIcon", &POIMenu::m_resourceIcon);
    is.Field("m_mineReservesLabel", &POIMenu::m_mineReservesLabel);
    is.Field("m_miningRateLabel", &POIMenu::m_miningRateLabel);
    is.Field("m_mineOwnerLabel", &POIMenu::m_mineOwnerLabel);
    is.Field("m_shieldEndLabel", &POIMenu::m_shieldEndLabel);
    is.Field("m_contestingGuildShortNameLabel", &POIMenu::m_contestingGuildShortNameLabel);
    is.Field("m_contestionTimerLabel", &POIMenu::m_contestionTimerLabel);
    is.Field("m_contestingGuildIcon", &POIMenu::m_contestingGuildIcon);
    is.Field("m_contestProgress", &POIMenu::m_contestProgress);
    is.Field("m_contest", &POIMenu::m_contest);
    is.Field("m_contestionTimer", &POIMenu::m_contestionTimer);
    is.Field("m_contesterListRoot", &POIMenu::m_contesterListRoot);
    is.Field("m_leftArrow", &POIMenu::m_leftArrow);
    is.Field("m_rightArrow", &POIMenu::m_rightArrow);
    is.Field("m_upArrow", &POIMenu::m_upArrow);
    is.Field("m_downArrow", &POIMenu::m_downArrow);
    is.Field("m_scoutReportButton", &POIMenu::m_scoutReportButton);
    is.Field("m_combatReportButton", &POIMenu::m_combatReportButton);
    is.Field("m_defensesButton", &POIMenu::m_defensesButton);
    is.Field("m_scoutButton", &POIMenu::m_scoutButton);
    is.Field("m_sendSquadButton", &POIMenu::m_sendSquadButton);
    is.Field("m_seeCombatButton", &POIMenu::m_seeCombatButton);
    is.Field("m_callBackButton", &POIMenu::m_callBackButton);
    is.Field("m_buttons", &POIMenu::m_buttons);
    is.Field("m_pause", &POIMenu::m_pause);
    is.Operation("SendArmyClicked", &POIMenu::SendArmyClicked);
    is.Operation("ScoutClicked", &POIMenu::ScoutClicked);
    is.Operation("DefencesClicked", &POIMenu::DefencesClicked);
    is.Operation("ScoutReportClicked", &POIMenu::ScoutReportClicked);
    is.Operation("SeeCombatClicked", &POIMenu::SeeCombatClicked);
    is.Operation("CombatReportClicked", &POIMenu::CombatReportClicked);
    is.Operation("RetreatClicked", &POIMenu::RetreatClicked);
    is.Operation("CallBackClicked", &POIMenu::CallBackClicked);
    is.Operation("OpenGuildListClicked", &POIMenu::OpenGuildListClicked);
    is.Operation("CloseGuildListClicked", &POIMenu::CloseGuildListClicked);
    is.Operation("PlayerAvatarClicked", &POIMenu::PlayerAvatarClicked);
    is.Operation("AddMarkerClicked", &POIMenu::AddMarkerClicked);
    is.Operation("ShareToChatClicked", &POIMenu::ShareToChatClicked);
    is.Operation("BoostsClicked", &POIMenu::BoostsClicked);
}

void POIMenu::OnEnable() {
    BLWTween::StartTweensInChildren(m_contestionTimer.Get());
    m_changes = GameStateNotification::When(NotificationType::Player, [this] { Refresh(); });
}
void POIMenu::OnDisable() {
    BLWTween::StopTweensInChildren(m_contestionTimer.Get());
    m_changes.End();
}

// ---- showing ----

void POIMenu::Init(Rules::HexPos hexPos) {
    m_hexPos = hexPos;
    m_contesterListOpen = false;
    m_anchor.reset();
    m_pauseEnd = 0;
    Fill();
    OnLateFrame();
}

void POIMenu::Refresh() {
    const auto before = ShownButtons();
    Fill();
    if (ShownButtons() != before) m_pauseEnd = Platform::Stage::Current().Time().UnscaledNow() + PauseTime;
    OnLateFrame();
}

std::vector<const Object*> POIMenu::ShownButtons() const {
    std::vector<const Object*> shown;
    for (const auto& button : m_buttons->Children())
        if (button->IsActive()) shown.push_back(button.get());
    return shown;
}

void POIMenu::Fill() {
    const POI* const poi = Core::Map().TryGetPOI(m_hexPos);
    m_POIType = poi ? poi->Type() : POI::POIType::Invalid;
    if (!Core::Ready()) return;
    m_contesterListOpen &= poi && !poi->ContestProgress().Empty();
    const POISituation now = POISituation::At(Core::GameState(), Core::Player(), m_hexPos, m_contesterListOpen);
    m_isReinforcing = now.isReinforcing;

    m_nameLabel->SetLabel(LS::Get(now.name));
    ShowIfAny(*m_levelLabel, "");
    ShowIfAny(*m_playerPowerLabel, "");
    m_mineOwnerLabel->ClearLabel();
    SetGuildInfo(poi ? poi->GuildId() : Core::Map().GetTerritoryControllerForHexPos(m_hexPos));
    if (m_POIType == POI::POIType::PlayerBase) SetPlayerInfo(*poi);
    if (poi && IsMine(*poi)) SetMineInfo(*poi);
    m_contest->SetActive(false);
    if (m_POIType == POI::POIType::Outpost) SetContestInfo(*poi);
    if (poi) UpdateContent(*poi);

    m_defensesButton->SetActive(now.offersDefences);
    m_scoutButton->SetActive(now.offersScout);
    m_sendSquadButton->Owner().SetActive(now.offersMarch);
    m_sendSquadButton->SetLabel(LS::Get(now.isFriendly ? "ui.poimenu.reinforce" : "ui.poimenu.march"));
    m_seeCombatButton->SetActive(now.offersCombat);
    m_callBackButton->SetActive(now.offersCallBack);
    m_scoutReportButton->SetActive(now.offersScoutReport);
    m_combatReportButton->SetActive(now.offersLastCombat);
    // Last: it also arranges what has just been shown and hidden.
    m_layout->ActivateLayout(now.layout);
}

void POIMenu::SetPlayerInfo(const POI& base) {
    const Rules::Player* const owner = base.PlayerId() ? Core::GameState().Players().Find(*base.PlayerId()) : nullptr;
    if (!owner) return Log(LogLevel::Error, "The base at {hex} belongs to nobody known", ToText(m_hexPos));
    ShowIfAny(*m_levelLabel, LS::Format("ui.poimenu.player_level", owner->Tier()));
    if (!owner->Armies().Empty())  // of strangers nobody knows what they have at home
        ShowIfAny(*m_playerPowerLabel,
                  FormatLargeValue(Rules::PlayerOps::CalculatePlayerPower(Core::GameState(), Core::Config(), *owner)));
    SetGuildInfo(owner->GuildId());
}

void POIMenu::SetGuildInfo(std::optional<std::int64_t> guildId) {
    const GuildSign guild = GuildSign::Of(guildId);
    for (const auto& child : m_guildInfo->Children()) child->SetActive(guild.isKnown);
    m_guildShortNameLabel->SetLabel(guild.tag);
    m_guildFullNameLabel->SetLabel(guild.name);
    m_guildIcon->SetTint(guild.color);
}

void POIMenu::SetMineInfo(const POI& mine) {
    m_mine = FindMine(mine.ConfigID());
    AssetCache::SetSmallItemIcon(*m_resourceIcon, m_mine ? m_mine->ResourceIcon : "");
    if (m_mine) ShowIfAny(*m_levelLabel, LS::Format("ui.poimenu.mine_level", m_mine->Level()));
    if (!mine.PlayerId()) return m_mineOwnerLabel->SetLabel(LS::Get("ui.poimenu.unoccupied_mine_owner"));
    const Rules::Player* const owner = Core::GameState().Players().Find(*mine.PlayerId());
    if (owner) m_mineOwnerLabel->SetLabel(ToText(owner->PlayerName()));
}

void POIMenu::SetContestInfo(const POI& outpost) {
    if (!outpost.GuildId()) {
        m_guildFullNameLabel->Owner().SetActive(true);
        m_guildFullNameLabel->SetLabel(LS::Get("ui.poimenu.free_outpost"));
    }
    const auto* const running = Contest::Running(outpost);
    m_contest->SetActive(running && !m_contesterListOpen && !outpost.ShieldEndTime());
    const GuildSign guild = GuildSign::Of(running ? running->GuildId() : std::nullopt);
    m_contestingGuildIcon->SetTint(guild.color);
    m_contestingGuildShortNameLabel->SetLabel(guild.tag);
    BLWTween::StopTweensInChildren(m_contestionTimer.Get());
    BLWTween::StartTweensInChildren(m_contestionTimer.Get());

    m_contesterListRoot->Clear();
    if (!m_contesterListOpen) return;
    const auto& contests = outpost.ContestProgress();
    if (running) m_contesterListRoot->GetNewObject<ContesterListElement>()->SetInfo(outpost, *running);
    for (const auto& contest : contests)
        if (!contest.StartedAt() && (contest.GuildId() || contests.Count() == 1))
            m_contesterListRoot->GetNewObject<ContesterListElement>()->SetInfo(outpost, contest);
}

void POIMenu::ShowGuildList(bool isShown) {
    m_contesterListOpen = isShown;
    Fill();
}

void POIMenu::UpdateContent(const POI& poi) {
    if (IsMine(poi)) {
        m_mineReservesLabel->SetLabel(FormatLargeValue(poi.MineResourcesLeft(Core::TimeNow())));
        m_miningRateLabel->SetLabel(m_mine ? MiningRate(poi, m_mine->Output) : "");
    }
    if (poi.Type() != POI::POIType::Outpost) return;
    const auto* const running = Contest::Running(poi);
    if (m_contesterListOpen && running && m_contesterListRoot->GetCount() > 0) {
        m_contesterListRoot->GetItem<ContesterListElement>(0)->UpdateContent(poi, *running);
    } else if (poi.ShieldEndTime()) {
        const auto left = Rules::TimeExt::DeltaOrZero(poi.ShieldEndTime(), Core::TimeNow());
        m_shieldEndLabel->SetLabel(TimeToHoursMinsSecs(ToInt32(left.Value)));
    } else {
        m_contestionTimerLabel->SetLabel(running ? TimeToMinsSecs(Contest::SecondsLeft(*running)) : "");
        m_contestProgress->SetFillAmount(running ? Contest::Progress(poi, *running) : 0);
    }
}

// ---- its place ----

bool POIMenu::HasSomethingToActOn() const {
    const POI* const poi = Core::Map().TryGetPOI(m_hexPos);
    return poi ? poi->IsInteractable() : Rules::MapOps::IsValidNonReservedHexPos(Core::Map(), m_hexPos);
}

void POIMenu::OnLateFrame() {
    const Map3D* const map = Map3D::Instance();
    if (!Core::Ready() || !map) return;
    if (map->CameraManager().OneFingerZoomMode() || map->InMinimapMode() || !HasSomethingToActOn()) return Close();
    m_pause->SetActive(Platform::Stage::Current().Time().UnscaledNow() < m_pauseEnd);
    Place();
    if (const POI* poi = Core::Map().TryGetPOI(m_hexPos)) UpdateContent(*poi);
}

void POIMenu::Place() {
    constexpr float FarEnoughToChooseAnew = 150;
    const Platform::Camera& camera = Map3D::Instance()->CameraManager().TargetCamera();
    const auto hex = MenuPlace::Hex::SeenBy(camera, m_hexPos);
    if (!m_anchor || (*m_anchor - hex.center).Length() > FarEnoughToChooseAnew) {
        m_anchor = hex.center;
        m_anchorLeft = hex.center.x < camera.PixelSize().x / 2;
    }
    const MenuPlace place = MenuPlace::For(hex, Owner().Rect()->ScreenBounds().Size(), camera.PixelSize(), m_anchorLeft,
                                           MenuPlace::TakenByHud());
    ShowPointer(place);
    Owner().SetPosition({place.center.x, place.center.y, 0});
}

void POIMenu::ShowPointer(const MenuPlace& place) {
    constexpr float Corner = 40;  // at which a low menu would show it
    const float end = std::min(Corner / std::max(Owner().Rect()->Height(), 1.0f), 0.5f);
    const float height = std::clamp(place.pointerHeight, end, 1 - end);
    using enum MenuPlace::Pointer;
    const std::pair<const Ref<Object>&, MenuPlace::Pointer> pointers[] = {
        {m_leftArrow, Left}, {m_rightArrow, Right}, {m_upArrow, Up}, {m_downArrow, Down}};
    for (const auto& [object, pointer] : pointers) {
        object->SetActive(pointer == place.pointer);
        if (pointer != place.pointer || pointer == Up || pointer == Down) continue;
        Platform::UiRect& rect = *object->Rect();
        rect.SetAnchorMin({rect.AnchorMin().x, height});
        rect.SetAnchorMax({rect.AnchorMax().x, height});
    }
}

// ---- acting ----

void POIMenu::Close() {
    if (MapScreen* const screen = MapScreen::Opened()) screen->HidePOIMenu();
}

void POIMenu::SendArmyClicked() {
    Close();
    const ArmyOps::ComposedArmy strongest = ArmyOps::CreateMostPowerfulArmy(Core::Config(), Core::Player());
    Rules::HeroList first;
    if (!strongest.Heroes.Empty()) first.Add(strongest.Heroes[0].DeepClone());
    if (!ArmyCompositionScreen::TestSendArmy(m_hexPos, strongest.Units, first)) return;
    ArmyCompositionScreen::Open(m_hexPos, strongest.Units, strongest.Heroes, m_isReinforcing);
}

void POIMenu::ScoutClicked() {
    Close();
    const Rules::Status status = ArmyOps::TestSendScout(Core::GameState(), Core::Config(), Core::Player(), m_hexPos);
    if (GenericPopup::TellRefusal(status) || ServerCmds::IsSendScoutPending()) return;
    PostEvent("gameplay_map_command_sendTroop");
    ServerCmds::SendScout(m_hexPos);
}

void POIMenu::DefencesClicked() {
    Close();
    const POI* const poi = Core::Map().TryGetPOI(m_hexPos);
    if (!poi) return Log(LogLevel::Error, "poi not found");
    POIDefencesPopup::Open(*poi);
}

void POIMenu::ScoutReportClicked() {
    Close();
    const POI* const poi = Core::Map().TryGetPOI(m_hexPos);
    const auto* const newest = poi ? POISituation::NewestScoutReport(Core::GameState(), Core::Player(), *poi) : nullptr;
    if (newest) ScoutReportScreen::Open(newest->Id);
}

void POIMenu::SeeCombatClicked() {
    const POI* const poi = Core::Map().TryGetPOI(m_hexPos);
    ShowCombatReport(poi ? poi->CombatId() : std::nullopt);
}
void POIMenu::CombatReportClicked() {
    const POI* const poi = Core::Map().TryGetPOI(m_hexPos);
    ShowCombatReport(poi ? poi->PrevCombatId() : std::nullopt);
}
void POIMenu::ShowCombatReport(std::optional<Guid> combatId) {
    Close();
    if (combatId) CombatReportScreen::Open(*combatId);
}

void POIMenu::CallBackClicked() {
    if (ServerCmds::IsWithdrawArmyPending()) return;
    const POI* const poi = Core::Map().TryGetPOI(m_hexPos);
    if (!poi) return Log(LogLevel::Error, "poi not found when calling back");
    Close();
    const Rules::OutArmy* const army =
        ArmyOps::TryGetFirstPlayerArmyInPOI(Core::GameState(), m_hexPos, Core::Player().Id());
    if (army && poi->CombatId() && army->IsInThisCombat(*poi->CombatId())) return OfferRetreat(m_hexPos, *army);
    const Rules::Status status =
        ArmyOps::TestWithdrawArmy(Core::Config(), nullptr, Core::Player(), poi, army, "", 0, false);
    if (GenericPopup::TellRefusal(status) || !army) return;  // it may have left a moment ago
    RecallArmy::Open("ui.generic_popup.recall.title", "ui.generic_popup.recall.message", *army,
                     [hex = m_hexPos] { ServerCmds::WithdrawArmy(hex, "", false); });
}

}  // namespace Korrin::Client
