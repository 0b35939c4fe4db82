// What floats over something on the map: it follows it on the screen, and shrinks with the distance.
#pragma once
#include "Client/core/Names.h"

namespace Korrin::Client {

class CameraManager;

class MapOverlay : public Component {
public:
    static void Describe(Description<MapOverlay>& is);

    // By the zoom; for all of them, once a frame and before they place themselves.
    static void SetStaticScale(const CameraManager& camera);

protected:
    void Hide();
    // Shows it over a place of the world. False when that lies behind the camera: then it is hidden.
    bool ShowAt(const Vector3& world);
    // In pixels; z is the depth.
    static Vector3 ScreenPoint(const Vector3& world);

private:
    void SetShown(bool shown);

    Ref<Object> m_container;  // what is hidden and scaled
};

}  // namespace Korrin::Client
