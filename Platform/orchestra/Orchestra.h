// Plays scores on recorded instruments: FluidSynth makes one stream of samples of them. It knows neither thread nor
// device: who calls Render() hears it.
#pragma once
#include <fluidsynth.h>

#include <array>
#include <cstdint>
#include <map>
#include <memory>
#include <span>
#include <string>
#include <vector>

#include "Platform/sound/SoundBank.h"
#include "Platform/sound/SoundEngine.h"

namespace Korrin::Platform {

class Orchestra {
public:
    static constexpr int Rate = 48000;  // samples a second
    static constexpr int Block = 64;    // samples at once; no note begins within them

    // Raises Failure when there are no such instruments.
    explicit Orchestra(const std::string& instruments);

    void Start(std::uint32_t id, std::shared_ptr<const Sound> sound);
    void Change(std::uint32_t id, SoundAction action, float fade);  // in seconds
    void SetState(const std::string& group, std::string state) { m_states[group] = std::move(state); }
    void SetVolume(bool ofMusic, float volume) { m_volumes[ofMusic].wanted = volume * volume; }  // as ears count
    void SetPaused(bool isPaused) { m_isPaused = isPaused; }

    // The next samples, left and right in turn, for a multiple of a block.
    void Render(std::span<float> samples);

private:
    struct Gain {
        float wanted = 1, now = 0;
        void Approach(float to, float seconds);  // within the next block
    };
    struct Part {
        const SoundPart* score;
        int channel;
        Gain presence;         // 1 where the state wants it
        double at = 0;         // seconds since it began, this time round
        std::size_t next = 0;  // the note that comes next
        float heard = -1;      // the gain that its channel has

        bool IsOver() const { return next == score->notes.size() && at >= score->length; }
    };
    struct Playing {
        std::uint32_t id;
        std::shared_ptr<const Sound> sound;
        std::vector<Part> parts{};
        Gain gain{.now = 1};
        float fade = 0;  // seconds
        bool isStopped = false;
    };

    int TakeChannel(bool ofMusic);
    bool Play(Playing& playing);  // false: it is over
    void PlayNotes(const Playing& playing, Part& part);

    std::unique_ptr<fluid_settings_t, decltype(&delete_fluid_settings)> m_settings;
    std::unique_ptr<fluid_synth_t, decltype(&delete_fluid_synth)> m_synth;
    int m_instruments = 0;
    std::vector<Playing> m_playing;
    std::map<std::string, std::string, std::less<>> m_states;
    std::array<Gain, 2> m_volumes;  // of the effects, and of the music
    int m_lastChannel = 0;
    bool m_isPaused = false;
};

}  // namespace Korrin::Platform
