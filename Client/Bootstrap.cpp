#include "Client/Bootstrap.h"

#include "Base/Errors.h"
#include "Base/Log.h"
#include "Base/Patience.h"
#include "Client/Later.h"
#include "Client/LoadingScreen.h"
#include "Client/MainUI.h"
#include "Client/account/AccountConflict.h"
#include "Client/account/CloudSession.h"
#include "Client/account/LoginSetup.h"
#include "Client/core/AnalyticsHub.h"
#include "Client/core/Core.h"
#include "Client/core/LS.h"
#include "Client/core/server/ServerCmds.h"
#include "Client/core/server/SessionEnd.h"
#include "Client/core/state/WritableState.h"
#include "Client/debug/DebugPanelView.h"
#include "Client/map/Map3D.h"
#include "Client/map/screens/MapScreen.h"
#include "Client/screens/HUD.h"
#include "Client/screens/SceneMaster.h"
#include "Client/screens/SettingsScreen.h"
#include "CloudSdk/Application.h"
#include "CloudSdk/services/TosDialog.h"
#include "CloudSdk/session/Session.h"
#include "Engine/Core/player/Player.h"
#include "Engine/Core/world/GameState.h"
#include "Login/LoginExt.h"
#include "Platform/device/Device.h"
#include "Platform/scene/Program.h"
#include "Platform/scene/SceneList.h"
#include "Platform/scene/Stage.h"
#include "Platform/scene/templates/Resources.h"
#include "Platform/services/Services.h"
#include "Utils/Upward.h"
#include "Utils/scenes/BLWPoolManager.h"
#include "Utils/scenes/BLWSceneLoader.h"
#include "Utils/sound/AudioWrapper.h"

