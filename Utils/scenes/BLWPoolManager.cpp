#include "Utils/scenes/BLWPoolManager.h"

#include <algorithm>

#include "Base/Log.h"
#include "Platform/scene/templates/Resources.h"
#include "Utils/scenes/BLWPoolInterface.h"

namespace Brellow::Utils {

using Korrin::Log;
using Korrin::LogLevel;

// ---- pools ----

int BLWPoolManager::GetPoolID(const std::shared_ptr<const Template>& from) {
    const auto known = std::ranges::find(m_pool, from, &BLWPool::poolTemplate);
    return known != m_pool.end() ? static_cast<int>(known - m_pool.begin()) : AddPool(from, "");
}

int BLWPoolManager::GetPoolID(std::string_view templateName) {
    const auto known = std::ranges::find(m_pool, templateName, &BLWPool::templateName);
    if (known != m_pool.end()) return static_cast<int>(known - m_pool.begin());
    return AddPool(Korrin::Platform::Resources::LoadTemplate(templateName), templateName);
}

int BLWPoolManager::AddPool(std::shared_ptr<const Template> from, std::string_view name) {
    if (m_availableIDs.empty()) {
        m_availableIDs.push_back(static_cast<int>(m_pool.size()));
        m_pool.emplace_back();
    }
    const int id = m_availableIDs.back();
    m_availableIDs.pop_back();
    BLWPool& pool = m_pool.at(id);
    pool.poolTemplate = std::move(from);
    pool.templateName = name;
    return id;
}

void BLWPoolManager::RemovePool(int poolId) {
    DeallocUnused(poolId);
    BLWPool& pool = m_pool.at(poolId);
    for (const auto& [id, object] : pool.usedPool) {
        m_poolIDs.erase(id);
        if (object) object->Destroy();
    }
    std::erase_if(m_ids, [poolId](const auto& entry) { return entry.second == poolId; });
    pool = {};
    m_availableIDs.push_back(poolId);
}

void BLWPoolManager::GarbageCollect() {
    for (int id = 0; id < static_cast<int>(m_pool.size()); ++id) DeallocUnused(id);
    for (BLWPool& pool : m_pool)
        std::erase_if(pool.usedPool, [this](const auto& used) { return !used.second && m_poolIDs.erase(used.first); });
}

void BLWPoolManager::DeallocUnused(int poolId) {
    for (const Ref<Object>& object : std::exchange(m_pool.at(poolId).unusedPool, {}))
        if (object) object->Destroy();
}

// ---- handing out ----

Object* BLWPoolManager::AllocPoolObject(const std::shared_ptr<const Template>& from, Object* root) {
    const auto known = m_ids.find(from.get());
    const int id = known != m_ids.end() ? known->second : m_ids[from.get()] = GetPoolID(from);
    return AllocPoolObject(id, root);
}

Object* BLWPoolManager::AllocPoolObject(std::string_view templateName, int* poolId) {
    *poolId = GetPoolID(templateName);
    return AllocPoolObject(*poolId);
}

Object* BLWPoolManager::AllocPoolObject(int poolId, Object* root) {
    BLWPool& pool = m_pool.at(poolId);
    Object* object = nullptr;
    while (!object && !pool.unusedPool.empty()) {
        object = pool.unusedPool.front().Get();
        pool.unusedPool.pop_front();
        if (!object)
            Log(LogLevel::Error, "The pool of {template} held an object that is gone", pool.poolTemplate->Path());
    }
    if (object) {
        if (root) object->SetParent(root);
        object->SetActive(true);
    } else {
        object = Object::Create(pool.poolTemplate, root);
        if (!object) return nullptr;
    }
    m_pool.at(poolId).usedPool[object->Id()] = object;  // waking may have made another pool
    m_poolIDs[object->Id()] = poolId;
    if (auto* hook = object->Find<BLWPoolInterface>()) hook->Alloc();
    return object;
}

// ---- taking back ----

void BLWPoolManager::DeallocPoolObject(Object* object, Object* root) {
    if (!MayTakeBack(object)) return;
    Park(*object, root);
    const auto known = m_poolIDs.find(object->Id());
    if (known == m_poolIDs.end()) {
        Log(LogLevel::Error, "DeallocPoolObject: Pooled object not found: {path}", object->Path());
        return object->Destroy();
    }
    TakeBack(known->second, *object);
}

void BLWPoolManager::DeallocPoolObject(int poolId, Object* object) {
    if (!MayTakeBack(object)) return;
    Park(*object, nullptr);
    TakeBack(poolId, *object);
}

// What waits in a pool already would be handed out to two.
bool BLWPoolManager::MayTakeBack(const Object* object) const {
    if (!object) {
        Log(LogLevel::Warning, "DeallocPoolObject: There is no object to take back");
        return false;
    }
    const auto holds = [&](const BLWPool& pool) {
        return std::ranges::any_of(pool.unusedPool, [&](const Ref<Object>& other) { return other.Get() == object; });
    };
    if (m_poolIDs.contains(object->Id()) || std::ranges::none_of(m_pool, holds)) return true;
    Log(LogLevel::Error, "DeallocPoolObject: It was taken back already: {path}", object->Path());
    return false;
}

void BLWPoolManager::Park(Object& object, Object* root) {
    if (auto* hook = object.Find<BLWPoolInterface>()) hook->Dealloc();
    object.SetActive(false);
    if (root) object.SetParent(root);
}

void BLWPoolManager::TakeBack(int poolId, Object& object) {
    m_pool.at(poolId).usedPool.erase(object.Id());
    m_pool.at(poolId).unusedPool.emplace_back(&object);
    m_poolIDs.erase(object.Id());
}

}  // namespace Brellow::Utils
