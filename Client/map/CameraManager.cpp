#include "Client/map/CameraManager.h"

#include <algorithm>
#include <cmath>

#include "Client/core/Core.h"
#include "Client/map/SafeView.h"
#include "Engine/Core/config/Config.h"
#include "Platform/scene/FrameTime.h"
#include "Platform/scene/Stage.h"
#include "Platform/scene/values/Ease.h"
#include "Utils/BLWMathUtils.h"
#include "Utils/sound/AudioWrapper.h"

namespace Korrin::Client {

using Brellow::Utils::BLWMathUtils::ScreenPointToXZPlane;
using Platform::Rotation;
using enum CameraMode;

namespace {

const Platform::FrameTime& Time() { return Platform::Stage::Current().Time(); }

// Towards something, at a speed per second; never beyond it, however long the frame.
float PartOfWay(float speed) { return std::clamp(speed * Time().UnscaledDelta(), 0.0f, 1.0f); }

}  // namespace

void CameraManager::Describe(Description<CameraManager>& is) {
    is.Field("m_targetCamera", &CameraManager::m_targetCamera);
    is.Field("m_defaultZoom", &CameraManager::m_defaultZoom);
    is.Field("m_zoomMin", &CameraManager::m_zoomMin);
    is.Field("m_zoomMinRubberBand", &CameraManager::m_zoomMinRubberBand);
    is.Field("m_xMinRubberBand", &CameraManager::m_xMinRubberBand);
    is.Field("m_xMaxRubberBand", &CameraManager::m_xMaxRubberBand);
    is.Field("m_zMinRubberBand", &CameraManager::m_zMinRubberBand);
    is.Field("m_zMaxRubberBand", &CameraManager::m_zMaxRubberBand);
    is.Field("m_movementRubberBandingSpeed", &CameraManager::m_movementRubberBandingSpeed);
    is.Field("m_zoomRubberBandingSpeed", &CameraManager::m_zoomRubberBandingSpeed);
    is.Field("m_movementDampingSpeed", &CameraManager::m_movementDampingSpeed);
    is.Field("m_xRotationMin", &CameraManager::m_xRotationMin);
    is.Field("m_xRotationMax", &CameraManager::m_xRotationMax);
    is.Field("m_xRotationCurve", &CameraManager::m_xRotationCurve);
    is.Field("m_soundMinZoom", &CameraManager::m_soundMinZoom);
    is.Field("m_soundMaxZoom", &CameraManager::m_soundMaxZoom);
}

void CameraManager::OnWake() { m_touches = Owner().FindBelow<TouchListener>(Platform::Among::All); }

// ---- the view and its limits ----

void CameraManager::Show(const View& view) {
    if (view == m_view) return;
    m_view = view;
    ++m_movements;
    Object& eye = m_targetCamera->Owner();
    eye.SetWorldRotation(Rotation::FromEuler({view.pitch, 0, 0}));
    eye.SetPosition(view.ground - eye.Forward() * view.zoom);
}

float CameraManager::ClampZoom(float zoom, bool includeRubberBand) const {
    return includeRubberBand ? std::clamp(zoom, m_zoomMin - m_zoomMinRubberBand, m_zoomMax + m_zoomMaxRubberBand)
                             : std::clamp(zoom, m_zoomMin, m_zoomMax);
}

Vector3 CameraManager::ClampPosition(const Vector3& position, bool includeRubberBand) const {
    const float band = includeRubberBand ? 1 : 0;
    return {std::clamp(position.x, m_xMin - band * m_xMinRubberBand, m_xMax + band * m_xMaxRubberBand), 0,
            std::clamp(position.z, m_zMin - band * m_zMinRubberBand, m_zMax + band * m_zMaxRubberBand)};
}

float CameraManager::PitchAt(float zoom) const {
    const float nearest = m_zoomMin - m_zoomMinRubberBand, farthest = m_zoomMax + m_zoomMaxRubberBand;
    const float part = m_xRotationCurve.Evaluate((zoom - nearest) / (farthest - nearest));
    return Platform::Lerp(m_xRotationMin, m_xRotationMax, std::clamp(part, 0.0f, 1.0f));
}

void CameraManager::SetZoom(float zoom, bool includeRubberBand) {
    const float clamped = ClampZoom(zoom, includeRubberBand);
    Show({m_view.ground, clamped, PitchAt(clamped)});
}

void CameraManager::SetBounds(const Vector2& least, const Vector2& most, float zoomMax) {
    m_xMin = std::min(least.x, most.x);
    m_xMax = std::max(least.x, most.x);
    m_zMin = std::min(least.y, most.y);
    m_zMax = std::max(least.y, most.y);
    m_zoomMax = std::max(zoomMax, m_zoomMin);
    m_zoomMaxRubberBand = m_zoomMax * 0.07f;
    m_targetCamera->SetFar((m_zoomMax + m_zoomMaxRubberBand) * 1.3f);
}

void CameraManager::SetDefaults(const Vector3& ground) {
    m_cameraMode = Stationary;
    m_oneFingerZoomMode = false;
    GoTo(ground, m_defaultZoom);
}

void CameraManager::InitialUpdate() {
    ++m_movements;
    OnFrame();
}

// ---- moved by others ----

void CameraManager::GoTo(const Vector3& ground, float zoom) {
    m_movementSpeed = {};
    if (m_cameraMode == Seeking) m_cameraMode = Stationary;
    if (zoom > 0) SetZoom(zoom, false);
    Show({{ground.x, 0, ground.z}, m_view.zoom, m_view.pitch});
}

void CameraManager::StartSeek(CameraMode mode, const Vector3& target, float zoom) {
    constexpr float least = 0.4f, most = 0.8f, unitsPerSecond = 1500;
    m_cameraMode = mode;
    m_seekStart = m_view;
    m_seekTargetPos = ClampPosition(target, false);
    m_seekTargetZoom = zoom > 0 ? ClampZoom(zoom, false) : m_view.zoom;
    m_seekStartTime = Time().Now();
    m_seekTime = std::min((m_seekTargetPos - m_view.ground).Length() / unitsPerSecond + least, most);
}

void CameraManager::SeekTo(const Vector3& ground, float zoom) { StartSeek(Seeking, ground, zoom); }

void CameraManager::SeekAndFollow(const Ref<Object>& followed, float zoom) {
    m_transformToFollow = followed;
    StartSeek(SeekingTransform, followed->Position(), zoom);
}

void CameraManager::FollowTransform(const Ref<Object>& followed, float zoom) {
    if (zoom > 0) SetZoom(zoom, false);
    m_transformToFollow = followed;
    m_cameraMode = Following;
}

void CameraManager::StopFollowingTransform() {
    if (m_cameraMode == Following || m_cameraMode == SeekingTransform) StayHere();
}

void CameraManager::LetGo(const Object& followed) {
    if (m_transformToFollow.Id() == followed.Id()) StopFollowingTransform();
}

void CameraManager::StayHere() {
    m_cameraMode = Idle;
    m_movementSpeed = {};
}

// Tries it out: the zoom grows or shrinks by ever smaller steps, and the middle of both comes to the middle of the free
// part of the screen.
void CameraManager::ZoomToArea(const Vector3& one, const Vector3& other, float farthest) {
    constexpr float hex = 27, unitsPerScreen = 1000;
    const Vector3 apart(one.x < other.x ? hex : -hex, 0, one.z < other.z ? hex : -hex);
    const Vector3 from = one - apart, to = other + apart;
    const SafeView safeView(*m_targetCamera);
    if (safeView.Holds(from, from)) return;

    const View before = m_view;
    Vector3 middle = (from + to) / 2;
    Show({middle, before.zoom, before.pitch});
    const bool keepsZoom = safeView.Holds(from, from);
    float zoom = keepsZoom ? before.zoom : farthest;
    float step = 0.3f;
    for (int i = 0; i < 20; ++i, step *= 0.9f) {
        Show({middle, zoom, keepsZoom ? before.pitch : PitchAt(zoom)});
        const Vector2 offset = safeView.OffsetOf(from, to);
        if (!keepsZoom) zoom = safeView.Holds(from, to) ? zoom / (1 + step) : std::min(zoom * (1 + step), farthest);
        middle -= Vector3(offset.x, 0, offset.y) * (step * unitsPerScreen);
    }
    if (!safeView.Holds(from, from)) middle += safeView.ShiftTowards(to);
    Show(before);
    SeekTo(middle, zoom);
}

// ---- a frame ----

void CameraManager::OnFrame() {
    const Vector2 screen = m_targetCamera->PixelSize();
    if (std::exchange(m_screen, screen) != screen) ++m_movements;  // another part of the ground is seen
    const bool isOnTop = BLWScreenManager::TopmostID() == ScreenID::MapScreen;
    const Grip grip = isOnTop && m_touches ? m_touches->Held() : Grip();
    if (grip.fingers != m_grip.fingers) TakeGrip(grip);
    if (grip.fingers.empty())
        MoveOn();
    else
        Drag(grip);
    m_grip = grip;
    UpdateSound();
}

// The same in all maps, however far one can go up there.
void CameraManager::UpdateSound() const {
    constexpr float farthest = 2500;
    const float part = std::clamp((m_view.zoom - m_zoomMin) / (farthest - m_zoomMin), 0.0f, 1.0f);
    if (const auto sound = Brellow::Utils::AudioWrapper::Instance())
        sound->SetParameter("zoom_distance", Platform::Lerp(m_soundMinZoom, m_soundMaxZoom, part));
}

// ---- held by fingers ----

// Fingers have come or gone. What the others hold stays where it is.
void CameraManager::TakeGrip(const Grip& grip) {
    if (grip.fingers.empty()) return Release();
    if (m_grip.fingers.empty() && grip.fingers.size() == 1 && Core::Config().Consts.EnableOneFingerZoom) {
        const auto tap = m_touches->TapBefore(grip.at);
        m_oneFingerZoomMode = tap.has_value();
        m_oneFingerZoomFrom = tap.value_or(Vector2()).y;
    }
    m_grip = grip;
    m_startFingerGap = grip.gap;
    m_startZoom = m_view.zoom;
}

void CameraManager::Drag(const Grip& grip) {
    if (m_cameraMode != Touching) {
        m_cameraMode = Touching;
        m_touchStartPos = grip.at;
        m_movementSpeed = {};
    }
    if (m_oneFingerZoomMode) return DragZoom(grip);
    const float screenHeight = m_targetCamera->PixelSize().y;
    if (!m_panningStarted && (grip.at - m_touchStartPos).Length() > 0.01f * screenHeight) {
        m_panningStarted = true;
        m_panningStartTime = Time().Now();
    }
    const Vector3 way =
        ScreenPointToXZPlane(*m_targetCamera, m_grip.at) - ScreenPointToXZPlane(*m_targetCamera, grip.at);
    m_movementSpeed = way;
    Show({ClampPosition(m_view.ground + way, true), m_view.zoom, m_view.pitch});
    if (grip.fingers.size() == 2) SetZoom(m_startFingerGap / grip.gap * m_startZoom, true);
}

// Up is further away.
void CameraManager::DragZoom(const Grip& grip) {
    const float factor = std::pow(grip.at.y / m_oneFingerZoomFrom, Core::Config().Consts.OneFingerZoomMultiplier);
    SetZoom((factor > 0.01f ? factor : 0.01f) * m_startZoom, true);
}

void CameraManager::Release() {
    m_oneFingerZoomMode = false;
    if (std::exchange(m_panningStarted, false)) m_panningEndTime = Time().Now();
    if (m_cameraMode == Touching) m_cameraMode = Idle;  // else a tap has sent it somewhere
}

// ---- by itself ----

void CameraManager::MoveOn() {
    if (m_cameraMode == Idle) return Glide();
    if (m_cameraMode == Seeking) return Seek();
    if (m_cameraMode != Following && m_cameraMode != SeekingTransform) return;
    if (!m_transformToFollow) return StayHere();
    const Vector3 place = ClampPosition(m_transformToFollow->Position(), false);
    if (m_cameraMode == Following) return Show({place, m_view.zoom, m_view.pitch});
    m_seekTargetPos = place;
    Seek();
}

void CameraManager::Glide() {
    View view = m_view;
    const Vector3 inside = ClampPosition(view.ground, false);
    float left = 0;  // to go
    if (inside != view.ground) {
        left = (inside - view.ground).Length();
        view.ground = Lerp(view.ground, inside, PartOfWay(m_movementRubberBandingSpeed));
    } else {
        view.ground = ClampPosition(view.ground + m_movementSpeed, true);
        m_movementSpeed = m_movementSpeed / (m_movementDampingSpeed * Time().UnscaledDelta() + 1);
        left = m_movementSpeed.Length();
    }
    const float zoom = ClampZoom(view.zoom, false);
    const float zoomLeft = std::abs(view.zoom - zoom);
    view.zoom = Platform::Lerp(view.zoom, zoom, PartOfWay(m_zoomRubberBandingSpeed));
    Show(view);
    if (left < 0.03f && zoomLeft < 0.01f) m_cameraMode = Stationary;
}

void CameraManager::Seek() {
    const float passed = std::clamp((Time().Now() - m_seekStartTime) / m_seekTime, 0.0f, 1.0f);
    const float part = Platform::Eased(Platform::Ease::OutCubic, passed);
    const float zoom = ClampZoom(Platform::Lerp(m_seekStart.zoom, m_seekTargetZoom, part), false);
    Show({Lerp(m_seekStart.ground, m_seekTargetPos, part), zoom, PitchAt(zoom)});
    if (passed == 1) m_cameraMode = m_cameraMode == SeekingTransform ? Following : Stationary;
}

}  // namespace Korrin::Client
