#include "Client/account/EnvironmentScreen.h"

#include "Base/Errors.h"
#include "Client/Bootstrap.h"
#include "Client/account/EnvButton.h"
#include "Platform/device/Device.h"
#include "Platform/input/Input.h"
#include "Platform/scene/Stage.h"
#include "Platform/scene/canvas/Image.h"
#include "Utils/widgets/BLWClickable.h"
#include "Utils/widgets/BLWCollection.h"

namespace Korrin::Client {

namespace {

constexpr std::string_view PP_PLAYER_NUMBER = "korrin.login.player_number";
constexpr std::string_view PP_LAST_ENVIRONMENT = "korrin.login.last_environment";

Platform::IPreferences& Preferences() { return Platform::Device::Current().Preferences(); }
void Save() {
    Guarded("The chosen environment", [] { Preferences().Save(); });
}

}  // namespace

void EnvironmentScreen::Describe(Description<EnvironmentScreen>& is) {
    is.Inherits<BLWScreen>();
    is.Field("m_collection", &EnvironmentScreen::m_collection);
    is.Field("m_playerButtonImages", &EnvironmentScreen::m_playerButtonImages);
    is.Field("m_buttonTemplate", &EnvironmentScreen::m_buttonTemplate);
    is.Field("m_buttonTemplatePrev", &EnvironmentScreen::m_buttonTemplatePrev);
}

void EnvironmentScreen::Open(const ServerFramework::Environment::ServerEnvironmentList& list) {
    auto* const screen = BLWScreenManager::Show<EnvironmentScreen>(ScreenID::EnvironmentScreen);
    if (screen) screen->Init(list);
}

void EnvironmentScreen::Init(const ServerFramework::Environment::ServerEnvironmentList& list) {
    m_activePlayer = Preferences().GetInt(PP_PLAYER_NUMBER, m_activePlayer);
    Bootstrap::Instance()->SetPlayerNumber(m_activePlayer);
    ShowActivePlayer();

    const std::string last = Preferences().GetText(PP_LAST_ENVIRONMENT);
    m_lastEnvironment.reset();
    const auto buttons = m_collection->Create<EnvButton>(static_cast<int>(list.environments.size()));
    for (std::size_t i = 0; i < buttons.size(); ++i) {
        const ServerEnvironment& environment = list.environments[i];
        const bool isLast = environment.name.value_or("") == last;
        if (isLast) m_lastEnvironment = environment;
        buttons[i]->Init(environment, isLast ? m_buttonTemplatePrev : m_buttonTemplate);
    }
}

void EnvironmentScreen::LogIn(const ServerEnvironment& environment) {
    Preferences().SetText(PP_LAST_ENVIRONMENT, environment.name.value_or(""));
    Save();
    Bootstrap::Instance()->SetServerURI(environment.end_point.value_or(""));
    Bootstrap::Instance()->StartLogin(environment);
}

void EnvironmentScreen::OnFrame() {
    if (m_lastEnvironment && Platform::Stage::Current().Inputs().WentUp(Platform::Key::Return))
        LogIn(ServerEnvironment(*m_lastEnvironment));
}

// ---- who plays ----

void EnvironmentScreen::OnWake() {
    for (std::size_t i = 0; i < m_playerButtonImages.size(); ++i)
        m_playerButtonImages[i]->Owner().Get<Brellow::Utils::BLWClickable>().OnClick.Add(
            [this, i] { SelectPlayer(static_cast<std::int32_t>(i)); });
}

void EnvironmentScreen::SetPlayerNumber(std::int32_t playerNumber) {
    Preferences().SetInt(PP_PLAYER_NUMBER, playerNumber);
    Save();
    Bootstrap::Instance()->SetPlayerNumber(playerNumber);
}
void EnvironmentScreen::SelectPlayer(std::int32_t playerNumber) {
    m_activePlayer = playerNumber;
    SetPlayerNumber(playerNumber);
    ShowActivePlayer();
}
void EnvironmentScreen::ShowActivePlayer() {
    constexpr Color active{0.27f, 0.29f, 0.11f, 1}, other{0.19f, 0.63f, 0.31f, 1};
    for (std::size_t i = 0; i < m_playerButtonImages.size(); ++i)
        m_playerButtonImages[i]->SetTint(static_cast<std::int32_t>(i) == m_activePlayer ? active : other);
}

}  // namespace Korrin::Client
