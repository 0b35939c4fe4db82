#include "Platform/orchestra/OrchestraSoundEngine.h"

#include <SDL2/SDL.h>

#include <chrono>
#include <functional>
#include <future>
#include <mutex>
#include <optional>

#include "Base/Errors.h"
#include "Base/Log.h"
#include "Platform/orchestra/Orchestra.h"

namespace Korrin::Platform {

using std::chrono::steady_clock;

namespace {

void IgnoreFault(const char*, int, const char*, int, const char*, ...) {}

// Where there is no card, the library below SDL would tell the terminal at length.
void KeepQuiet() {
    void* const library = SDL_LoadObject("libasound.so.2");
    void* const set = library ? SDL_LoadFunction(library, "snd_lib_error_set_handler") : nullptr;
    if (set) reinterpret_cast<int (*)(decltype(&IgnoreFault))>(set)(IgnoreFault);
}

}  // namespace

// Hands orders to the thread of the device. Neither waits for the other.
class OrchestraSoundEngine::Speaker {
public:
    using Order = std::function<void(Orchestra&)>;

    ~Speaker() {
        if (m_device != 0) SDL_CloseAudioDevice(m_device);
        SDL_QuitSubSystem(SDL_INIT_AUDIO);
    }

    void Open(const std::string& instruments) {
        m_device = OpenDevice();
        m_answer.set_value();
        try {
            if (m_device == 0) throw Failure(SDL_GetError());
            m_orchestra.emplace(instruments);
            SDL_PauseAudioDevice(m_device, false);
        } catch (const std::exception& fault) {
            Log(LogLevel::Warning, "There is no sound. {reason}", fault.what());
            const std::scoped_lock lock(m_mutex);
            m_isMissing = true;
            m_orders.clear();
        }
        SDL_TLSCleanup();  // what it keeps for this thread
    }
    bool HasAnswered(std::chrono::milliseconds within) {
        return m_answer.get_future().wait_for(within) == std::future_status::ready;
    }

    void Give(Order order) {
        const std::scoped_lock lock(m_mutex);
        if (!m_isMissing) m_orders.push_back(std::move(order));
    }

private:
    SDL_AudioDeviceID OpenDevice() {  // 0: there is none
        KeepQuiet();
        SDL_AudioSpec wanted{};
        wanted.freq = Orchestra::Rate;
        wanted.format = AUDIO_F32SYS;
        wanted.channels = 2;
        wanted.samples = 512;  // 11 ms: what is tapped sounds at once
        wanted.userdata = this;
        wanted.callback = [](void* self, Uint8* samples, int size) {
            static_cast<Speaker*>(self)->Play(
                {reinterpret_cast<float*>(samples), static_cast<std::size_t>(size) / sizeof(float)});
        };
        if (SDL_InitSubSystem(SDL_INIT_AUDIO) != 0) return 0;
        return SDL_OpenAudioDevice(nullptr, false, &wanted, nullptr, 0);
    }

    void Play(std::span<float> samples) {
        if (const std::unique_lock lock(m_mutex, std::try_to_lock); lock) m_taken.swap(m_orders);
        for (const Order& order : m_taken) order(*m_orchestra);
        m_taken.clear();
        m_orchestra->Render(samples);
    }

    std::optional<Orchestra> m_orchestra;  // of the device's thread
    std::vector<Order> m_taken;
    std::mutex m_mutex;  // held for a moment only
    std::vector<Order> m_orders;
    bool m_isMissing = false;
    SDL_AudioDeviceID m_device = 0;
    std::promise<void> m_answer;  // of the sound server
};

OrchestraSoundEngine::OrchestraSoundEngine(const std::string& instruments)
    : m_speaker(std::make_shared<Speaker>()),
      m_opening([speaker = m_speaker, instruments] { speaker->Open(instruments); }) {
    SetParameter("param_volume_music", 0.7f);
    SetParameter("param_volume_sfx", 0.7f);
}
OrchestraSoundEngine::~OrchestraSoundEngine() {
    // Nobody who leaves the game waits for a sound server that hangs: the thread is left to it.
    if (m_speaker->HasAnswered(std::chrono::milliseconds(200)))
        m_opening.join();
    else
        m_opening.detach();
}

void OrchestraSoundEngine::Begin(PlayingId id, std::shared_ptr<const Sound> sound) {
    m_speaker->Give([id, sound = std::move(sound), posted = steady_clock::now()](Orchestra& orchestra) {
        const bool isLate = steady_clock::now() - posted > std::chrono::milliseconds(100);
        if (sound->loops || !isLate) orchestra.Start(id, sound);
    });
}
void OrchestraSoundEngine::Change(PlayingId id, SoundAction action, float fade) {
    m_speaker->Give([=](Orchestra& orchestra) { orchestra.Change(id, action, fade); });
}

void OrchestraSoundEngine::SetState(std::string_view group, std::string_view state) {
    SilentSoundEngine::SetState(group, state);
    m_speaker->Give([group = std::string(group), state = std::string(state)](Orchestra& orchestra) {
        orchestra.SetState(group, state);
    });
}
void OrchestraSoundEngine::SetParameter(std::string_view name, float value) {
    SilentSoundEngine::SetParameter(name, value);
    const bool isMusic = name == "param_volume_music";
    if (!isMusic && name != "param_volume_sfx") return;
    m_speaker->Give([=](Orchestra& orchestra) { orchestra.SetVolume(isMusic, value); });
}
void OrchestraSoundEngine::SetPaused(bool isPaused) {
    SilentSoundEngine::SetPaused(isPaused);
    m_speaker->Give([=](Orchestra& orchestra) { orchestra.SetPaused(isPaused); });
}

}  // namespace Korrin::Platform
