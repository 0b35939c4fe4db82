// What floats over something on the map: it follows it on the screen, and shrinks with the distance.
#pragma once
#include <span>

#include "Client/core/Names.h"
#include "Platform/scene/values/Rect.h"

namespace Korrin::Client {

class CameraManager;

class MapOverlay : public Component {
public:
    static void Describe(Description<MapOverlay>& is);
    void OnWake() override;

    // By the zoom; for all of them, once a frame and before they place themselves.
    static void SetStaticScale(const CameraManager& camera);

    // ---- for MapLabels: who stands where. In pixels ----
    virtual bool IsOwn() const { return false; }  // it belongs to the player
    bool HasPlate() const { return static_cast<bool>(m_plate); }
    bool IsPlateSeen() const;
    // Moves the plate softly to where it covers none of these, and answers where that is.
    Platform::Rect GiveWay(std::span<const Platform::Rect> taken);

    void OnEnable() override { m_isNew = true; }

protected:
    void Hide();
    // Shows it over a place of the world. False when that lies behind the camera: then it is hidden.
    bool ShowAt(const Vector3& world);
    // In pixels; z is the depth.
    static Vector3 ScreenPoint(const Vector3& world);

private:
    void SetShown(bool shown);

    Ref<Object> m_container;  // what is hidden and scaled
    Ref<UiRect> m_plate;      // the part of it that gives way to others; none stays where it is
    float m_restY = 0;        // of the plate, in its parent, while nobody is in its way
    float m_shift = 0;        // from there, in pixels
    bool m_isNew = true;      // nobody has seen it yet where it was
};

}  // namespace Korrin::Client
