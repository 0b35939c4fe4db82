#include "Client/debug/DebugOptions.h"

#include "Base/Errors.h"
#include "Base/Log.h"
#include "Client/Bootstrap.h"
#include "Client/Later.h"
#include "Client/core/Core.h"
#include "Client/core/GenericPopup.h"
#include "Client/core/server/Hacks.h"
#include "Client/core/server/ServerCmds.h"
#include "Client/core/server/SessionEnd.h"
#include "Client/screens/ErrorScreen.h"
#include "Client/screens/HUD.h"
#include "CloudSdk/services/Consents.h"
#include "CloudSdk/session/Session.h"
#include "Engine/Core/player/Player.h"
#include "Engine/Core/player/PlayerName.h"
#include "Engine/Transport/contracts/HackMessages.h"
#include "Login/InstallationIdentityProvider.h"
#include "Login/PrefsIdentityPersistence.h"
#include "Platform/services/Services.h"

namespace Korrin::Client::DebugOptions {

using Nimbo::Consents;
using Transport::OutpostOccupier;

namespace {

Rules::PlayerName s_playerName{.Name = "Name"};

// ---- utilities ----

void LogError(Consents::ErrorCode errorCode, const std::string& message) {
    Log(LogLevel::Error, "OnError {code} {message}", errorCode, message);
}
// The terms are asked for again at the next login, which the popup offers.
void ResetTosApproval() {
    Log(LogLevel::Information, "Reset ToS approval");
    if (!Core::OstrelSession()) return;
    const std::stop_token login = Bootstrap::Instance()->CurrentLogin();
    const auto service = Consents::New(*Core::OstrelSession());
    const auto refuse = [service, login](const std::vector<Consents::Consent>& consents) {
        for (const Consents::Consent& consent : consents)
            service->UpdateAnswer(consent.Id(), consent.Version(), Consents::Answer::No,
                                  Later(login, SessionEnd::ServerUnderMaintenance), Later(login, LogError));
    };
    service->GetConsents("", Later(login, refuse), [](Consents::ErrorCode, const std::string&) {});
}
void ClearInstIDs() {
    Login::InstallationIdentityProvider::ResetInstallationID();
    Bootstrap::Instance()->ReloadGame();
}
void EnvSelOn() { Bootstrap::EnableEnvSelection(true); }
void EnvSelOff() { Bootstrap::EnableEnvSelection(false); }
void NullPtrError() { throw Failure("A null pointer was used, as a test"); }
void CrashReporterTestCrash() { Platform::Services::Current().crashReporter->TestCrash(); }
void CauseServerError() { ServerCmds::SendArmy(Core::Player().BaseHexPos(), Rules::UnitList(), {}); }

// ---- the server ----

void AdvanceTime() {
    Hacks::HackAdvanceTime(30);
    HUD::ShowNotification("This game leaves the server's clock alone.");
}
void StartBaseUpgrader() {
    Hacks::StartBaseUpgrader();
    HUD::ShowNotification("The base upgrader is not part of this game.");
}
void SetNewName() { Hacks::HackSetName(s_playerName); }
template <auto Do, OutpostOccupier Whose>
void Outposts() {
    Do(Whose);
}

// ---- screens ----

void PlayerBanned() { SessionEnd::TellInGame(SessionEnd::SessionStatus::Banned); }
void DownloadContent() {
    GenericPopup::Open("ui.generic_popup.download_content.title", "ui.generic_popup.download_content.message",
                       "reload");
}
void ShowErrorScreen() {
    ErrorScreen::Open("The game can't go on, as a test.");
    SessionEnd::UnknownError();
}

struct Row {
    std::string_view category, name;
    void (*action)();
    bool hides = true;
};
constexpr bool Stays = false;

constexpr std::string_view Utilities = "Utilities", Hack = "Hacks", Inventory = "Hacks - Inventory",
                           Timers = "Hacks - Timers", Skills = "Hacks - Skills", Armies = "Hacks - Armies",
                           OfOutposts = "Hacks - Outposts", Name = "Hacks - Name", Server = "Hacks - Server",
                           Screens = "Screens";

// clang-format off
constexpr Row rows[]{
    {Utilities, "ResetTosApproval", ResetTosApproval, Stays},
    {Utilities, "ClearInstIDs", ClearInstIDs},
    {Utilities, "ClearSignIns", Login::PrefsIdentityPersistence::ClearPrefIdentities, Stays},
    {Utilities, "EnvSelOn", EnvSelOn, Stays},
    {Utilities, "EnvSelOff", EnvSelOff, Stays},
    {Utilities, "ShowFPS", Core::ShowFPS, Stays},
    {Utilities, "OutputCapabilities", Hacks::OutputCapabilities, Stays},
    {Utilities, "NullPtrError", NullPtrError, Stays},
    {Utilities, "CrashReporterTestCrash", CrashReporterTestCrash, Stays},
    {Utilities, "CauseServerError", CauseServerError, Stays},

    {Hack, "KickMe", ServerCmds::HackKickMe},
    {Hack, "GetAllStructures", Hacks::GetAllStructures},
    {Hack, "ClearStructures", Hacks::ClearStructures},
    {Hack, "StartBaseUpgrader", StartBaseUpgrader},
    {Hack, "ClearBoosts", Hacks::ClearBoosts},
    {Hack, "FullProduction", Hacks::FullProduction},

    {Inventory, "ClearHC", Hacks::ClearHC},
    {Inventory, "ClearRSS", Hacks::ClearRSS},
    {Inventory, "ClearInventory", Hacks::ClearInventory},
    {Inventory, "GetHC", Hacks::GetHC},
    {Inventory, "GetItems", Hacks::GetItems},
    {Inventory, "GetArmySpeedups", Hacks::GetArmySpeedups},
    {Inventory, "GetRSS", Hacks::GetResources},

    {Timers, "AdvanceTime", AdvanceTime},
    {Timers, "CompleteUpgrades", Hacks::CompleteUpgrades},
    {Timers, "SkipTimers", Hacks::SkipTimers},

    {Skills, "GetSuperMiningSpeed", Hacks::GetSuperMiningSpeed},
    {Skills, "GetSuperArmyLoad", Hacks::GetSuperArmyLoad},
    {Skills, "GetSuperArmySpeed", Hacks::GetSuperArmySpeed},
    {Skills, "GetSuperArmySize", Hacks::GetSuperArmySize},
    {Skills, "GetSuperMaxUnits", Hacks::GetSuperMaxUnits},
    {Skills, "GetSuperHospitalSize", Hacks::GetSuperHospitalSize},
    {Skills, "GetSuperProductionSpeed", Hacks::GetSuperProductionSpeed},
    {Skills, "ClearSkills", Hacks::ClearSkills},
    {Skills, "GetAllSkills", Hacks::GetAllSkills},
    {Skills, "GetAllHeroSkills", Hacks::GetAllHeroSkills},

    {Armies, "ClearBaseArmy", Hacks::ClearBaseArmy},
    {Armies, "ArmiesToTarget", Hacks::ArmiesToTarget},
    {Armies, "HospitalizeBaseArmy", Hacks::HospitalizeBaseArmy},
    {Armies, "GetUnits", Hacks::GetUnits},
    {Armies, "GetAllArmyUnits", Hacks::GetAllArmyUnitSkills},
    {Armies, "AttackMe", Hacks::AttackMe},
    {Armies, "AttackMeX50", Hacks::AttackMe50},
    {Armies, "ReinforceMe", Hacks::ReinforceMe},
    {Armies, "ReinforceMeX50", Hacks::ReinforceMe50},
    {Armies, "AttackMyMine", Hacks::AttackMyMine},
    {Armies, "AttackMyOutpost", Hacks::AttackMyOutpost},
    {Armies, "ReinforceMyOutpost", Hacks::ReinforceMyOutpost},
    {Armies, "ScoutMe", Hacks::ScoutMe},
    {Armies, "ScoutMeX50", Hacks::ScoutMe50},

    {OfOutposts, "ResetAllOutpostContests", Outposts<Hacks::ResetOutpostContests, OutpostOccupier::Anyone>},
    {OfOutposts, "ResetOurOutpostContests", Outposts<Hacks::ResetOutpostContests, OutpostOccupier::MyGuild>},
    {OfOutposts, "ResetMyOutpostContests", Outposts<Hacks::ResetOutpostContests, OutpostOccupier::Self>},
    {OfOutposts, "ElapseAllOutpostContests", Outposts<Hacks::ElapseOutpostContests, OutpostOccupier::Anyone>},
    {OfOutposts, "ElapseOurOutpostContests", Outposts<Hacks::ElapseOutpostContests, OutpostOccupier::MyGuild>},
    {OfOutposts, "ElapseMyOutpostContests", Outposts<Hacks::ElapseOutpostContests, OutpostOccupier::Self>},
    {OfOutposts, "OpenAllOutposts", Outposts<Hacks::OpenOutposts, OutpostOccupier::Anyone>},
    {OfOutposts, "OpenOurOutposts", Outposts<Hacks::OpenOutposts, OutpostOccupier::MyGuild>},
    {OfOutposts, "OpenMyOutposts", Outposts<Hacks::OpenOutposts, OutpostOccupier::Self>},
    {OfOutposts, "CloseAllOutposts", Outposts<Hacks::CloseOutposts, OutpostOccupier::Anyone>},
    {OfOutposts, "CloseOurOutposts", Outposts<Hacks::CloseOutposts, OutpostOccupier::MyGuild>},
    {OfOutposts, "CloseMyOutposts", Outposts<Hacks::CloseOutposts, OutpostOccupier::Self>},

    {Name, "SetNewName", SetNewName},
    {Server, "KillServer", Hacks::KillServer, Stays},

    {Screens, "ServerUnreachable", SessionEnd::ServerUnreachable},
    {Screens, "ServerMaintenance", SessionEnd::ServerUnderMaintenance},
    {Screens, "UpdateRequired", SessionEnd::ShowUpdateRequiredPopup},
    {Screens, "PlayerBanned", PlayerBanned},
    {Screens, "DownloadContent", DownloadContent},
    {Screens, "ErrorScreen", ShowErrorScreen},
};
// clang-format on

}  // namespace

void Fill(Platform::DebugPanel& panel) {
    panel.entries.clear();
    for (const Row& row : rows)
        panel.entries.push_back({std::string(row.category), std::string(row.name), row.hides, row.action});
    panel.fields = {{std::string(Name), "PlayerName", [] { return ToText(s_playerName); },
                     [](const std::string& text) {
                         if (const auto name = Rules::PlayerName::TryParse(text)) s_playerName = *name;
                     }}};
}

}  // namespace Korrin::Client::DebugOptions
