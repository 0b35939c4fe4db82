// The armies on the map: an Army3D for each that marches, and a line home for each own one that is at a point. Map3D
// calls it.
#pragma once
#include <map>
#include <memory>
#include <optional>

#include "Base/Guid.h"
#include "Client/core/Names.h"
#include "Platform/scene/values/Rect.h"

namespace Korrin::Client {

class Army3D;
class POIArmy3D;

class MapArmies : public Component {
public:
    static void Describe(Description<MapArmies>& is);

    // Takes over which armies have changed, and moves those that are seen. Before the camera, which may follow one.
    void Update();
    // The labels of this player's armies tell his name; without one, all of them.
    void OwnerChanged(std::optional<std::int64_t> playerId);
    // After the camera: shows those whose route crosses what it sees, and the selected one.
    void UpdateVisibility();
    // The view was switched on: forgets all armies if they are not those of the game any more, and looks at each anew.
    void Reset();

    Army3D* Find(const Guid& armyId) const;  // none for one that doesn't march

private:
    template <class View>
    using Views = std::map<Guid, Ref<View>>;

    void UpdateArmy(const Guid& id);
    template <class View>
    static void Show(Views<View>& views, const std::shared_ptr<const Template>& from, Object& root,
                     const Rules::OutArmy& army);
    template <class View>
    static void Remove(Views<View>& views, const Guid& id);

    std::shared_ptr<const Template> m_army3DPrefab, m_poiArmy3DPrefab;
    Ref<Object> m_armiesRoot, m_poiArmiesRoot;

    Views<Army3D> m_armies;
    Views<POIArmy3D> m_poiArmies;
    int m_armiesResetCount = 0;  // of the game's armies, when these were shown
    // What the last look went by. Routes are looked at again only when one of these has changed.
    bool m_looksAnew = true;
    std::int64_t m_seenChanges = -1;  // of the StateMap
    Platform::Rect m_seenGround;
    Ref<Army3D> m_selected;
};

}  // namespace Korrin::Client
