// What stands on a hex: a base, a mine, an outpost or a headquarters, with its shield and the labels over it. It wears
// its owner's colour. From far away its marker, a POIMini3D, is seen in its place.
//
// The map takes both from the pools, and puts them back when nothing stands there any more.
#pragma once
#include <memory>
#include <string>

#include "Client/core/Names.h"
#include "Engine/Core/values/HexPos.h"
#include "Utils/scenes/BLWPoolInterface.h"

namespace Korrin::Client {

class POIMini3D;
class POIUI;

class POI3D : public Component, public Brellow::Utils::BLWPoolInterface {
public:
    static void Describe(Description<POI3D>& is);

    // For another point: asks the map's screen for the labels of its kind. UpdatePOI fills them.
    void Init(std::shared_ptr<Rules::POI> poi, POIMini3D& marker);
    void UpdatePOI(std::shared_ptr<Rules::POI> poi);  // its first state, or a new one

    // None once it is back in the pool.
    const std::shared_ptr<Rules::POI>& POI() const { return m_poi; }
    POIMini3D* Marker() const { return m_poiMini3D.Get(); }

    void Alloc() override {}
    void Dealloc() override;

private:
    Ref<Object> m_root;
    std::shared_ptr<const Template> m_shieldPrefab;
    std::shared_ptr<const Template> m_outpostShieldPrefab;

    std::shared_ptr<Rules::POI> m_poi;
    Ref<POIMini3D> m_poiMini3D;
    Ref<Object> m_prop;
    Ref<Object> m_shieldEffect;
    Ref<POIUI> m_poiUI;
    Ref<POIUI> m_combatUI;
};

}  // namespace Korrin::Client