namespace Korrin::Client {

using Brellow::Utils::BLWPoolManager;
using Brellow::Utils::BLWSceneLoader;
using Login::IdentityManager;
using Nimbo::TosDialog;
using Platform::Device;
using Platform::Stage;
using Protobuf::Login::LoginResponse;
using Protobuf::Shared::SessionStatus;
namespace AudioWrapper = Brellow::Utils::AudioWrapper;
namespace Upward = Brellow::Utils::Upward;

namespace {

constexpr std::string_view FirstOpenKey = "korrin.login.first_open", EnvSelectionKey = "korrin.login.envselection";

ServerEnvironment ProductionEnvironment() {
    return {.name = "prod", .end_point = Bootstrap::LoginAddress, .permanent = true};
}

}  // namespace

void Bootstrap::Describe(Description<Bootstrap>& is) {
    is.Needs("m_screensRoot", &Bootstrap::m_screensRoot);
    is.Field("m_backdrop", &Bootstrap::m_backdrop);
}

// ---- start and end ----

// What fails is logged and costs no more than itself.
void Bootstrap::OnWake() {
    if (!TryRegister()) return;
    Platform::Services::Current().crashReporter->ReportUnhandled();
    Stage::Current().Program().SetFrameRate(30);
    Guarded("The language", LS::Init);
    Upward::Current() = {.text = LS::Get,
                         .formattedText = LS::FormatWith,
                         .screenView = AnalyticsHub::ScreenView,
                         .isReady = Core::Ready};
    Guarded("The screens", [&] { BLWScreenManager::Init(*m_screensRoot, "Screens"); });
    Guarded("The loading screen", LoadingScreen::Open);
    m_hasCloud = Guarded("The cloud library", CloudSession::SetupOstrel);
    StartNetwork();
    StartLogin(ProductionEnvironment());
    m_paused = Stage::Current().Program().Paused.Subscribe([this](bool pause) { OnPause(pause); });
    m_lowMemory = Stage::Current().Program().LowMemory.Subscribe([this] { OnLowMemory(); });
    m_armyClicked = HUD::OnArmyClicked.Subscribe(MapScreen::GoToArmy);
    Guarded("The sound", [&] { StartSound(); });
    Guarded("The debug panel", [&] { DebugPanelView::Create(Owner()); });
}

void Bootstrap::StartNetwork() {
    m_networkManager = std::make_unique<NetworkManager>();
    m_networkManager->OnConnectionEstablished.Add(Bind<&Bootstrap::RequestCheckGDPR>(this));
    m_networkManager->OnConnectionTimeout.Add(Bind<&Bootstrap::ReloadGame>(this));
    m_download = ServerCmds::OnDownload.Subscribe([] { LoadingScreen::Reach(LoadingScreen::Step::Download); });
    m_ready = Core::OnReady.Subscribe([this] { LoadComplete(); });
    m_reloadWanted = Core::OnReloadWanted.Subscribe([this] { ReloadGame(); });
}

// Below this object, since it is heard in every scene.
void Bootstrap::StartSound() {
    Object::Create(Platform::Resources::LoadTemplate("Audio/SoundEngineAudioManager"), &Owner());
    const auto sound = AudioWrapper::Instance();
    if (!sound) return;
    sound->LoadBank("Default_SoundBank");
    sound->SetState("music_state_group", "menu");
    sound->PostEvent("mus_world");
    SettingsScreen::InitVolumeSettings();
}

void Bootstrap::OnDestroy() {
    if (m_networkManager) {
        LeaveGame();
        CloudSession::CloseOstrelSession();
        m_networkManager.reset();
        Upward::Current() = {};
    }
    SingletonBehaviour::OnDestroy();
}

// ---- the frame ----

void Bootstrap::OnFrame() {
    if (!m_networkManager) return;
    Guarded("The loading screen", [&] { ShowRequestedLoadingScreen(); });
    Guarded("The network", [&] { m_networkManager->Update(); });
    if (m_hasCloud) Guarded("The cloud library", Nimbo::Application::Update);
    if (!Guarded("The terms of service", [&] { CheckGDPR(); })) SessionEnd::TellUnlessTold();
    Guarded("The screen", [&] { FillEmptyScreen(); });
    Guarded("The game's state", [] { Core::Writable::GameState().SetClean(); });
}

void Bootstrap::ShowRequestedLoadingScreen() {
    if (!std::exchange(m_showLoadingScreen, false)) return;
    BLWScreenManager::HideAllScreens();
    LoadingScreen::Open();
}

void Bootstrap::OnPause(bool pause) {
    m_networkManager->SetPaused(pause);
    if (!m_hasCloud) return;
    Guarded("The cloud library", [&] {
        if (Core::OstrelSession()) pause ? Nimbo::Application::Suspend() : Nimbo::Application::Activate();
        Nimbo::Application::Update();
    });
}

void Bootstrap::OnLowMemory() {
    GarbageCollect();
    const Platform::DeviceFacts& device = Device::Current().Application().Device();
    AnalyticsHub::LogException(FormatText("{0} {1} :: applicationDidReceiveMemoryWarning [{2}]", device.model,
                                          device.name, ++m_memoryWarningsCount));
}

void Bootstrap::GarbageCollect() {
    if (Core::Ready() && Map3D::Instance()) Map3D::Instance()->GarbageCollectMapTiles();
    if (BLWPoolManager::Instance()) BLWPoolManager::Instance()->GarbageCollect();
    BLWScreenManager::GarbageCollect();
    Platform::Resources::UnloadUnused();
}

// ---- logging in ----

void Bootstrap::ReloadGame() {
    m_showLoadingScreen = true;
    StartLogin(ProductionEnvironment());
}

void Bootstrap::StartLogin(const std::optional<ServerEnvironment>& environment) {
    m_currentEnvironment = environment.value_or(ServerEnvironment());
    LoginToServer();
}

void Bootstrap::StartLoginWithConflict(std::uint64_t preferedPlayerId) { LoginToServer(preferedPlayerId); }

void Bootstrap::EnableEnvSelection(bool enable) {
    auto& preferences = Device::Current().Preferences();
    if (enable)
        preferences.SetInt(EnvSelectionKey, 1);
    else
        preferences.DeleteKey(EnvSelectionKey);
    preferences.Save();
}

Task<HttpReply> Bootstrap::EnvironmentRequest() {
    return Device::Current().Http()->Send(
        {.url = BuildSettings::EnvironmentList, .headers = {{"Accept", "application/x-protobuf"}}}, {});
}

void Bootstrap::LoginToServer(std::optional<std::uint64_t> preferedPlayerId) {
    LeaveGame();
    const std::string uri = m_currentEnvironment.end_point.value_or("");
    if (uri != m_serverUri) m_serverUri.clear();
    if (BLWScreenManager::GetOpenScreen(ScreenID::EnvironmentScreen))
        BLWScreenManager::Hide(ScreenID::EnvironmentScreen);
    LoadingScreen::Reach(LoadingScreen::Step::Login);
    LoadingScreen::Open();
    try {
        m_identityManager = MakeIdentityManager(uri, m_currentEnvironment.name.value_or(""), m_playerNumber);
        Detach(PerformLoginAsync(m_identityManager, preferedPlayerId, CurrentLogin()), "logging in");
    } catch (...) {
        OnLoginFailed(std::current_exception());
    }
}

// All that belonged to the login before.
void Bootstrap::LeaveGame() {
    m_login.request_stop();
    m_login = std::stop_source();
    if (m_identityManager) m_identityManager->Dispose();
    m_playerId.reset();
    m_requestGDPR = false;
    m_toldAtLogin = SessionStatus::Success;
    if (const auto terms = std::exchange(m_terms, nullptr)) terms->Dispose();

    // Calls off the main scene: its labels would find no texts now, and never ask again.
    BLWSceneLoader::RequestLoadScene({}, {});
    ServerCmds::StopListening();
    ServerCmds::ForgetPending();
    m_networkManager->Disconnect();
    Core::StartReload();
    if (SceneMaster::Created()) SceneMaster::Instance()->UnloadAllScenes();
    if (m_backdrop) m_backdrop->SetActive(true);
}

namespace {

// Ends as cancelled after a minute without an answer.
Task<LoginResponse> AskLoginService(std::shared_ptr<IdentityManager> manager, std::optional<std::uint64_t> preferred,
                                    std::stop_token login) {
    const bool isKnown = manager->HasLinkedIdentifiers();
    const auto initialising = manager->InitializeAsync(login);
    // The account chosen in a conflict is found by the identity that led there.
    if (!isKnown || preferred) {
        const auto initialised = UntilStopped(initialising, login);
        co_await initialised;
    }
    const Patience patience(login, std::chrono::minutes(1));
    const auto names = manager->PublicUserNames();
    const auto name = names.empty() ? std::nullopt : SanitizeUserName(names.front());
    const auto asking =
        preferred ? manager->Login(false, preferred, Login::ConflictResolutionBehavior::EraseAll, {}, patience.Token())
                  : manager->Login(name, patience.Token());
    co_return co_await asking;
}

}  // namespace

Task<> Bootstrap::PerformLoginAsync(std::shared_ptr<IdentityManager> manager,
                                    std::optional<std::uint64_t> preferedPlayerId, std::stop_token login) {
    const Ref<Bootstrap> self(this);
    try {
        const auto asking = AskLoginService(std::move(manager), preferedPlayerId, login);
        const LoginResponse response = co_await asking;
        ThrowIfStopped(login);
        OnLoginResponse(response);
    } catch (...) {
        if (!self) co_return;  // the game has ended meanwhile
        if (login.stop_requested())
            Log(LogLevel::Error, "another login attempt canceled this one");
        else
            OnLoginFailed(std::current_exception());
    }
}

namespace {

// Nor will there be one: nobody was reached, or the time is up.
bool HasNoReply(const std::exception_ptr& error) {
    try {
        std::rethrow_exception(error);
    } catch (const IoError&) {
        return true;
    } catch (const Cancelled&) {
        return true;
    } catch (...) {
        return false;
    }
}

}  // namespace

void Bootstrap::OnLoginResponse(const LoginResponse& response) {
    const SessionStatus status = response.status.value_or(SessionStatus::Success);
    const bool isKicked = status >= SessionStatus::KickedByAutomation && status <= SessionStatus::KickedByPlayer;
    m_playerId = response.user_id.value_or(0);
    if (response.user_id) Core::SetPlayer(std::make_shared<Rules::Player>(*m_playerId));  // who may ask for help
    const bool hasSession = response.user_id && response.ostrel && Guarded("The cloud session", [&] {
                                CloudSession::SetupOstrelSession(*response.ostrel, m_serverUri);
                            });

    ShowRequestedLoadingScreen();  // or it would cover what the player has to read
    if (status == SessionStatus::AccountConflict) return AccountConflict::Ask(response.conflicting_accounts);
    SessionEnd::TellAtLogin(status);
    if (isKicked) m_toldAtLogin = status;
    if (status != SessionStatus::Success && !(isKicked && response.connection_params)) return;
    // Without one nobody could ask for the terms, and the player would wait for ever.
    if (!hasSession) throw Failure("The login's reply has no access to the cloud");
    m_networkManager->ConnectToMapServer(Login::Client::LoginExt::GetConnectParams(response));
    LoadingScreen::Reach(LoadingScreen::Step::Connection);
}

void Bootstrap::OnLoginFailed(const std::exception_ptr& error) {
    Log(LogLevel::Error, "Login failed.");
    AnalyticsHub::LogException(DescribeError(error));
    ShowRequestedLoadingScreen();
    HasNoReply(error) ? SessionEnd::ServerUnreachable() : SessionEnd::ServerUnderMaintenance();
}

// The player has closed a message, and the game isn't there yet.
void Bootstrap::FillEmptyScreen() {
    if (!Core::Ready() && !BLWScreenManager::TopmostScreen()) LoadingScreen::Open();
}

// ---- the terms of service ----

void Bootstrap::CheckGDPR() {
    if (!m_requestGDPR || !Core::OstrelSession()) return;
    m_requestGDPR = false;
    if (m_terms) m_terms->Dispose();
    m_terms = TosDialog::New(*Core::OstrelSession());
    const auto answered = [this](TosDialog::TosState state) {
        if (state == TosDialog::TosState::TosStateAccepted) return ContinueAfterConnection();
        RequestCheckGDPR();
    };
    const auto known = [this, answered](TosDialog::TosState state) {
        if (state == TosDialog::TosState::TosStateAccepted) return ContinueAfterConnection();
        m_terms->Show(Later(CurrentLogin(), answered));
    };
    const auto failed = [](TosDialog::ErrorCode code, const std::string& message) {
        Log(LogLevel::Error, "TosDialog: {0} {1}", code, message);
        SessionEnd::TellUnlessTold();
    };
    m_terms->Initialize(Later(CurrentLogin(), known), Later(CurrentLogin(), failed));
}

void Bootstrap::ContinueAfterConnection() {
    LoadingScreen::Reach(LoadingScreen::Step::Load);
    ServerCmds::Listen();
    Core::SetPlayer(std::make_shared<Rules::Player>(m_playerId.value()));
    ServerCmds::Load(*m_playerId, CurrentLogin());
}

// ---- the game is there ----

void Bootstrap::LoadComplete() {
    if (!BLWScreenManager::GetOpenScreen(ScreenID::GenericPopup)) m_toldAtLogin = SessionStatus::Success;
    LoadingScreen::Reach(LoadingScreen::Step::Game);
    if (Stage::Current().Scenes().Find("Main")) return ShowGame();
    m_networkManager->SetPauseDispatching(true);  // what it would show would go with the first scene
    BLWSceneLoader::RequestLoadScene("Main", [this] { OnMainSceneLoaded(); });
}

void Bootstrap::OnMainSceneLoaded() {
    if (auto& preferences = Device::Current().Preferences(); !preferences.HasKey(FirstOpenKey)) {
        AnalyticsHub::FirstOpen();
        preferences.SetInt(FirstOpenKey, 1);
        Guarded("The first start", [&] { preferences.Save(); });
    }
    if (MainUI::Instance()) MainUI::Instance()->Init();
    ShowGame();
}

void Bootstrap::ShowGame() {
    m_networkManager->SetPauseDispatching(false);
    if (m_backdrop) m_backdrop->SetActive(false);
    BLWScreenManager::Show(ScreenID::BaseScreen);
    if (SceneMaster::Instance()) SceneMaster::Instance()->ShowBaseScene();
    // Nobody can have read it: the game came too quickly.
    SessionEnd::TellAtLogin(std::exchange(m_toldAtLogin, SessionStatus::Success));
}

}  // namespace Korrin::Client
