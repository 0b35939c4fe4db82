#include "Platform/scene/Stage.h"

#include <thread>

#include "Base/Errors.h"
#include "Base/MainLoop.h"
#include "Platform/input/Input.h"
#include "Platform/input/PointerEvents.h"
#include "Platform/input/TouchKeyboard.h"
#include "Platform/scene/Animations.h"
#include "Platform/scene/FrameTime.h"
#include "Platform/scene/Lifecycle.h"
#include "Platform/scene/Program.h"
#include "Platform/scene/Routines.h"
#include "Platform/scene/SceneList.h"
#include "Platform/scene/canvas/LayoutGroup.h"
#include "Platform/scene/world/PlainRenderer.h"
#include "Platform/sound/SilentSoundEngine.h"

namespace Korrin::Platform {

namespace {

Stage* s_current = nullptr;

}  // namespace

struct Stage::Parts {
    explicit Parts(const StageSettings& settings)
        : plainRenderer(settings.screenSize),
          renderer(settings.renderer ? *settings.renderer : plainRenderer),
          sound(settings.sound ? *settings.sound : silence) {}

    PlainRenderer plainRenderer;
    Renderer& renderer;
    SilentSoundEngine silence;
    SoundEngine& sound;

    Platform::Program program;
    FrameTime time;
    Input input;
    PointerEvents pointers{input};
    // Nobody tells a program in the background that a finger has gone.
    Subscription pausing = program.Paused.Subscribe([this](bool isPaused) {
        if (isPaused) input.CancelAll();
        sound.SetPaused(isPaused);
    });
    Subscription leaving = program.Focused.Subscribe([this](bool isFocused) {
        if (!isFocused) input.CancelAll();
    });
    Lifecycle life;
    Routines routines{time};
    Animations animations{time};
    Layout layout;
    SceneList scenes;

    std::optional<Rect> safeArea;
    std::vector<OverlayLabel> overlay;
};

Stage::Stage(const StageSettings& settings) {
    if (s_current) throw InvalidOperation("There is a stage already.");
    s_current = this;
    m_parts = std::make_unique<Parts>(settings);
}

Stage::~Stage() {
    Guarded("Quitting", [&] { m_parts->program.Quitting.Raise(); });
    m_parts->scenes.CloseAll();
    m_parts.reset();
    s_current = nullptr;
}

Stage& Stage::Current() {
    if (!s_current) throw InvalidOperation("There is no stage.");
    return *s_current;
}

void Stage::Frame() {
    const float rate = m_parts->program.FrameRate();
    if (rate > 0) {
        const std::chrono::duration<double> left(1 / rate - m_parts->time.SinceFrame());
        if (left.count() > 0) std::this_thread::sleep_for(left);
    }
    m_parts->time.BeginFrame();
    RunFrame();
}

void Stage::Frame(float seconds) {
    m_parts->time.BeginFrame(seconds);
    RunFrame();
}

void Stage::RunFrame() {
    Parts& parts = *m_parts;
    parts.input.BeginFrame();
    TouchKeyboard::Take(parts.input);
    parts.pointers.Deliver();
    MainLoop::Current()->Pump();
    while (parts.time.TakeFixedStep()) parts.life.Step(Phase::Fixed);

    parts.life.StartNew();
    parts.life.Step(Phase::Frame);
    parts.routines.GoOn();
    parts.animations.GoOn();
    parts.life.StartNew();  // so that the late steps also place what this frame has brought
    parts.life.Step(Phase::Late);
    parts.sound.Update();

    parts.layout.Arrange(*this);
    parts.renderer.Draw(*this);
    parts.life.Step(Phase::Overlay);
    parts.renderer.DrawOverlay(std::exchange(parts.overlay, {}));
    parts.routines.GoOnAfterFrame();

    parts.scenes.FinishFrame();
    parts.renderer.Present();
}

SceneList& Stage::Scenes() { return m_parts->scenes; }
FrameTime& Stage::Time() { return m_parts->time; }
Input& Stage::Inputs() { return m_parts->input; }
Animations& Stage::Tweens() { return m_parts->animations; }
SoundEngine& Stage::Sound() { return m_parts->sound; }
Renderer& Stage::Drawing() { return m_parts->renderer; }
Platform::Program& Stage::Program() { return m_parts->program; }
Lifecycle& Stage::Life() { return m_parts->life; }
Routines& Stage::RoutineRunner() { return m_parts->routines; }

Lifecycle& Lifecycle::Current() { return Stage::Current().Life(); }

Vector2 Stage::ScreenSize() const { return m_parts->renderer.ScreenSize(); }

Rect Stage::SafeArea() const {
    const Vector2 screen = ScreenSize();
    return m_parts->safeArea.value_or(Rect{0, 0, screen.x, screen.y});
}

void Stage::SetSafeArea(const std::optional<Rect>& area) { m_parts->safeArea = area; }

void Stage::ShowOverlay(OverlayLabel label) { m_parts->overlay.push_back(std::move(label)); }

const std::vector<Component*>& Stage::RunningOf(const ComponentType& type) const {
    return m_parts->life.RunningOf(type);
}

}  // namespace Korrin::Platform
