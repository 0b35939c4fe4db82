#include "Platform/orchestra/Orchestra.h"

#include <algorithm>
#include <cmath>
#include <filesystem>

#include "Base/Errors.h"

extern "C" void omp_set_num_threads(int count);  // of OpenMP, with which FluidSynth reads its instruments

namespace Korrin::Platform {

namespace {

constexpr float BlockTime = static_cast<float>(Orchestra::Block) / Orchestra::Rate;
constexpr float StateFade = 2.5f;  // seconds in which instruments come and go with a state
constexpr int Channels = 64;       // effects have the even ones, music the odd ones

// What many sounds add up to is pressed together above a height, not cut off.
float Limit(float sample) {
    constexpr float free = 0.7f, rest = 1 - free;
    const float height = std::abs(sample);
    return height <= free ? sample : std::copysign(free + rest * std::tanh((height - free) / rest), sample);
}

}  // namespace

void Orchestra::Gain::Approach(float to, float seconds) {
    const float step = BlockTime / std::max(seconds, BlockTime);
    now = now < to ? std::min(to, now + step) : std::max(to, now - step);
}

Orchestra::Orchestra(const std::string& instruments)
    : m_settings(new_fluid_settings(), delete_fluid_settings), m_synth(nullptr, delete_fluid_synth) {
    if (!std::filesystem::exists(instruments)) throw Failure("The instruments are not here: " + instruments);
    const auto set = [&](const char* name, int value) { fluid_settings_setint(m_settings.get(), name, value); };
    fluid_settings_setnum(m_settings.get(), "synth.sample-rate", Rate);
    fluid_settings_setnum(m_settings.get(), "synth.gain", 7);  // the soundfont's instruments are quiet
    fluid_settings_setnum(m_settings.get(), "synth.reverb.room-size", 0.7);
    fluid_settings_setnum(m_settings.get(), "synth.reverb.damp", 0.4);
    set("synth.midi-channels", Channels);
    set("synth.audio-channels", 2);  // one pair for the effects, one for the music
    set("synth.audio-groups", 2);
    set("synth.effects-groups", 2);
    set("synth.polyphony", 96);
    set("synth.chorus.active", false);
    set("synth.threadsafe-api", false);
    set("synth.lock-memory", false);
    m_synth.reset(new_fluid_synth(m_settings.get()));
    omp_set_num_threads(1);  // more would keep all cores busy while they wait for each other
    m_instruments = fluid_synth_sfload(m_synth.get(), instruments.c_str(), true);
    if (m_instruments == FLUID_FAILED) throw Failure("These are no instruments: " + instruments);
}

int Orchestra::TakeChannel(bool ofMusic) {
    const auto isFree = [&](int channel) {
        return std::ranges::none_of(m_playing, [&](const Playing& playing) {
            return std::ranges::find(playing.parts, channel, &Part::channel) != playing.parts.end();
        });
    };
    // In turn, so that what rings on has its own for a while.
    for (int tried = 0; tried < Channels; ++tried) {
        m_lastChannel = (m_lastChannel + 1) % Channels;
        if (m_lastChannel % 2 == ofMusic && isFree(m_lastChannel)) break;
    }
    return m_lastChannel;
}

void Orchestra::Start(std::uint32_t id, std::shared_ptr<const Sound> sound) {
    Playing playing{.id = id, .sound = sound};
    for (const SoundPart& score : sound->parts) {
        const int channel = TakeChannel(sound->isMusic);
        const bool isDrum = score.instrument == SoundPart::Drums;
        fluid_synth_program_select(m_synth.get(), channel, m_instruments, isDrum ? SoundPart::Drums : 0,
                                   isDrum ? 0 : score.instrument);
        fluid_synth_cc(m_synth.get(), channel, 10, std::lround(63.5f + 63.5f * score.pan));
        playing.parts.push_back(
            {.score = &score, .channel = channel, .presence = {.now = score.in.empty() ? 1.0f : 0}});
    }
    m_playing.push_back(std::move(playing));
}

void Orchestra::Change(std::uint32_t id, SoundAction action, float fade) {
    for (Playing& playing : m_playing)
        if (playing.id == id) {
            playing.gain.wanted = action == SoundAction::Resume ? 1 : 0;
            playing.fade = fade;
            playing.isStopped = playing.isStopped || (action != SoundAction::Resume && action != SoundAction::Pause);
        }
}

void Orchestra::Render(std::span<float> samples) {
    for (std::size_t at = 0; at < samples.size(); at += 2 * Block) {
        const std::span<float> block = samples.subspan(at, 2 * Block);
        std::ranges::fill(block, 0.0f);
        if (m_isPaused && m_volumes[0].now == 0 && m_volumes[1].now == 0) continue;

        std::erase_if(m_playing, [&](Playing& playing) { return !Play(playing); });

        std::array<std::array<float, Block>, 4> heard{};  // left and right of the effects, and of the music
        std::array<float*, 4> dry{heard[0].data(), heard[1].data(), heard[2].data(), heard[3].data()};
        std::array<float*, 8> echoes{dry[0], dry[1], dry[0], dry[1], dry[2], dry[3], dry[2], dry[3]};
        fluid_synth_process(m_synth.get(), Block, echoes.size(), echoes.data(), dry.size(), dry.data());
        for (std::size_t group = 0; group < 2; ++group) {
            const float before = m_volumes[group].now;
            m_volumes[group].Approach(m_isPaused ? 0 : m_volumes[group].wanted, 0.05f);
            const float step = (m_volumes[group].now - before) / Block;
            for (std::size_t i = 0; i < block.size(); ++i)
                block[i] += (before + step * static_cast<float>(i / 2)) * heard[2 * group + i % 2][i / 2];
        }
        std::ranges::transform(block, block.begin(), Limit);
    }
}

bool Orchestra::Play(Playing& playing) {
    if (playing.isStopped && playing.gain.now == 0) {
        for (const Part& part : playing.parts) fluid_synth_all_sounds_off(m_synth.get(), part.channel);
        return false;
    }
    playing.gain.Approach(playing.gain.wanted, playing.fade);
    const auto state = m_states.find(playing.sound->states);
    bool goesOn = playing.sound->loops;
    for (Part& part : playing.parts) {
        const auto& in = part.score->in;
        const bool isWanted =
            in.empty() || (state != m_states.end() && std::ranges::find(in, state->second) != in.end());
        part.presence.Approach(isWanted, StateFade);
        const float gain = playing.gain.now * part.presence.now * std::pow(10.0f, part.score->loudness / 20);
        if (std::exchange(part.heard, gain) != gain)  // in hundredths of a bel
            fluid_synth_set_gen(m_synth.get(), part.channel, GEN_ATTENUATION, -200 * std::log10(std::max(gain, 1e-7f)));
        if (playing.gain.now > 0) PlayNotes(playing, part);
        goesOn = goesOn || !part.IsOver();
    }
    return goesOn;  // what rings on needs nobody
}

void Orchestra::PlayNotes(const Playing& playing, Part& part) {
    const SoundPart& score = *part.score;
    for (; part.next < score.notes.size() && score.notes[part.next].at <= part.at; ++part.next) {
        const Note& note = score.notes[part.next];
        if (!note.isStruck)
            fluid_synth_noteoff(m_synth.get(), part.channel, note.key);
        else if (part.presence.now > 0)
            fluid_synth_noteon(m_synth.get(), part.channel, note.key, 90 + part.next * 7 % 13);  // none like the last
    }
    part.at += BlockTime;
    if (playing.sound->loops && part.IsOver()) {
        part.at -= score.length;
        part.next = 0;
    }
}

}  // namespace Korrin::Platform
