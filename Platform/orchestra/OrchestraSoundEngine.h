// The sound engine that is heard. A thread of its own finds the instruments and the machine's loudspeaker; where one is
// missing, the game is silent.
#pragma once
#include <memory>
#include <string>
#include <thread>

#include "Platform/sound/SilentSoundEngine.h"

namespace Korrin::Platform {

class OrchestraSoundEngine final : public SilentSoundEngine {
public:
    // As their package installs them.
    explicit OrchestraSoundEngine(const std::string& instruments = "/usr/share/sounds/sf2/TimGM6mb.sf2");
    ~OrchestraSoundEngine() override;

    void SetState(std::string_view group, std::string_view state) override;
    void SetParameter(std::string_view name, float value) override;
    void SetPaused(bool isPaused) override;

private:
    class Speaker;

    void Begin(PlayingId id, std::shared_ptr<const Sound> sound) override;
    void Change(PlayingId id, SoundAction action, float fade) override;

    std::shared_ptr<Speaker> m_speaker;  // with the thread that opens it
    std::thread m_opening;
};

}  // namespace Korrin::Platform
