#include "Client/core/server/SessionEnd.h"

#include <algorithm>
#include <array>
#include <string>
#include <string_view>

#include "Base/Log.h"
#include "Client/core/GenericPopup.h"
#include "Client/core/server/ServerCmds.h"

namespace Korrin::Client::SessionEnd {

namespace {

struct Notice {
    std::string_view texts;  // "ui.generic_popup.<texts>.message"
    std::string_view buttonLayout = "reload";
    std::string_view titleOf = texts;
    bool isDeaf = false;  // what the server goes on telling would only disturb
    bool isUnforeseen = false;
};
constexpr Notice Kicked{"player_kicked"};
constexpr Notice KickedBefore{"player_kicked", "kickedLogin"};
constexpr Notice Banned{"player_banned", "contactUs"};
constexpr Notice Maintenance{.texts = "under_maintenance", .isDeaf = true};
constexpr Notice Unreachable{.texts = "server_unreachable", .isDeaf = true};
constexpr Notice NeedsUpdate{"update_required", "update"};
constexpr Notice TooNew{.texts = "client_too_new", .titleOf = "under_maintenance"};
constexpr Notice OtherDevice{"different_device_connected"};
constexpr Notice LoadFailure{"config_load_failure"};
constexpr Notice Error{"status"};
constexpr Notice Unforeseen{.texts = "status", .isUnforeseen = true};

struct Row {
    SessionStatus status;
    const Notice* atLogin;
    const Notice* inGame;
};
// Whatever isn't here is unforeseen.
constexpr std::array rows{
    Row{SessionStatus::Success, nullptr, &Unforeseen},
    Row{SessionStatus::KickedByAutomation, &KickedBefore, &Kicked},
    Row{SessionStatus::KickedByAdmin, &KickedBefore, &Kicked},
    Row{SessionStatus::KickedByPlayer, &KickedBefore, &Kicked},
    Row{SessionStatus::Banned, &Banned, &Banned},
    Row{SessionStatus::Maintenance, &Maintenance, &Maintenance},
    Row{SessionStatus::UpdateRequired, &NeedsUpdate, &NeedsUpdate},
    Row{SessionStatus::SimultaneousLogin, &OtherDevice, &OtherDevice},
    Row{SessionStatus::AccountConflict, nullptr, &Unforeseen},
    Row{SessionStatus::ClientTooNew, &TooNew, &Unforeseen},
    Row{SessionStatus::NoCapacity, &Error, &Error},
    Row{SessionStatus::LoginPending, &Error, &Error},
    Row{SessionStatus::OstrelFailure, &Error, nullptr},
    Row{SessionStatus::UnrecognizedResponse, &Error, nullptr},
    Row{SessionStatus::UnknownError, &Error, &Maintenance},
};

void Show(const Notice& notice) {
    if (notice.isDeaf) ServerCmds::StopListening();
    GenericPopup::Open(FormatText("ui.generic_popup.{0}.title", notice.titleOf),
                       FormatText("ui.generic_popup.{0}.message", notice.texts), notice.buttonLayout);
}

void Tell(SessionStatus status, const Notice* Row::*when) {
    const auto row = std::ranges::find(rows, status, &Row::status);
    const Notice* const notice = row == rows.end() ? &Unforeseen : (*row).*when;
    if (!notice) return;
    if (notice->isUnforeseen) Log(LogLevel::Error, "Reload for reason ({reason}) is not properly handed", status);
    Show(*notice);
}

}  // namespace

void TellAtLogin(SessionStatus status) { Tell(status, &Row::atLogin); }
void TellInGame(SessionStatus reason) { Tell(reason, &Row::inGame); }
void TellUnlessTold() {
    if (!GenericPopup::IsDemanding()) UnknownError();
}

void ServerUnderMaintenance() { Show(Maintenance); }
void ServerUnreachable() { Show(Unreachable); }
void ShowUpdateRequiredPopup() { Show(NeedsUpdate); }
void LoadFailed() { Show(LoadFailure); }
void UnknownError() { Show(Error); }

}  // namespace Korrin::Client::SessionEnd
