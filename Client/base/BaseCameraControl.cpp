/*
 * Moves the camera before the base in answer to fingers, seeks and rebounds. In a frame the seek,
 * the pinch and the drag or glide change the wanted place and zoom; Place then limits the place
 * and sets the camera. A slack of 1 opens the margins while fingers move the view, and as it fades
 * to 0 the limits close and push the view back. A seek or jump keeps the earlier place for
 * SeekBack.
 */
#include "Client/base/BaseCameraControl.h"

#include <algorithm>
#include <cmath>

#include "Client/base/Base3D.h"
#include "Platform/scene/FrameTime.h"
#include "Platform/scene/Stage.h"
#include "Utils/BLWMathUtils.h"
#include "Utils/sound/AudioWrapper.h"

namespace Korrin::Client {

namespace {

const Platform::FrameTime& Time() { return Platform::Stage::Current().Time(); }

// What is left of it after this frame. It ends when nobody could see it any more, and never turns round.
float Fading(float value, float speed) {
    // With speed 3 and a frame of 0.1 s, 0.7 of the value is left; a frame of 0.5 s gives 1 - 1.5,
    // which is raised to 0.
    const float left = value * std::max(0.0f, 1 - speed * Time().UnscaledDelta());
    return std::abs(left) < 0.001f ? 0 : left;
}

}  // namespace

void BaseCameraControl::Describe(Description<BaseCameraControl>& is) {
    is.Field("m_camera", &BaseCameraControl::m_camera);
    is.Field("m_baseBottomY", &BaseCameraControl::m_baseBottomY);
    is.Field("m_baseTopY", &BaseCameraControl::m_baseTopY);
    is.Field("m_initialY", &BaseCameraControl::m_initialY);
    is.Field("m_baseLeftX", &BaseCameraControl::m_baseLeftX);
    is.Field("m_baseRightX", &BaseCameraControl::m_baseRightX);
    is.Field("m_initialX", &BaseCameraControl::m_initialX);
    is.Field("m_initialWidth", &BaseCameraControl::m_initialWidth);
    is.Field("m_reboundLeft", &BaseCameraControl::m_reboundLeft);
    is.Field("m_reboundRight", &BaseCameraControl::m_reboundRight);
    is.Field("m_xrebound_speed", &BaseCameraControl::m_xrebound_speed);
    is.Field("m_xdampen_speed", &BaseCameraControl::m_xdampen_speed);
    is.Field("m_reboundTop", &BaseCameraControl::m_reboundTop);
    is.Field("m_reboundBottom", &BaseCameraControl::m_reboundBottom);
    is.Field("m_yrebound_speed", &BaseCameraControl::m_yrebound_speed);
    is.Field("m_ydampen_speed", &BaseCameraControl::m_ydampen_speed);
    is.Field("m_cameraHeight", &BaseCameraControl::m_cameraHeight);
    is.Field("m_min_zoom", &BaseCameraControl::m_min_zoom);
    is.Field("m_max_zoom", &BaseCameraControl::m_max_zoom);
    is.Field("m_default_zoom", &BaseCameraControl::m_default_zoom);
    is.Field("m_zoom_speed", &BaseCameraControl::m_zoom_speed);
    is.Field("m_min_zoom_rebound", &BaseCameraControl::m_min_zoom_rebound);
    is.Field("m_max_zoom_rebound", &BaseCameraControl::m_max_zoom_rebound);
    is.Field("m_zoom_rebound_speed", &BaseCameraControl::m_zoom_rebound_speed);
    is.Field("m_seekTime", &BaseCameraControl::m_seekTime);
    is.Field("m_seekCurve", &BaseCameraControl::m_seekCurve);
    is.Field("m_soundMinZoom", &BaseCameraControl::m_soundMinZoom);
    is.Field("m_soundMaxZoom", &BaseCameraControl::m_soundMaxZoom);
}

void BaseCameraControl::OnWake() { m_touches = Owner().FindBelow<TouchListener>(Platform::Among::All); }

// SetDefaultView sets the flag itself, so a direct call also starts the camera, even without a
// Base3D.
bool BaseCameraControl::Init() {
    if (!m_initialised && Base3D::Instance()) SetDefaultView();
    return m_initialised;
}

void BaseCameraControl::SetDefaultView() {
    m_initialised = true;
    m_zoom = m_default_zoom;
    m_zoomSlack = 0;
    // Needs the zoom from above, as Place limits by it. GoTo also remembers the place it leaves,
    // hence the reset after it.
    GoTo(m_initialX, m_initialY);
    m_before.reset();
}

void BaseCameraControl::GoTo(float x, float y) {
    Remember();
    m_seekMode = false;
    // A new axis also has no speed and no slack, so an old glide ends here.
    m_x = {.at = x};
    m_y = {.at = y};
    Place();
}

void BaseCameraControl::SeekTo(float x, float y) {
    Remember();
    StartSeek({x, y});
}

void BaseCameraControl::SeekBack() {
    if (m_before) StartSeek(*m_before);
}

void BaseCameraControl::Remember() {
    // Only the first of several visits is stored: from (0, 10) to (16, -20) and on to (-16, 0),
    // SeekBack still leads to (0, 10).
    if (!m_before) m_before = {m_x.at, m_y.at};
    m_dragged = {};
}

void BaseCameraControl::StartSeek(Vector2 to) {
    m_seekMode = true;
    m_seekFrom = {m_x.at, m_y.at};
    m_seekTo = to;
    m_seekStartTime = Time().Now();
    // Glide runs in the same frame as Seek and would add what speed is left.
    m_x.speed = m_y.speed = 0;
}

float BaseCameraControl::GetZoomFactor() const {
    // With the defaults and no slack, zoom 0.45 gives 0 and zoom 1 gives 0.55 / 1.15, about 0.48,
    // where the screen is wide enough. The clamp is for narrow screens, whose shown zoom can
    // exceed the range.
    const float least = m_min_zoom - m_zoomSlack * m_min_zoom_rebound;
    const float range = m_max_zoom + m_max_zoom_rebound - (m_min_zoom - m_min_zoom_rebound);
    return std::clamp((ShownZoom() - least) / range, 0.0f, 1.0f);
}

// ---- a frame ----

void BaseCameraControl::OnFrame() {
    if (!Init()) return;
    Grip grip = m_touches ? m_touches->Held() : Grip();
    if (!grip.fingers.empty()) m_seekMode = false;
    if (grip.fingers != m_grip.fingers) m_grip = grip;  // what the others hold stays where it is
    if (m_seekMode) Seek();
    PinchOrRebound(grip);
    DragOrGlide(grip);
    Place();
    m_grip = std::move(grip);
    UpdateSound();
}

void BaseCameraControl::Seek() {
    const float passed = Time().Now() - m_seekStartTime;
    const Vector2 at = Lerp(m_seekFrom, m_seekTo, std::clamp(m_seekCurve.Evaluate(passed / m_seekTime), 0.0f, 1.0f));
    m_x.at = at.x;
    m_y.at = at.y;
    m_seekMode = passed < m_seekTime;
    // m_before stays until the way back is complete, so that a seek started on the way doesn't
    // replace it.
    if (!m_seekMode && m_seekTo == m_before) m_before.reset();  // it is back
}

void BaseCameraControl::PinchOrRebound(const Grip& grip) {
    if (grip.fingers.size() == 2 && BLWScreenManager::TopmostID() == ScreenID::BaseScreen) {
        // Fingers 50 pixels farther apart after 1/30 s lower the zoom by 50 * 0.12 / 30 = 0.2.
        m_zoom += (m_grip.gap - grip.gap) * m_zoom_speed * Time().UnscaledDelta();
        m_zoomSlack = 1;
    } else {
        m_zoomSlack = Fading(m_zoomSlack, m_zoom_rebound_speed);
    }
    m_zoom = std::clamp(m_zoom, m_min_zoom - m_zoomSlack * m_min_zoom_rebound,
                        m_max_zoom + m_zoomSlack * m_max_zoom_rebound);
}

void BaseCameraControl::DragOrGlide(const Grip& grip) {
    if (grip.fingers.empty()) {
        m_x.Glide(m_xdampen_speed, m_xrebound_speed);
        m_y.Glide(m_ydampen_speed, m_yrebound_speed);
        return;
    }
    const auto onBase = [this](Vector2 screen) {
        return Brellow::Utils::BLWMathUtils::ScreenPointToXYPlane(*m_camera, screen);
    };
    const Vector3 way = onBase(m_grip.at) - onBase(grip.at);
    m_x.Drag(way.x);
    m_y.Drag(way.y);
    constexpr float tremble = 3;  // of a finger that only taps
    // The sum has directions, so trembling to and fro cancels out.
    m_dragged += way.XY();
    if (m_dragged.Length() > tremble || grip.fingers.size() == 2) m_before.reset();
}

void BaseCameraControl::Axis::Drag(float way) {
    constexpr float MAX_SPEED = 80;
    // A finger at rest sets the speed to 0, so nothing glides on after it lifts.
    speed = std::clamp(way, -MAX_SPEED, MAX_SPEED);
    at += speed;
    slack = 1;
}

void BaseCameraControl::Axis::Glide(float dampenSpeed, float reboundSpeed) {
    speed = Fading(speed, dampenSpeed);
    at += speed;
    slack = Fading(slack, reboundSpeed);
}

void BaseCameraControl::Axis::Keep(float low, float lowMargin, float high, float highMargin, float halfView) {
    const float least = low + lowMargin * (1 - slack) + halfView;
    // With the right end at 100, a margin of 15 and a half view of 50, this is 50 at slack 1 and
    // 35 at slack 0.
    const float most = high - highMargin * (1 - slack) - halfView;
    // std::clamp isn't defined for crossed limits; here the upper one wins.
    at = std::min(std::max(at, least), most);  // a base that is narrower than the screen has no place between the two
}

float BaseCameraControl::ShownZoom() const {
    // If this is 96 and m_initialWidth is 120, the camera stands 1.25 times as far away.
    const float initialWidth = 2 * m_camera->HalfView().x * m_cameraHeight * m_default_zoom;
    return m_zoom * std::max(m_initialWidth / initialWidth, 1.0f);
}

void BaseCameraControl::Place() {
    const float distance = m_cameraHeight * ShownZoom();
    // The half view grows with the distance, so zooming out near an end pushes the eye inwards.
    const Vector2 half = m_camera->HalfView() * distance;
    m_x.Keep(m_baseLeftX, m_reboundLeft, m_baseRightX, m_reboundRight, half.x);
    m_y.Keep(m_baseBottomY, m_reboundBottom, m_baseTopY, m_reboundTop, half.y);
    m_camera->Owner().SetPosition({m_x.at, m_y.at, -distance});
}

void BaseCameraControl::UpdateSound() const {
    const float part = std::clamp((m_zoom - m_min_zoom) / (m_max_zoom - m_min_zoom), 0.0f, 1.0f);
    if (const auto sound = Brellow::Utils::AudioWrapper::Instance())
        sound->SetParameter("zoom_distance", Platform::Lerp(m_soundMinZoom, m_soundMaxZoom, part));
}

}  // namespace Korrin::Client
