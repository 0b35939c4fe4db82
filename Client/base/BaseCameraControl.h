// The eye before the base, which stands upright in the plane z = 0. It looks at a place there; its zoom is its
// distance, as a part of the normal one. Fingers move it, and so does the base's screen. It lies beside Base3D.
#pragma once
#include "Client/core/Names.h"
#include "Platform/scene/values/Curve.h"
#include "Platform/scene/world/Camera.h"

namespace Korrin::Client {

class TouchListener;

class BaseCameraControl : public Component {
public:
    static constexpr int Order = -20;  // what lies over the buildings places itself after it
    static void Describe(Description<BaseCameraControl>& is);

    void SetDefaultView();
    void GoTo(float x, float y);    // at once
    void SeekTo(float x, float y);  // softly

    Platform::Camera& TargetCamera() const { return *m_camera; }
    float X() const { return m_x; }
    float Y() const { return m_y; }
    // 0 near to 1 far: how large labels over the buildings are.
    float GetZoomFactor() const;

    void OnFrame() override;

private:
    Ref<Platform::Camera> m_camera;
    float m_x = 0, m_y = 0;
};

}  // namespace Korrin::Client
