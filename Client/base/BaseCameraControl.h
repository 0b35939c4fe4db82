// The eye before the base, which stands upright in the plane z = 0. It looks at a place there; its zoom is its
// distance, as a part of the normal one. Fingers move it, and so does the base's screen.
//
// It sits on the object of the view, which has the touch surface somewhere below.
#pragma once
#include <optional>

#include "Client/core/Names.h"
#include "Client/screens/TouchListener.h"
#include "Platform/scene/values/Curve.h"
#include "Platform/scene/world/Camera.h"

namespace Korrin::Client {

class BaseCameraControl : public Component {
public:
    static constexpr int Order = -20;  // what lies over the buildings places itself after it
    static void Describe(Description<BaseCameraControl>& is);

    bool Init();  // false while there is no base to look at
    void SetDefaultView();
    void GoTo(float x, float y);    // at once
    void SeekTo(float x, float y);  // softly
    void SeekBack();                // to where the player looked before these two, unless a finger has moved it since

    Platform::Camera& TargetCamera() const { return *m_camera; }
    float X() const { return m_x.at; }
    float Y() const { return m_y.at; }
    float Zoom() const { return m_zoom; }
    // From 0, the nearest, to 1: it decides how large labels over the buildings are.
    float GetZoomFactor() const;

    void OnWake() override;
    void OnFrame() override;

private:
    // One of the two ways in which it moves.
    struct Axis {
        float at = 0;
        float speed = 0;  // a frame
        float slack = 0;  // how much of the margins is open: all of it for a finger, and then less and less

        void Drag(float way);
        void Glide(float dampenSpeed, float reboundSpeed);
        // So that the edges of the screen stay on the base, `halfView` away from here.
        void Keep(float low, float lowMargin, float high, float highMargin, float halfView);
    };

    void Remember();
    void StartSeek(Vector2 to);
    void Seek();
    void PinchOrRebound(const Grip& grip);
    void DragOrGlide(const Grip& grip);
    float ShownZoom() const;  // more than the zoom where the screen is narrow
    void Place();             // the camera, within the limits at this zoom
    void UpdateSound() const;

    // ---- of the scene ----
    Ref<Platform::Camera> m_camera;
    float m_baseBottomY = -100, m_baseTopY = 100, m_baseLeftX = -100, m_baseRightX = 100;
    float m_initialX = 0, m_initialY = 70;
    float m_initialWidth = 0;  // the default view shows at least so much: a narrow screen, from farther away
    float m_reboundLeft = 15, m_reboundRight = 15, m_reboundTop = 15, m_reboundBottom = 15;
    float m_xrebound_speed = 5, m_yrebound_speed = 5;  // of the slack, a second; likewise the next
    float m_xdampen_speed = 3, m_ydampen_speed = 3;
    float m_cameraHeight = 90;  // its distance at zoom 1
    float m_min_zoom = 0.45f, m_max_zoom = 1.2f, m_default_zoom = 1;
    float m_zoom_speed = 0.12f;  // for each pixel and second
    float m_min_zoom_rebound = 0.2f, m_max_zoom_rebound = 0.2f, m_zoom_rebound_speed = 2;
    float m_seekTime = 0.4f;
    Platform::Curve m_seekCurve;
    float m_soundMinZoom = 0, m_soundMaxZoom = 1;

    bool m_initialised = false;
    Axis m_x, m_y;
    float m_zoom = 1;
    float m_zoomSlack = 0;  // as that of an axis

    Ref<TouchListener> m_touches;
    Grip m_grip;  // of the frame before

    bool m_seekMode = false;
    Vector2 m_seekFrom, m_seekTo;
    float m_seekStartTime = 0;

    std::optional<Vector2> m_before;  // where the player looked
    Vector2 m_dragged;                // since then
};

}  // namespace Korrin::Client
