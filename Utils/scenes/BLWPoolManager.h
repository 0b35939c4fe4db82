// Hands out copies of a template and takes them back, so that a scrolling map makes and destroys nothing:
//
//     Object* base = BLWPoolManager::Instance()->AllocPoolObject(baseTemplate, &map);
//     BLWPoolManager::Instance()->DeallocPoolObject(base, &PoolReserve::Instance()->Owner());
//
// There is one pool for each template. A copy that comes back is inactive until it is handed out again; one that was
// destroyed while it waited is reported and left out.
#pragma once
#include <deque>
#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "Utils/scenes/SingletonBehaviour.h"

namespace Brellow::Utils {

class BLWPoolManager : public SingletonPersistentBehaviour<BLWPoolManager> {
public:
    // Without a root: a new copy lies at the top of the active scene, a reused one where it was parked.
    Object* AllocPoolObject(const std::shared_ptr<const Template>& from, Object* root = nullptr);
    Object* AllocPoolObject(std::string_view templateName, int* poolId);
    Object* AllocPoolObject(int poolId, Object* root = nullptr);

    // Parks the object below the root, or where it is. One that no pool has handed out is reported and destroyed.
    void DeallocPoolObject(Object* object, Object* root = nullptr);
    void DeallocPoolObject(int poolId, Object* object);

    // Of the pool for this template, which is made when there is none.
    int GetPoolID(const std::shared_ptr<const Template>& from);
    int GetPoolID(std::string_view templateName);

    void RemovePool(int poolId);  // with all its objects, also those that are handed out
    void GarbageCollect();        // destroys what is parked, and forgets what went with its scene
    void DeallocUnused(int poolId);

private:
    struct BLWPool {
        std::shared_ptr<const Template> poolTemplate;
        std::string templateName;  // empty when it was made for a template itself
        std::deque<Ref<Object>> unusedPool;
        std::unordered_map<LifeId, Ref<Object>> usedPool;
    };
    int AddPool(std::shared_ptr<const Template> from, std::string_view name);
    bool MayTakeBack(const Object* object) const;
    static void Park(Object& object, Object* root);
    void TakeBack(int poolId, Object& object);

    std::vector<BLWPool> m_pool;      // by pool id
    std::vector<int> m_availableIDs;  // of removed pools; the last one is reused first
    std::unordered_map<const Template*, int> m_ids;
    std::unordered_map<LifeId, int> m_poolIDs;  // of the objects that are handed out
};

}  // namespace Brellow::Utils
