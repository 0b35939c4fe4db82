// Every screen by name and layer: the name is that of its template, and a screen with a larger number lies over one
// with a smaller number.
#pragma once
#include "Base/Enum.h"

namespace Brellow::Utils {

KORRIN_ENUM(ScreenID,
            // The two views
            BaseScreen = 0, MapScreen = 1,
            // Screens
            Settings = 100, CreditScreen = 101, ArmyCompositionScreen = 102, LinkedAccounts = 103,
            BuildingUpgrade = 104, LegalScreen = 105, POIDefencesPopup = 200, ScoutReportScreen = 201,
            CombatReportScreen = 202, UnitProduction = 203, HospitalScreen = 204, ResourcesBreakdownScreen = 205,
            BuildingInfoScreen = 206, DefenceScreen = 207, ArmyInfoScreen = 208, RecallArmy = 209,
            HeroSelectionPopup = 301, ItemsPointOfUse = 302, ChatPopup = 400, DiscordPopup = 401, SurveyPopup = 402,
            // Over everything that is played
            GenericPopup = 7000, DismissUnitsConfirmation = 7001, AccountConflict = 7007, Loading = 8000,
            PrivacyPopup = 9100, EnvironmentScreen = 9200, ErrorScreen = 9300, TestBase = 9999,
            Invalid = 99999)  // no screen

}  // namespace Brellow::Utils
