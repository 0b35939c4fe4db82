// What floats over a point of interest: a label over each base, mine and outpost, a mark over each combat. It stays
// over its point while the camera moves.
//
// MapScreen takes it from the pools and gives it back; the point's POI3D keeps it in between, and fills it whenever the
// point has changed.
#pragma once
#include <string>
#include <string_view>

#include "Base/Enum.h"
#include "Client/core/Names.h"

namespace Korrin::Client {

class CameraManager;
class POI3D;

class POIUI : public Component {
public:
    KORRIN_MEMBER_ENUM(POIUI_Type, Base = 0, MininingSpot = 1, Outpost = 2, Combat = 3, Invalid = 4)

    static void Describe(Description<POIUI>& is);

    static void SetStaticScale(const CameraManager& camera);  // of all of them, once a frame

    void Init(POI3D& poi3D, std::string_view layout);  // blank until it is filled
    void SetActiveLayout(std::string_view layout) { m_activeLayout = layout; }

    virtual POIUI_Type GetUIType() const { return POIUI_Type::Invalid; }
    virtual int GetPOIRootIndex() const { return 0; }  // among the map screen's roots
    virtual void Fill() {}                             // from the game's state

    void OnLateFrame() override;  // the camera stands still by then

protected:
    virtual void UpdateUI() {}  // what changes by itself

    Ref<POI3D> m_poi3D;
    std::string m_activeLayout;

private:
    Ref<Object> m_container;
};

}  // namespace Korrin::Client
