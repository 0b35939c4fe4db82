#include "Utils/motion/TweenRun.h"

#include <algorithm>
#include <memory>

#include "Platform/scene/Animations.h"
#include "Platform/scene/Stage.h"
#include "Platform/scene/canvas/Canvas.h"
#include "Platform/scene/canvas/CanvasGroup.h"
#include "Platform/scene/canvas/Image.h"
#include "Platform/scene/canvas/Label.h"
#include "Utils/BLWEngineUtils.h"
#include "Utils/motion/BLWTween.h"

namespace Brellow::Utils {

using Korrin::Platform::Animation;
using Korrin::Platform::Animations;
using Korrin::Platform::Axes;
using Korrin::Platform::Canvas;
using Korrin::Platform::CanvasGroup;
using Korrin::Platform::Ease;
using Korrin::Platform::Image;
using Korrin::Platform::Label;
using Korrin::Platform::Place;
using Korrin::Platform::Rotation;
using Korrin::Platform::Stage;
using Korrin::Platform::Tinted;
using enum BLWTweenType;

namespace {

// ---- from where to where ----

struct Way {
    Vector4 start, end;
};

bool UsesAllParts(BLWTweenType type) {
    constexpr BLWTweenType Types[] = {Color,   ColorImage,   ScaleX,   ScaleY,       ScaleZ,
                                      MoveXYZ, MoveLocalXYZ, ScaleXYZ, RotateAroundZ};
    return std::ranges::count(Types, type) > 0;
}

const UiRect* ReferenceRect(const BLWTweenParams& record, const Object& object) {
    switch (record.Units) {
        case BLWTweenUnits::PercentageFromParent:
            return object.Parent() ? object.Parent()->Rect() : nullptr;
        case BLWTweenUnits::PercentageFromScreen: {
            const auto* const canvas = object.FindAbove<Canvas>();
            return canvas ? canvas->Owner().Rect() : nullptr;
        }
        case BLWTweenUnits::PercentageFromRectTransform:
            return record.RootRectTransform.Get();
        default:
            return nullptr;
    }
}

Vector4 InUnits(const Vector4& value, BLWTweenType type, const Rect& reference) {
    const float x = reference.x + reference.width * value.x, y = reference.y + reference.height * value.y;
    if (type == MoveX) return {x, x, x, x};
    if (type == MoveY) return {y, y, y, y};
    return type == MoveXYZ ? Vector4{x, y, 0, 0} : value;
}

Way WayOf(const TweenRun& run) {
    const BLWTweenParams& record = run.record;
    using BLWEngineUtils::RandomRangeVector4;
    Way way{record.RandomFromRange ? RandomRangeVector4(record.RandomFromMin, record.RandomFromMax) : record.From,
            record.RandomToRange ? RandomRangeVector4(record.RandomToMin, record.RandomToMax) : record.To};
    if (run.swapFromTo) std::swap(way.start, way.end);
    if (!UsesAllParts(record.Type))
        for (Vector4* value : {&way.start, &way.end}) *value = {value->x, value->x, value->x, value->x};
    if (const UiRect* reference = ReferenceRect(record, *run.object))
        for (Vector4* value : {&way.start, &way.end}) *value = InUnits(*value, record.Type, reference->Own());
    return way;
}

// ---- what is animated ----

class Maker {
public:
    Maker(const TweenRun& run)
        : m_run(run), m_object(*run.object), m_way(WayOf(run)), m_time(run.record.Time / run.timeMultiplier) {}

    Animation* Make() {
        switch (m_run.record.Type) {
            case None:
                return nullptr;
            case MoveX:
                return Move(Place::Anchored, Axes::X);
            case MoveY:
                return Move(Place::Anchored, Axes::Y);
            case MoveZ:
                return Move(Place::Anchored, Axes::Z);
            case MoveXYZ:
                return Move(Place::Anchored, Axes::XYZ);
            case MoveLocalX:
                return Move(Place::Local, Axes::X);
            case MoveLocalY:
                return Move(Place::Local, Axes::Y);
            case MoveLocalZ:
                return Move(Place::Local, Axes::Z);
            case MoveLocalXYZ:
                return Move(Place::Local, Axes::XYZ);
            case ScaleX:
                return Scale(Axes::X);
            case ScaleY:
                return Scale(Axes::Y);
            case ScaleZ:
                return Scale(Axes::Z);
            case ScaleFactor:
            case ScaleXYZ:
                return Scale(Axes::XYZ);
            case Alpha:
                return Fade(m_object.Find<CanvasGroup>(), m_object.Find<Tinted>());
            case AlphaCanvasGroup:
                return Fade(m_object.FindBelow<CanvasGroup>(Among::All), m_object.Find<Tinted>());
            case AlphaImage:
                return Fade(nullptr, FirstImage());
            case TextAlpha:
            case TextLabelAlpha:
                if (auto* text = m_object.FindBelow<Label>(Among::All)) return Fade(nullptr, text);
                return nullptr;
            case BLWTweenType::Color:
                return Recolor(m_object.Find<Tinted>());
            case ColorImage:
                return Recolor(FirstImage());
            case RotateAroundZ:
                return Turn();
        }
        return nullptr;
    }

private:
    static Animations& Tweens() { return Stage::Current().Tweens(); }
    static Vector3 Cut(const Vector4& value) { return {value.x, value.y, value.z}; }

