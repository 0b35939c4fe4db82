/*
 * Fills a row of a list from an army. Both Init() overloads reduce their kind of army to an owner,
 * heroes and a power, and Fill() shows these three. ShowPlayer() and ShowLeader() work only on the
 * widgets passed to them, so PlayerRowCombatReport can use them for its own.
 */
#include "Client/map/screens/PlayerRow.h"

#include "Client/core/AssetCache.h"
#include "Client/core/Core.h"
#include "Client/screens/HUD.h"
#include "Engine/Core/army/ArmyBase.h"
#include "Engine/Core/army/ArmyOps.h"
#include "Engine/Core/army/Hero.h"
#include "Engine/Core/army/ScoutReport.h"
#include "Engine/Core/config/ConfigRecords.h"
#include "Engine/Core/player/Player.h"
#include "Engine/Core/world/GameState.h"
#include "Utils/BLWFormattingUtils.h"
#include "Utils/widgets/BLWButton.h"

namespace Korrin::Client {

void PlayerRow::Describe(Description<PlayerRow>& is) {
    is.Field("m_playerName", &PlayerRow::m_playerName);
    is.Field("m_power", &PlayerRow::m_power);
    is.Field("m_hero", &PlayerRow::m_hero);
    is.Operation("HeroClicked", &PlayerRow::HeroClicked);
    is.Operation("InfoClicked", &PlayerRow::InfoClicked);
}

void PlayerRow::Init(const Rules::ArmyBase& army) {
    Fill(army.PlayerId(), army.Heroes(), Rules::ArmyOps::TotalArmyPower(army));
}
void PlayerRow::Init(const Rules::ScoutedArmy& army) {
    // The power is worked out from the units and heroes that the report holds.
    Fill(army.PlayerId, army.Heroes, Rules::ArmyOps::TotalArmyPower(army.ArmyUnits, army.Heroes));
}

void PlayerRow::Fill(std::int64_t playerId, const Rules::HeroList& heroes, int power) {
    ShowPlayer(*m_playerName, playerId);
    ShowLeader(*m_hero, heroes);
    m_power->SetLabel(Brellow::Utils::BLWFormattingUtils::FormatLargeValue(power));
}

void PlayerRow::ShowPlayer(BLWText& name, std::int64_t playerId) {
    const Rules::Player* const player = Core::GameState().Players().Find(playerId);
    // An unknown id clears the label, so a reused row doesn't keep the name of someone else.
    name.SetLabel(player ? ToText(player->PlayerName()) : "");
}
void PlayerRow::ShowLeader(BLWButton& button, const Rules::HeroList& heroes) {
    // The first hero counts as the leader. The test for an empty list must come before heroes[0];
    // without heroes the icon is null.
    button.SetIcon(heroes.Empty() ? nullptr : AssetCache::GetHeroIcon(heroes[0].Config()->Icon));
}

void PlayerRow::HeroClicked() { HUD::ShowFeatureNotImplemented(); }
void PlayerRow::InfoClicked() { HUD::ShowFeatureNotImplemented(); }

}  // namespace Korrin::Client
