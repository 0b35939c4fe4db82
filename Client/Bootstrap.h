// Starts the game, drives it frame by frame, and logs in: once at the start, and again whenever the game is lost.
//
// It sits in the scene "Boot" and lasts as long as the stage. A program sets LoginAddress before it loads that scene;
// all else follows by itself. There is one; who needs it asks for Bootstrap::Instance().
//
// All that belongs to a login ends with it. Whoever waits for something keeps the token of CurrentLogin(), and asks it
// before going on: see Later.h and ThrowIfStopped().
#pragma once
#include <cstdint>
#include <memory>
#include <optional>
#include <stop_token>
#include <string>

#include "Base/Event.h"
#include "Base/IHttpClient.h"
#include "Base/Task.h"
#include "Client/core/BuildSettings.h"
#include "Client/core/Names.h"
#include "Client/core/server/NetworkManager.h"
#include "Engine/Transport/contracts/Environments.h"
#include "Engine/Transport/contracts/LoginMessages.h"
#include "Utils/scenes/SingletonBehaviour.h"

namespace Korrin::Login {
class IdentityManager;
}
namespace Nimbo {
class TosDialog;
}

namespace Korrin::Client {

using ServerFramework::Environment::ServerEnvironment;

class Bootstrap : public Brellow::Utils::SingletonPersistentBehaviour<Bootstrap> {
public:
    static constexpr int Order = -100;  // what the server says is there before anybody shows it
    static void Describe(Description<Bootstrap>& is);

    // Where the game starts, and where each reload goes.
    static inline std::string LoginAddress = BuildSettings::LoginService;

    // ---- logging in: each of these leaves the game that was there ----
    void ReloadGame();
    void StartLogin(const std::optional<ServerEnvironment>& environment);
    // At the same server, with this one of the accounts that the player's identities belong to. The others are erased.
    void StartLoginWithConflict(std::uint64_t preferedPlayerId);

    // Which of the players 0 to 3 of this installation logs in next.
    void SetPlayerNumber(std::int32_t playerNumber) { m_playerNumber = playerNumber; }
    std::int32_t PlayerNumber() const { return m_playerNumber; }
    // Access to the cloud is renewed at the server that the player has chosen. Set it before StartLogin() there.
    void SetServerURI(std::string uri) { m_serverUri = std::move(uri); }

    // ---- this login ----
    std::stop_token CurrentLogin() const { return m_login.get_token(); }
    const std::shared_ptr<Login::IdentityManager>& IdentityMgr() const { return m_identityManager; }  // none at first
    std::optional<std::int64_t> PlayerId() const { return m_playerId; }  // none until the service has answered
    void RequestCheckGDPR() { m_requestGDPR = true; }                    // asks for the terms in the next frame
    void ContinueAfterConnection();                                      // the player agrees: loads the game

    // ---- for developers ----
    static void EnableEnvSelection(bool enable);  // a mark in the preferences. Nothing in this client reads it
    static Task<HttpReply> EnvironmentRequest();  // a ServerEnvironmentList: those that there are

    void GarbageCollect();  // forgets what isn't seen

    void OnWake() override;
    void OnFrame() override;
    void OnDestroy() override;

private:
    void StartNetwork();
    void StartSound();
    void OnPause(bool pause);
    void OnLowMemory();

    void LoginToServer(std::optional<std::uint64_t> preferedPlayerId = {});
    void LeaveGame();
    Task<> PerformLoginAsync(std::shared_ptr<Login::IdentityManager> manager,
                             std::optional<std::uint64_t> preferedPlayerId, std::stop_token login);
    void OnLoginResponse(const Protobuf::Login::LoginResponse& response);
    void OnLoginFailed(const std::exception_ptr& error);

    void ShowRequestedLoadingScreen();
    void FillEmptyScreen();
    void CheckGDPR();
    void LoadComplete();
    void OnMainSceneLoaded();
    void ShowGame();

    Ref<UiRect> m_screensRoot;
    Ref<Object> m_backdrop;  // as long as there is no game to see

    std::unique_ptr<NetworkManager> m_networkManager;  // none: this is a second start-up object, which does nothing
    Subscription m_ready, m_download, m_reloadWanted, m_paused, m_lowMemory, m_armyClicked;
    bool m_hasCloud = false;  // without its library nobody can log in, and the player reads that
    bool m_showLoadingScreen = false;
    std::int32_t m_memoryWarningsCount = 0;

    std::string m_serverUri;
    std::int32_t m_playerNumber = 0;
    ServerEnvironment m_currentEnvironment;

    std::stop_source m_login;
    std::shared_ptr<Login::IdentityManager> m_identityManager;
    std::optional<std::int64_t> m_playerId;
    Protobuf::Shared::SessionStatus m_toldAtLogin = Protobuf::Shared::SessionStatus::Success;  // and not read yet
    bool m_requestGDPR = false;
    std::shared_ptr<Nimbo::TosDialog> m_terms;
};

}  // namespace Korrin::Client
