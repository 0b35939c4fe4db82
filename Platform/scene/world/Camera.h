// An eye in the world, at its object's place, looking along the object's forward axis. It fills the screen.
//
// Three planes are spoken of: the screen in pixels from the lower left; the viewport, the same from 0 to 1; and the
// world. A point's depth is its distance in front of the eye, along the view; below 0 it lies behind, and its place on
// the screen means nothing.
//
// It projects just the same while it is switched off.
#pragma once
#include <vector>

#include "Base/Enum.h"
#include "Platform/scene/Component.h"
#include "Platform/scene/values/Color.h"
#include "Platform/scene/values/Vector.h"

namespace Korrin::Platform {

KORRIN_ENUM(Layer, Default, UI)  // of the world, and of what lies on canvases

class Camera : public Component {
public:
    using Listed = Camera;
    static void Describe(Description<Camera>& is);

    static Camera* Main();  // the first one that is on and shows the world, or none

    float FieldOfView() const { return m_fieldOfView; }  // from the lower to the upper edge, in degrees
    float Near() const { return m_near; }
    float Far() const { return m_far; }
    // These ignore what no camera can have: nothing at all would be seen.
    void SetFieldOfView(float degrees);
    void SetNear(float distance);
    void SetFar(float distance);
    bool Shows(Layer layer) const;
    const Color& Background() const { return m_background; }
    // Where the light comes from in what it sees.
    const Vector3& ToSun() const { return m_toSun; }

    Vector2 PixelSize() const;
    Vector2 HalfView() const;  // half of what is seen one unit in front of it
    Vector2 ScreenToViewport(Vector2 screen) const;
    Vector2 ViewportToScreen(Vector2 viewport) const;
    Ray ScreenPointToRay(Vector2 screen) const { return ViewportPointToRay(ScreenToViewport(screen)); }
    Ray ViewportPointToRay(Vector2 viewport) const;
    Vector3 WorldToViewport(const Vector3& world) const;  // z: depth
    Vector3 WorldToScreen(const Vector3& world) const;    // z: depth

    // Always of finite numbers: an object that was put nowhere leaves its camera where it was.
    const Matrix4& Place() const;
    Matrix4 Projection() const;  // depths between Near and Far to -1 to 1

private:
    float m_fieldOfView = 45;
    float m_near = 5;
    float m_far = 5000;
    std::vector<Layer> m_shows{Layer::Default};
    Color m_background{0, 0, 0, 1};
    Vector3 m_toSun{-0.55f, 0.81f, 0.14f};  // the upper left of a map that is seen from the south
    mutable Matrix4 m_place;
};

}  // namespace Korrin::Platform