    Animation* Begin(Animation& animation, const Object& animated, bool hasStart) {
        if (hasStart) animation.From(m_way.start);
        if (m_run.component) m_run.component->SetTweenGO(animated);
        return &animation;
    }
    Animation* Move(Place place, Axes axes) {
        return Begin(Tweens().Move(m_object, Cut(m_way.end), m_time, place, axes), m_object, m_run.record.SetFrom);
    }
    Animation* Scale(Axes axes) {
        return Begin(Tweens().Scale(m_object, Cut(m_way.end), m_time, axes), m_object, m_run.record.SetFrom);
    }
    Animation* Turn() {
        const bool isInUi = m_object.Rect() != nullptr, setFrom = m_run.record.SetFrom;
        if (isInUi && setFrom) m_object.SetLocalRotation(Rotation::FromEuler(Cut(m_way.start)));
        return Begin(Tweens().Turn(m_object, {0, 0, 1}, m_way.end.x, m_time), m_object, setFrom && !isInUi);
    }

    Tinted* FirstImage() const {
        if (auto* image = m_object.FindBelow<Image>(Among::All)) return image;
        return m_object.Find<Tinted>();
    }
    static Object& OwnerOf(Tinted& drawn) { return dynamic_cast<Component&>(drawn).Owner(); }

    // A run on something that is not there passes its time and ends all the same.
    Animation* Wait() {
        const auto read = [] { return Vector4(); };
        return &Tweens().Change(m_object, {}, m_time, read, [](const Vector4&) {});
    }
    Animation* Fade(CanvasGroup* group, Tinted* drawn) {
        if (group) {
            if (m_run.record.SetFrom) group->SetAlpha(m_way.start.x);
            return Begin(Tweens().Fade(*group, m_way.end.x, m_time), group->Owner(), true);
        }
        if (!drawn) return Wait();
        Object& owner = OwnerOf(*drawn);
        if (m_run.record.SetFrom) drawn->SetTint(drawn->Tint().WithAlpha(m_way.start.x));
        return Begin(Tweens().Fade(owner, *drawn, m_way.end.x, m_time), owner, true);
    }
    Animation* Recolor(Tinted* drawn) {
        if (!drawn) return Wait();
        Object& owner = OwnerOf(*drawn);
        const Vector4& end = m_way.end;
        return Begin(Tweens().Recolor(owner, *drawn, {end.x, end.y, end.z, end.w}, m_time), owner,
                     m_run.record.SetFrom);
    }

    const TweenRun& m_run;
    Object& m_object;
    Way m_way;
    float m_time;
};

// ---- repeats ----

bool HasPauses(BLWTweenLoopType type) {
    return type == BLWTweenLoopType::LoopDelay || type == BLWTweenLoopType::LoopPingPongDelay ||
           type == BLWTweenLoopType::LoopPingPongDelayDelay;
}

void Repeat(Animation& animation, const BLWTweenParams& record) {
    if (record.LoopCount == 0) return;
    switch (record.LoopType) {
        case BLWTweenLoopType::Loop:
            animation.Repeated(record.LoopCount);
            break;
        case BLWTweenLoopType::LoopPingPong:
            animation.ThereAndBack(record.LoopCount);
            break;
        case BLWTweenLoopType::LoopPingPongDelay:
        case BLWTweenLoopType::LoopPingPongDelayDelay:
            animation.ThereAndBack(1);
            break;
        default:
            break;
    }
}

bool Play(const std::shared_ptr<const TweenRun>& run, float delay, int runsLeft);

// `runsLeft` counts this one; -1 = for ever.
void Finish(const std::shared_ptr<const TweenRun>& run, int runsLeft) {
    const bool hasComponent = run->component.Id() != 0;
    if (hasComponent && !(run->component && run->component->Owner().IsActiveInHierarchy())) return;
    if (HasPauses(run->record.LoopType) && runsLeft != 0) {
        runsLeft = std::max(runsLeft - 1, -1);
        if (runsLeft != 0) {
            Play(run, run->record.LoopDelay, runsLeft);
            return;
        }
    }
    if (run->component) run->component->SetEnabled(run->component->WasEnabled());
    if (run->end) run->end();
}

bool Play(const std::shared_ptr<const TweenRun>& run, float delay, int runsLeft) {
    if (!run->object) return false;
    Animation* const animation = Maker(*run).Make();
    if (!animation) return false;
    if (run->player) animation->PlayedBy(*run->player);
    const BLWTweenParams& record = run->record;
    if (record.IgnoreTimescale) animation->Unscaled();
    if (record.EaseType == Ease::Custom)
        animation->Eased(record.AnimationCurve);
    else
        animation->Eased(record.EaseType);
    Repeat(*animation, record);
    animation->Delayed(delay).Then([run, runsLeft] { Finish(run, runsLeft); });
    return true;
}

}  // namespace

bool StartTween(const TweenRun& run) {
    return Play(std::make_shared<const TweenRun>(run), run.record.InitialDelay + run.additionalDelay,
                run.record.LoopCount);
}

}  // namespace Brellow::Utils
