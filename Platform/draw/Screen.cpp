#include "Platform/draw/Screen.h"

#include <GLES3/gl3.h>

#include <vector>

#include "Base/Numbers.h"
#include "Platform/device/IApplication.h"
#include "Platform/draw/CanvasPainter.h"
#include "Platform/draw/Window.h"
#include "Platform/draw/WorldPainter.h"
#include "Platform/scene/FrameTime.h"
#include "Platform/scene/Program.h"
#include "Platform/scene/Stage.h"
#include "Platform/scene/world/Camera.h"

namespace Korrin::Platform {

struct Screen::Parts {
    explicit Parts(const ScreenSettings& settings) : window(settings.title, settings.size) {}

    Window window;
    Fonts fonts;
    TextCache texts{fonts};
    WorldPainter world{fonts};
    CanvasPainter canvases{fonts, texts};
    LayerClock clock;

    std::vector<OverlayLabel> overlay;  // of the last frame
    std::int64_t lastFrame = 0;         // of the stage; another stage counts anew
    std::uint64_t drawnRevision = 0;
    Vector2 drawnSize;
    int pictureCount = 0;
    bool isMoving = false;  // by itself: it has to be drawn anew
    bool isStill = false;   // the last picture is shown, and still right
};

Screen::Screen(const ScreenSettings& settings) : m_parts(std::make_unique<Parts>(settings)) {}
Screen::~Screen() = default;
bool Screen::HasDisplay() { return Window::HasDisplay(); }

void Screen::Play(Stage& stage) {
    while (stage.Program().IsPlaying()) {
        m_parts->window.TakeMessages(stage.Inputs(), stage.Program());
        while (stage.Program().IsPaused() && stage.Program().IsPlaying())
            m_parts->window.AwaitMessages(stage.Inputs(), stage.Program());
        stage.Frame();
    }
}

void Screen::Describe(DeviceFacts& facts) const {
    const auto text = [](GLenum name) { return std::string(reinterpret_cast<const char*>(glGetString(name))); };
    facts.graphicsName = text(GL_RENDERER);
    facts.graphicsApi = "OpenGL ES";
    facts.graphicsVersion = text(GL_VERSION);
    facts.displayWidth = ToInt32(ScreenSize().x);
    facts.displayHeight = ToInt32(ScreenSize().y);
}

int Screen::PictureCount() const { return m_parts->pictureCount; }

void Screen::Finish() { glFinish(); }

LayerClock& Screen::Layers() { return m_parts->clock; }

Vector2 Screen::ScreenSize() const { return m_parts->window.PixelSize(); }

Vector2 Screen::MeasureText(std::string_view text, const TextStyle& style, float width) {
    TextStyle whole = style;
    whole.overflow = TextOverflow::Overflow;
    return m_parts->texts.Arrange(text, whole, {width, 0}).Extent();
}

void Screen::Draw(Stage& stage) {
    Parts& parts = *m_parts;
    const bool isNext = std::exchange(parts.lastFrame, stage.Time().Frame()) + 1 == parts.lastFrame;
    const bool wasUncovered = parts.window.TakeUncovered();
    parts.isStill = isNext && !wasUncovered && parts.drawnRevision == stage.PictureRevision() &&
                    parts.drawnSize == ScreenSize() && !parts.isMoving && parts.overlay.empty();
    if (!parts.isStill) Paint(stage);
}

void Screen::Paint(Stage& stage) {
    Parts& parts = *m_parts;
    ++parts.pictureCount;
    parts.drawnRevision = stage.PictureRevision();
    parts.drawnSize = ScreenSize();
    parts.isMoving = false;
    glViewport(0, 0, static_cast<int>(parts.drawnSize.x), static_cast<int>(parts.drawnSize.y));
    parts.clock.Begin();

    const Camera* const first = Camera::Main();
    const Color background = first ? first->Background() : Color{0, 0, 0, 1};
    glClearColor(background.r, background.g, background.b, 1);
    glClear(GL_COLOR_BUFFER_BIT);
    for (const Camera* camera : stage.Running<Camera>()) {
        if (!camera->IsAlive() || !camera->Shows(Layer::Default)) continue;
        parts.world.Draw(stage, *camera, parts.clock);
        parts.isMoving = parts.isMoving || parts.world.IsMoving();
    }
    parts.canvases.Arrange(stage);  // while what stands is still being drawn
    parts.clock.End("canvases: arranged");
    parts.world.Finish(parts.clock);
    parts.canvases.Draw(parts.drawnSize);
    parts.clock.End("canvases");
}

void Screen::DrawOverlay(std::span<const OverlayLabel> labels) {
    Parts& parts = *m_parts;
    parts.overlay.assign(labels.begin(), labels.end());
    if (labels.empty()) return;
    if (std::exchange(parts.isStill, false)) Paint(Stage::Current());  // nobody knew that it would be covered
    parts.canvases.DrawOverlay(labels, ScreenSize());
}

void Screen::Present() {
    if (!m_parts->isStill) m_parts->window.Swap();
}

Picture Screen::TakePicture(Stage& stage) {
    Paint(stage);
    m_parts->canvases.DrawOverlay(m_parts->overlay, ScreenSize());
    Picture picture(static_cast<int>(ScreenSize().x), static_cast<int>(ScreenSize().y));
    glReadPixels(0, 0, picture.Width(), picture.Height(), GL_RGBA, GL_UNSIGNED_BYTE, picture.Pixels().data());
    return picture;
}

}  // namespace Korrin::Platform
