#include "Client/base/screens/UnitWork.h"

#include "Client/core/AssetCache.h"
#include "Client/core/Core.h"
#include "Client/core/GenericPopup.h"
#include "Client/core/server/ServerCmds.h"
#include "Engine/Core/army/ArmyUnits.h"
#include "Engine/Core/army/PlayerArmy.h"
#include "Engine/Core/config/ConfigRecords.h"
#include "Engine/Core/economy/TimeSkip.h"
#include "Engine/Core/economy/UnitOps.h"
#include "Platform/scene/canvas/Image.h"
#include "Utils/BLWFormattingUtils.h"
#include "Utils/sound/AudioWrapper.h"
#include "Utils/widgets/BLWButton.h"
#include "Utils/widgets/BLWLayout.h"

namespace Korrin::Client::UnitWork {

using namespace Brellow::Utils::BLWFormattingUtils;
using Brellow::Utils::AudioWrapper::PostEvent;
using BLWTextFieldID = BLWText::BLWTextFieldID;
using Rules::TimeSkip;
using enum Rules::TimeSkipType;

namespace {

const TimeSkip Minute{.Type = HardCurrency, .Amount = 60};
const TimeSkip All{.Type = HardCurrency, .Complete = true};

void ShowPrice(BLWButton& button, const Rules::PlayerArmy& army, const TimeSkip& skip) {
    const auto price = Rules::UnitOps::SkipTimeCost(Core::Config(), army, skip, Core::TimeNow());
    button.SetLabel(FormatLargeValue(price.FirstItem().second), BLWTextFieldID::Amount);
}

bool MaySkip(const Rules::PlayerArmy& army, const TimeSkip& skip) {
    if (ServerCmds::IsSkipTimeUnitsPending()) return false;
    return !GenericPopup::TellRefusal(
        Rules::UnitOps::TestSkipTime(Core::Config(), Core::Player(), army, skip, Core::TimeNow()));
}

}  // namespace

void ShowUnits(BLWButton& button, const Rules::ArmyUnits& units) {
    if (auto* const layout = button.Owner().Find<BLWLayout>()) layout->ActivateLayout("amount");
    button.SetIcon(AssetCache::GetArmyUnitIcon(units.Config()->Icon));
    button.SetLabel(NumberToText(units.Config()->Tier));
    button.SetLabel(FormatLargeValue(units.Amount()), BLWTextFieldID::Amount);
}

void ShowProgress(const Rules::PlayerArmy& army, Platform::Image& progress, BLWText& timer, BLWButton& skipMinute,
                  BLWButton& finishNow) {
    ShowPrice(skipMinute, army, Minute);
    ShowPrice(finishNow, army, All);
    progress.SetFillAmount(Rules::UnitOps::ProgressRatio(army, Core::TimeNow()));
    timer.SetLabel(TimeLeft(army));
}

std::string TimeLeft(const Rules::PlayerArmy& army) {
    const auto left = static_cast<std::int64_t>(Rules::UnitOps::EffortTimeLeft(army, Core::TimeNow()).Value);
    return TimerToString(ClampToInt32(left), false, false, false);
}
bool IsFinished(const Rules::PlayerArmy& army) {
    return Rules::UnitOps::EffortTimeLeft(army, Core::TimeNow()).Value <= 0;
}

void SkipMinute(const Rules::PlayerArmy& army, std::string_view sound) {
    if (!MaySkip(army, Minute)) return;
    PostEvent(sound);
    ServerCmds::SkipTimeUnits(army.Id(), Minute);
}

void Finish(const Rules::PlayerArmy& army, std::string_view sound) {
    if (!MaySkip(army, All)) return;
    PostEvent(sound);
    PostEvent("gameplay_base_hardcurrency_use");
    ServerCmds::SkipTimeUnits(army.Id(), All);
}

}  // namespace Korrin::Client::UnitWork
