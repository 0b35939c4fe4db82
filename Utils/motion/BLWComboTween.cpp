#include "Utils/motion/BLWComboTween.h"

#include <algorithm>
#include <map>
#include <utility>

#include "Base/Log.h"
#include "Platform/scene/Animations.h"
#include "Platform/scene/Stage.h"
#include "Platform/scene/templates/Resources.h"
#include "Utils/motion/TweenRun.h"

namespace Brellow::Utils {

namespace Resources = Korrin::Platform::Resources;

void BLWComboTweenTemplate::Describe(Description<BLWComboTweenTemplate>& is) {
    is.Field("StartAutomatically", &BLWComboTweenTemplate::StartAutomatically);
    is.Field("Tweens", &BLWComboTweenTemplate::Tweens);
}

void BLWComboTween::Describe(Description<BLWComboTween>& is) {
    is.Field("m_id", &BLWComboTween::m_id);
    is.Field("m_templateName", &BLWComboTween::m_templateName);
    is.Field("m_swapFromTo", &BLWComboTween::m_swapFromTo);
    is.Field("m_timeMultiplier", &BLWComboTween::m_timeMultiplier);
    is.Field("m_additionalInitialDelay", &BLWComboTween::m_additionalInitialDelay);
    is.Field("m_startMethod", &BLWComboTween::m_startMethod);
    is.Field("m_endMethdod", &BLWComboTween::m_endMethdod);
    is.Operation("Tween", &BLWComboTween::Tween);
    is.Operation("TweenInverse", &BLWComboTween::TweenInverse);
    is.Operation("DestroyObject", &BLWComboTween::DestroyObject);
}

// ---- the templates ----

namespace {

using Templates = std::map<std::string, std::shared_ptr<const BLWComboTweenTemplate>, std::less<>>;

void LoadAll(Templates& templates) {
    for (const std::string& path : Resources::List("BLWComboTweens")) {
        const auto loaded = std::make_shared<BLWComboTweenTemplate>();
        if (Resources::LoadRecord(path, *loaded)) templates[path.substr(path.find('/') + 1)] = loaded;
    }
}

std::shared_ptr<const BLWComboTweenTemplate> FindTemplate(const std::string& name) {
    static Templates templates;
    if (!templates.contains(name)) LoadAll(templates);
    if (const auto found = templates.find(name); found != templates.end()) return found->second;
    Korrin::Log(Korrin::LogLevel::Error, "BLWComboTween template missing: {name}", name);
    return nullptr;
}

bool HasEnd(const BLWTweenParams& record) {
    return record.LoopType == BLWTweenLoopType::Disable || record.LoopCount > 0;
}

}  // namespace

// ---- playing ----

void BLWComboTween::Play(bool swapFromTo, bool forced, float delayMultiplier) {
    const auto played = m_templateName.empty() ? nullptr : FindTemplate(m_templateName);
    if (!played || !(forced || played->StartAutomatically) || std::exchange(m_isStarting, true)) return;
    SetEnabled(true);
    m_startMethod.Raise();

    const auto toComplete = std::make_shared<int>(0);
    const auto complete = [self = Ref<BLWComboTween>(this), toComplete] {
        if (--*toComplete == 0 && self) self->m_endMethdod.Raise();
    };
    for (const BLWTweenParams& record : played->Tweens) {
        TweenRun run{.record = record, .object = &Owner(), .player = this, .swapFromTo = swapFromTo};
        run.timeMultiplier = m_timeMultiplier;
        run.additionalDelay = m_additionalInitialDelay * delayMultiplier;
        if (HasEnd(record)) run.end = complete;
        if (StartTween(run) && HasEnd(record)) ++*toComplete;
    }
    if (*toComplete == 0 && std::ranges::any_of(played->Tweens, HasEnd)) m_endMethdod.Raise();
    m_isStarting = false;
}

void BLWComboTween::Tween() { Play(m_swapFromTo, true, 1); }
void BLWComboTween::TweenInverse() { Play(!m_swapFromTo, true, 1); }
void BLWComboTween::DestroyObject() { Owner().Destroy(); }

void BLWComboTween::OnEnable() { Play(m_swapFromTo, false, 1); }

void BLWComboTween::OnDisable() {
    auto& tweens = Korrin::Platform::Stage::Current().Tweens();
    tweens.CancelAll(Owner());
    tweens.CancelPlayedBy(*this);
}

void BLWComboTween::TweenNamed(const Object* object, std::string_view id) {
    if (!object || id.empty()) return;
    for (BLWComboTween* tween : object->FindAll<BLWComboTween>())
        if (tween->m_id == id) tween->Tween();
}

void BLWComboTween::InternalTweenRecursively() {
    if (std::exchange(m_isInChain, true)) return;
    Play(m_swapFromTo, true, 0);
    for (const auto* event : {&m_startMethod, &m_endMethdod})
        for (Component* target : event->Targets())
            if (auto* next = dynamic_cast<BLWComboTween*>(target)) next->InternalTweenRecursively();
    m_isInChain = false;
}

}  // namespace Brellow::Utils
