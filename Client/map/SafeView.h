// The middle of the screen, where neither buttons nor bars cover the map: what is shown to the player belongs there.
#pragma once
#include "Client/core/Names.h"
#include "Platform/scene/values/Rect.h"
#include "Platform/scene/world/Camera.h"

namespace Korrin::Client {

class SafeView {
public:
    // As the camera stands when it is asked.
    explicit SafeView(const Platform::Camera& camera);

    bool Holds(const Vector3& one, const Vector3& other) const;
    // How far the two lie from the middle, taken together: positive to the left and below, as parts of the screen.
    Vector2 OffsetOf(const Vector3& one, const Vector3& other) const;
    // By how much the ground in the middle has to move until the place has come in from the edge.
    Vector3 ShiftTowards(const Vector3& place) const;

private:
    const Platform::Camera& m_camera;
    Platform::Rect m_area;  // in parts of the screen
};

}  // namespace Korrin::Client
