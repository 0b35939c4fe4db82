// What stands on a hex: a base, a mine, an outpost or a headquarters, with its shield and the labels over it. It wears
// its owner's colour. From far away its marker, a POIMini3D, is seen in its place.
//
// The map takes both from the pools, and puts them back when nothing stands there any more.
#pragma once
#include <memory>

#include "Client/core/Names.h"
#include "Utils/scenes/BLWPoolInterface.h"

namespace Korrin::Client {

class POIMini3D;
class POIUI;

class POI3D : public Component, public Brellow::Utils::BLWPoolInterface {
public:
    static void Describe(Description<POI3D>& is);

    // For another point: takes the label of its kind. UpdatePOI fills it.
    void Init(std::shared_ptr<const Rules::POI> poi, POIMini3D& marker);
    // Its first state, or a new one. Raises CoreError for a point that the configuration doesn't know.
    void UpdatePOI(std::shared_ptr<const Rules::POI> poi, int lodLevel = 0);
    void ForceLOD(int level);  // 0: in all detail

    // None once it is back in the pool.
    const std::shared_ptr<const Rules::POI>& POI() const { return m_poi; }
    POIMini3D* Marker() const { return m_poiMini3D.Get(); }

    void Alloc() override {}
    void Dealloc() override;
    void OnDestroy() override { Dealloc(); }

private:
    void UpdateProp();
    void UpdateShield();
    void ChooseLabel();
    void UpdateLabels();

    Ref<Object> m_root;
    std::shared_ptr<const Template> m_shieldPrefab;
    std::shared_ptr<const Template> m_outpostShieldPrefab;

    std::shared_ptr<const Rules::POI> m_poi;
    Ref<POIMini3D> m_poiMini3D;
    std::shared_ptr<const Template> m_propPrefab;  // what m_prop was made from
    Ref<Object> m_prop;
    Ref<Object> m_shieldEffect;
    Ref<POIUI> m_poiUI;
    Ref<POIUI> m_combatUI;
};

}  // namespace Korrin::Client
