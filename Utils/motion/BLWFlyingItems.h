// Lets small icons fly from where something was collected to its counter: each along a curve of its own.
//
//     auto* items = m_flyingItems->GetNewObject<BLWFlyingItems>();
//     items->Init(building, "t_rss_a", icon);
//     items->Spawn(8);
#pragma once
#include <memory>
#include <string>
#include <vector>

#include "Platform/scene/Routine.h"
#include "Utils/motion/BLWUITarget.h"

namespace Brellow::Utils {

class BLWFlyingItems : public Component {
public:
    using TemplatePtr = std::shared_ptr<const Template>;

    static void Describe(Description<BLWFlyingItems>& is);

    // From where, to which BLWUITarget, and what flies.
    void Init(const Object& source, std::string targetId, TemplatePtr itemTemplate);
    // While a run is going on it makes so many more of the same. Nothing flies from where nothing is seen.
    void Spawn(int count);
    bool IsActive() const;  // also while items are in flight

    void OnEnable() override;
    void OnFrame() override;
    void OnDisable() override { Kill(); }

private:
    Korrin::Platform::Routine SpawnItems();
    void Fly(Object& item, const Object& target);
    void Fade(Object& item, float flightTime) const;
    void End(Object& item);
    void Kill();

    std::string m_targetId;
    std::string m_rootId;  // the BLWUITarget below which items are made; offsets and bend are parts of its size
    int m_num = 0;         // how many fly when it is enabled
    std::vector<TemplatePtr> m_itemTemplates;  // each item is one of them, by chance
    float m_spawnTime = 1;                     // over which a run's items are made
    float m_timeMin = 1, m_timeMax = 1;        // of a flight
    Vector2 m_startRndMin, m_startRndMax;
    Vector2 m_endRndMin, m_endRndMax;
    float m_fadeInTime = 0;
    float m_fadeOutTime = 0;
    float m_bendPoint = 0.4f;            // the part of the way at which a path is bent
    float m_bendMin = 0, m_bendMax = 0;  // to the left, seen along the way
    bool m_useAnimationCurve = false;
    Korrin::Platform::Curve m_ease;

    int m_numToSpawn = 0;
    std::vector<TemplatePtr> m_spawnedTemplates;
    Ref<BLWUITarget> m_root;
    std::vector<Ref<Object>> m_active;  // in flight
    bool m_spawning = false;
};

}  // namespace Brellow::Utils
