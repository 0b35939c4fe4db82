#include "Utils/motion/BLWFlyingItems.h"

#include <algorithm>

#include "Platform/scene/Animations.h"
#include "Platform/scene/Stage.h"
#include "Platform/scene/canvas/Image.h"
#include "Platform/scene/values/Random.h"

namespace Brellow::Utils {

using Korrin::Platform::Animation;
using Korrin::Platform::Image;
using Korrin::Platform::Routine;
using Korrin::Platform::Seconds;
using Korrin::Platform::Stage;
namespace Random = Korrin::Platform::Random;

void BLWFlyingItems::Describe(Description<BLWFlyingItems>& is) {
    is.Field("m_targetId", &BLWFlyingItems::m_targetId);
    is.Field("m_rootId", &BLWFlyingItems::m_rootId);
    is.Field("m_num", &BLWFlyingItems::m_num);
    is.Field("m_itemTemplates", &BLWFlyingItems::m_itemTemplates);
    is.Field("m_spawnTime", &BLWFlyingItems::m_spawnTime);
    is.Field("m_timeMin", &BLWFlyingItems::m_timeMin);
    is.Field("m_timeMax", &BLWFlyingItems::m_timeMax);
    is.Field("m_startRndMin", &BLWFlyingItems::m_startRndMin);
    is.Field("m_startRndMax", &BLWFlyingItems::m_startRndMax);
    is.Field("m_endRndMin", &BLWFlyingItems::m_endRndMin);
    is.Field("m_endRndMax", &BLWFlyingItems::m_endRndMax);
    is.Field("m_fadeInTime", &BLWFlyingItems::m_fadeInTime);
    is.Field("m_fadeOutTime", &BLWFlyingItems::m_fadeOutTime);
    is.Field("m_bendPoint", &BLWFlyingItems::m_bendPoint);
    is.Field("m_bendMin", &BLWFlyingItems::m_bendMin);
    is.Field("m_bendMax", &BLWFlyingItems::m_bendMax);
    is.Field("m_useAnimationCurve", &BLWFlyingItems::m_useAnimationCurve);
    is.Field("m_ease", &BLWFlyingItems::m_ease);
}

void BLWFlyingItems::Init(const Object& source, std::string targetId, TemplatePtr itemTemplate) {
    Owner().SetPosition(source.Position());
    m_targetId = std::move(targetId);
    m_itemTemplates = {std::move(itemTemplate)};
}

void BLWFlyingItems::OnEnable() {
    if (m_num > 0) Spawn(m_num);
}

void BLWFlyingItems::OnFrame() {
    if (m_root && !m_root->Owner().IsActiveInHierarchy()) Kill();
}

bool BLWFlyingItems::IsActive() const {
    return m_spawning || std::ranges::any_of(m_active, [](const Ref<Object>& item) { return item != nullptr; });
}

// ---- making ----

void BLWFlyingItems::Spawn(int count) {
    if (!IsRunning()) return;
    if (m_spawning) {
        m_numToSpawn += count;
        return;
    }
    m_numToSpawn = count;
    m_spawnedTemplates = m_itemTemplates;
    m_spawning = true;
    StartRoutine(SpawnItems());
}

Routine BLWFlyingItems::SpawnItems() {
    constexpr float Frame = 1 / 60.0f;  // items that are less than that apart come together
    const Ref<BLWUITarget> target = BLWUITarget::GetTarget(m_targetId);
    m_root = BLWUITarget::GetTarget(m_rootId);
    const float delay = m_spawnTime / static_cast<float>(std::max(m_numToSpawn, 1));
    float sinceWait = 0;
    for (int i = 0; i < m_numToSpawn && !m_spawnedTemplates.empty(); ++i) {
        if (!target || !m_root || !m_root->Owner().Rect()) break;
        const int chosen = Random::Below(static_cast<int>(m_spawnedTemplates.size()));
        Object* const item = Object::Create(m_spawnedTemplates[static_cast<std::size_t>(chosen)], &m_root->Owner());
        if (!item) continue;
        if (item->Rect() && m_root && target)  // its waking may have ended them
            Fly(*item, target->Owner());
        else
            item->Destroy();
        sinceWait += delay;
        if (sinceWait <= Frame) continue;
        sinceWait = 0;
        co_await Seconds(delay);
    }
    m_spawning = false;
}

// ---- flying ----

namespace {
Vector2 RandomOffset(Vector2 min, Vector2 max, Vector2 scale) {
    const float x = Random::Between(min.x * scale.x, max.x * scale.x);
    return {x, Random::Between(min.y * scale.y, max.y * scale.y)};
}
}  // namespace

void BLWFlyingItems::Fly(Object& item, const Object& target) {
    const Vector2 size = m_root->Owner().Rect()->Own().Size();
    const Vector2 start = Owner().Position().XY() + RandomOffset(m_startRndMin, m_startRndMax, size);
    const Vector2 end = target.Position().XY() + RandomOffset(m_endRndMin, m_endRndMax, size);
    const Vector3 way = Vector3(end - start).Normalized();
    const float bend = Random::Between(m_bendMin, m_bendMax) * (size.x + size.y) / 2;
    const Vector2 middle = Korrin::Platform::Lerp(start, end, m_bendPoint) + Vector2{-way.y, way.x} * bend;

    m_active.emplace_back(&item);
    item.SetPosition(Vector3(start));
    const float time = Random::Between(m_timeMin, m_timeMax);
    const std::vector<Vector3> path{Vector3(start), Vector3(start), Vector3(middle), Vector3(end), Vector3(end)};
    Animation& flight = Stage::Current().Tweens().MoveAlong(item, path, time);
    flight.Then([this, &item] { End(item); });
    if (m_useAnimationCurve) flight.Eased(m_ease);
    Fade(item, time);
}

void BLWFlyingItems::Fade(Object& item, float flightTime) const {
    constexpr float Shortest = 0.0001f;
    auto* const image = item.Find<Image>();
    if (!image) return;
    if (m_fadeInTime > Shortest) {
        image->SetTint(image->Tint().WithAlpha(0));
        Stage::Current().Tweens().Fade(item, *image, 1, m_fadeInTime).From(0);
    }
    if (m_fadeOutTime > Shortest)
        Stage::Current().Tweens().Fade(item, *image, 0, m_fadeOutTime).Delayed(flightTime - m_fadeOutTime);
}

void BLWFlyingItems::End(Object& item) {
    std::erase(m_active, &item);
    item.Destroy();
}

void BLWFlyingItems::Kill() {
    StopAllRoutines();
    m_spawning = false;
    for (const Ref<Object>& item : std::exchange(m_active, {}))
        if (item) item->Destroy();
    m_root = nullptr;
}

}  // namespace Brellow::Utils
