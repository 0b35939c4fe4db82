// Changes values of objects over time:
//
//     Animations& tweens = Stage::Current().Tweens();
//     tweens.Move(popup, {0, 40}, 0.18f, Place::Anchored).Eased(Ease::OutCubic);
//     tweens.Fade(popup, image, 0, 0.12f).Delayed(2).Then([this] { Hide(); });
//
// They run on active and inactive objects alike; those of a destroyed object end without a word. Each step comes after
// the frame steps and routines.
#pragma once
#include <functional>
#include <memory>
#include <vector>

#include "Platform/scene/Ref.h"
#include "Platform/scene/canvas/Tinted.h"
#include "Platform/scene/values/Curve.h"
#include "Platform/scene/values/Ease.h"
#include "Platform/scene/values/Vector.h"

namespace Korrin::Platform {

class CanvasGroup;
class Component;
class FrameTime;
class Object;

enum class Place { World, Local, Anchored };  // Anchored: of the UI rectangle; an object without one moves in the world
enum Axes { X = 1, Y = 2, Z = 4, XYZ = 7 };   // the others keep whatever value they have

// One running animation. Set it up in the statement that made it; the reference does not last.
class Animation {
public:
    using Value = Vector4;
    using Read = std::function<Value()>;
    using Write = std::function<void(const Value&)>;

    Animation& From(const Value& start);  // else from what is there when it begins
    Animation& From(float start) { return From({start, start, start, start}); }
    Animation& Reversed();  // from the end to the start
    Animation& Unscaled();  // on real time, whatever the scene's pace
    Animation& Eased(Ease ease);
    Animation& Eased(Curve curve);  // from (0, 0) to (1, 1)
    Animation& Delayed(float seconds);
    Animation& Repeated(int times);                // so many runs in all; -1 = for ever
    Animation& ThereAndBack(int times);            // so many round trips; -1 = for ever
    Animation& Then(std::function<void()> done);   // after the last run; not when it is cancelled
    Animation& PlayedBy(const Component& player);  // who can end it without knowing what it animates

private:
    friend class Animations;
    Animation(Object& target, const Value& end, float seconds, Read read, Write write);
    bool GoOn(float seconds);  // false at its end
    void Show(float progress);

    Ref<Object> m_target;
    LifeId m_player = 0;
    Read m_read;
    Write m_write;
    Value m_start, m_end;
    bool m_hasStart = false, m_reversed = false, m_unscaled = false, m_returns = false;
    bool m_begun = false, m_cancelled = false;
    float m_duration;
    float m_elapsed = 0;  // negative during the delay
    int m_runsLeft = 1;   // -1 = no end
    Ease m_ease = Ease::Linear;
    Curve m_curve;
    std::function<void()> m_done;
};

class Animations {
public:
    explicit Animations(const FrameTime& time) : m_time(time) {}

    Animation& Move(Object& object, const Vector3& to, float seconds, Place place = Place::World, Axes axes = XYZ);
    Animation& Scale(Object& object, const Vector3& to, float seconds, Axes axes = XYZ);
    Animation& Turn(Object& object, const Vector3& axis, float degrees,
                    float seconds);  // by so much, about its own axis
    // The colour, or its alpha alone, of an image, a label or whatever an object is drawn with in the world.
    Animation& Recolor(Object& object, Tinted& drawn, const Color& to, float seconds);
    Animation& Fade(Object& object, Tinted& drawn, float alpha, float seconds);
    Animation& Fade(CanvasGroup& group, float alpha, float seconds);
    // Smoothly through the points, but for the first and the last one: these only steer the curve's ends.
    Animation& MoveAlong(Object& object, std::vector<Vector3> points, float seconds);
    // Any other value.
    Animation& Change(Object& target, const Vector4& to, float seconds, Animation::Read read, Animation::Write write);

    void CancelAll(const Object& object);          // at once, where they are; nothing is called
    void CancelPlayedBy(const Component& player);  // likewise
    bool IsAnimated(const Object& object) const;

    void GoOn();  // once a frame

private:
    const FrameTime& m_time;
    std::vector<std::unique_ptr<Animation>> m_running;
};

}  // namespace Korrin::Platform
