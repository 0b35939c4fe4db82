#include "Utils/motion/BLWTween.h"

#include <utility>

#include "Platform/scene/Animations.h"
#include "Platform/scene/Stage.h"
#include "Utils/motion/TweenRun.h"

namespace Brellow::Utils {

using Korrin::Platform::Stage;

void BLWTween::Describe(Description<BLWTween>& is) {
    is.Field("m_id", &BLWTween::m_id);
    is.Field("m_target", &BLWTween::m_target);
    is.Field("m_startAutomatically", &BLWTween::m_startAutomatically);
    is.Field("m_swapFromTo", &BLWTween::m_swapFromTo);
    is.Field("m_previewEndState", &BLWTween::m_previewEndState);
    is.Field("m_tween", &BLWTween::m_tween);
    is.Field("m_startMethod", &BLWTween::m_startMethod);
    is.Field("m_endMethod", &BLWTween::m_endMethod);
    is.Operation("Tween", &BLWTween::Tween);
    is.Operation("TweenToStop", &BLWTween::TweenToStop);
    is.Operation("DestroyObject", &BLWTween::DestroyObject);
}

void BLWTween::FindTarget() {
    if (!m_target) m_target = &Owner();
}

// ---- playing ----

void BLWTween::Tween() { Start(true); }
void BLWTween::TweenToStop() { Start(false); }
void BLWTween::DestroyObject() { Owner().Destroy(); }

void BLWTween::Start(bool tell) {
    if (std::exchange(m_isStarting, true)) return;
    FindTarget();
    m_wasEnabled = IsEnabled();
    SetEnabled(true);
    if (tell) m_startMethod.Raise();
    m_isStarting = false;
    StartTween({.record = m_tween,
                .object = m_target,
                .player = this,
                .component = this,
                .swapFromTo = m_swapFromTo,
                .end = [this] { m_endMethod.Raise(); }});
}

void BLWTween::OnEnable() {
    if (m_startAutomatically) Start(true);
}

void BLWTween::OnDisable() {
    Stage::Current().Tweens().CancelAll(Owner());
    Stage::Current().Tweens().CancelPlayedBy(*this);
}

// ---- many at once ----

void BLWTween::TweenNamed(const Object* object, std::string_view id) {
    if (!object || id.empty()) return;
    for (BLWTween* tween : object->FindAll<BLWTween>())
        if (tween->m_id == id) tween->Tween();
}

void BLWTween::TweenNamedInChildren(const Object* object, std::string_view id) {
    if (!object || id.empty()) return;
    for (BLWTween* tween : object->FindAllBelow<BLWTween>())
        if (tween->m_id == id) tween->Tween();
}

void BLWTween::StartTweensInChildren(const Object* object) {
    if (!object) return;
    for (BLWTween* tween : object->FindAllBelow<BLWTween>(Among::All)) tween->Tween();
}

void BLWTween::StopTweensInChildren(const Object* object) {
    if (!object) return;
    for (BLWTween* tween : object->FindAllBelow<BLWTween>(Among::All)) {
        const Ref<Object> own = &tween->Owner();
        if (const Ref<Object> animated = tween->m_target == own ? own : tween->m_tweenGO)
            Stage::Current().Tweens().CancelAll(*animated);
        Stage::Current().Tweens().CancelPlayedBy(*tween);  // of a text or picture below
    }
}

}  // namespace Brellow::Utils
