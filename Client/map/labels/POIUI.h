// What floats over a point of interest: a label over each base, mine and outpost, a mark over each combat.
//
// MapLabels takes it from the pools and gives it back; the point's POI3D keeps it in between, and fills it whenever the
// point has changed. Fill sets all that is seen: it may have been another point's before.
#pragma once
#include <cstdint>
#include <optional>
#include <string_view>

#include "Base/Enum.h"
#include "Client/map/labels/MapOverlay.h"
#include "Platform/scene/values/Color.h"

namespace Korrin::Client {

class POI3D;

class POIUI : public MapOverlay {
public:
    KORRIN_MEMBER_ENUM(POIUI_Type, Base = 0, MininingSpot = 1, Outpost = 2, Combat = 3, Invalid = 4)

    static void Describe(Description<POIUI>& is);

    void Init(POI3D& poi3D, std::string_view layout);
    void SetActiveLayout(std::string_view layout);

    virtual POIUI_Type GetUIType() const { return POIUI_Type::Invalid; }
    virtual int GetPOIRootIndex() const { return 0; }  // among the roots of MapLabels
    virtual void Fill() {}                             // from the game's state

    void OnLateFrame() override;  // the camera stands still by then

protected:
    virtual void UpdateUI() {}  // what changes by itself

    POI3D& Point() const { return *m_poi3D; }
    const Rules::POI& POI() const;
    const Rules::Player* Occupier() const;                        // none when nobody is there, or somebody unknown
    Color GuildColor(std::optional<std::int64_t> guildId) const;  // neutral for none and for an unknown one
    // Puts a part of the label over the point: at a height in the world, and so many pixels more.
    void PlaceAbove(Object& part, float height, float pixels = 0) const;

private:
    Ref<BLWLayout> m_layout;
    Color m_neutralColor;
    Ref<POI3D> m_poi3D;
    Vector3 m_uiPosition;  // from the point, in the world
};

}  // namespace Korrin::Client
