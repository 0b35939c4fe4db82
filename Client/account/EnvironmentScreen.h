// Where to play, and as which of four players of this installation: for testers.
#pragma once
#include <array>
#include <memory>
#include <optional>
#include <vector>

#include "Client/core/Names.h"
#include "Engine/Transport/contracts/Environments.h"

namespace Korrin::Platform {
class Image;
}

namespace Korrin::Client {

using ServerFramework::Environment::ServerEnvironment;

class EnvironmentScreen : public BLWScreen {
public:
    static void Describe(Description<EnvironmentScreen>& is);

    static void Open(const ServerFramework::Environment::ServerEnvironmentList& list);
    // Who logs in next. The screen begins with the same one the next time.
    static void SetPlayerNumber(std::int32_t playerNumber);
    void SelectPlayer(std::int32_t playerNumber);

    // Remembers the environment, and logs in there.
    static void LogIn(const ServerEnvironment& environment);

    void OnWake() override;
    void OnFrame() override;

private:
    void Init(const ServerFramework::Environment::ServerEnvironmentList& list);
    void ShowActivePlayer();

    Ref<BLWCollection> m_collection;
    std::vector<Ref<Platform::Image>> m_playerButtonImages;  // by player number
    std::shared_ptr<const Template> m_buttonTemplate;
    std::shared_ptr<const Template> m_buttonTemplatePrev;  // of the environment that was used last
    std::int32_t m_activePlayer = 0;
    std::optional<ServerEnvironment> m_lastEnvironment;
};

}  // namespace Korrin::Client
