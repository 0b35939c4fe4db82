#include "Platform/scene/Animations.h"

#include <algorithm>

#include "Base/Errors.h"
#include "Base/Numbers.h"
#include "Platform/scene/FrameTime.h"
#include "Platform/scene/Object.h"
#include "Platform/scene/canvas/CanvasGroup.h"
#include "Platform/scene/canvas/UiRect.h"

namespace Korrin::Platform {

// ---- one animation ----

Animation::Animation(Object& target, const Value& end, float seconds, Read read, Write write)
    : m_target(&target),
      m_read(std::move(read)),
      m_write(std::move(write)),
      m_end(end),
      m_duration(seconds > 0 ? seconds : 0) {}

Animation& Animation::From(const Value& start) {
    m_start = start;
    m_hasStart = true;
    return *this;
}
Animation& Animation::Reversed() {
    m_reversed = !m_reversed;
    return *this;
}
Animation& Animation::Unscaled() {
    m_unscaled = true;
    return *this;
}
Animation& Animation::Eased(Ease ease) {
    m_ease = ease;
    return *this;
}
Animation& Animation::Eased(Curve curve) {
    m_ease = Ease::Custom;
    m_curve = std::move(curve);
    return *this;
}
Animation& Animation::Delayed(float seconds) {
    m_elapsed = -std::max(seconds, 0.0f);
    return *this;
}
Animation& Animation::Repeated(int times) {
    m_runsLeft = times;
    return *this;
}
Animation& Animation::ThereAndBack(int times) {
    m_returns = true;
    m_runsLeft = times;
    return *this;
}
Animation& Animation::Then(std::function<void()> done) {
    m_done = std::move(done);
    return *this;
}

Animation& Animation::PlayedBy(const Component& player) {
    m_player = player.Id();
    return *this;
}

void Animation::Show(float progress) {
    const float along = m_reversed ? 1 - progress : progress;
    const float t =
        m_ease == Ease::Custom && !m_curve.Empty() ? m_curve.Evaluate(along) : Platform::Eased(m_ease, along);
    m_write(Lerp(m_start, m_end, t));
}

bool Animation::GoOn(float seconds) {
    m_elapsed += seconds;
    if (m_elapsed < 0) return true;
    if (!std::exchange(m_begun, true)) {
        const Value current = m_read();  // also where the start is given: some remember their beginning there
        if (!m_hasStart) m_start = current;
    }
    const float run = m_returns ? 2 * m_duration : m_duration;
    if (m_elapsed >= run) {
        // One without an end and without a length stays at its end.
        const int runs = run > 0 ? ToInt32(m_elapsed / run) : 1;
        if (m_runsLeft >= 0 && m_runsLeft <= runs) {
            Show(m_returns ? 0 : 1);
            return false;
        }
        if (m_runsLeft > 0) m_runsLeft -= runs;
        if (run > 0) m_elapsed = std::fmod(m_elapsed, run);
    }
    const float progress = m_duration > 0 ? m_elapsed / m_duration : 1;
    Show(progress <= 1 ? progress : 2 - progress);
    return true;
}

// ---- all of them ----

Animation& Animations::Change(Object& target, const Vector4& to, float seconds, Animation::Read read,
                              Animation::Write write) {
    return *m_running.emplace_back(new Animation(target, to, seconds, std::move(read), std::move(write)));
}

void Animations::GoOn() {
    const std::size_t count = m_running.size();  // those that are made meanwhile begin in the next frame
    for (std::size_t i = 0; i < count; ++i) {
        Animation& animation = *m_running[i];
        if (animation.m_cancelled || !animation.m_target) continue;
        const float passed = animation.m_unscaled ? m_time.UnscaledDelta() : m_time.Delta();
        bool goesOn = false;
        const bool succeeded = Guarded("Value animation", [&] { goesOn = animation.GoOn(passed); });
        if (goesOn || animation.m_cancelled) continue;
        animation.m_cancelled = true;
        if (!succeeded) continue;
        if (animation.m_done) Guarded("End of a value animation", animation.m_done);
    }
    std::erase_if(m_running, [](const auto& animation) { return animation->m_cancelled || !animation->m_target; });
}

void Animations::CancelAll(const Object& object) {
    for (const auto& animation : m_running)
        if (animation->m_target.Id() == object.Id()) animation->m_cancelled = true;
}

void Animations::CancelPlayedBy(const Component& player) {
    for (const auto& animation : m_running)
        if (animation->m_player == player.Id()) animation->m_cancelled = true;
}

bool Animations::IsAnimated(const Object& object) const {
    return std::ranges::any_of(m_running, [&](const auto& animation) {
        return !animation->m_cancelled && animation->m_target.Id() == object.Id();
    });
}

// ---- the kinds ----

namespace {

Vector4 Widened(const Vector3& v) { return {v.x, v.y, v.z, 0}; }

Vector3 Merged(const Vector3& current, const Vector4& changed, Axes axes) {
    return {axes & X ? changed.x : current.x, axes & Y ? changed.y : current.y, axes & Z ? changed.z : current.z};
}

// A function pair over one property of an object, of which only some axes change.
template <class Get, class Set>
Animation& ChangeVector(Animations& all, Object& object, const Vector3& to, float seconds, Axes axes, Get get,
                        Set set) {
    return all.Change(
        object, Widened(to), seconds, [&object, get] { return Widened(get(object)); },
        [&object, get, set, axes](const Vector4& value) { set(object, Merged(get(object), value, axes)); });
}

}  // namespace

Animation& Animations::Move(Object& object, const Vector3& to, float seconds, Place place, Axes axes) {
    if (place == Place::Anchored && object.Rect())
        return ChangeVector(
            *this, object, to, seconds, axes,
            [](Object& o) { return Vector3(o.Rect()->AnchoredPosition(), o.LocalPosition().z); },
            [](Object& o, const Vector3& v) { o.Rect()->SetAnchoredPosition(v.XY()); });
    if (place == Place::Local)
        return ChangeVector(
            *this, object, to, seconds, axes, [](Object& o) { return o.LocalPosition(); },
            [](Object& o, const Vector3& v) { o.SetLocalPosition(v); });
    return ChangeVector(
        *this, object, to, seconds, axes, [](Object& o) { return o.Position(); },
        [](Object& o, const Vector3& v) { o.SetPosition(v); });
}

Animation& Animations::Scale(Object& object, const Vector3& to, float seconds, Axes axes) {
    return ChangeVector(
        *this, object, to, seconds, axes, [](Object& o) { return o.LocalScale(); },
        [](Object& o, const Vector3& v) { o.SetLocalScale(v); });
}

Animation& Animations::Turn(Object& object, const Vector3& axis, float degrees, float seconds) {
    auto beginning = std::make_shared<Rotation>();
    return Change(
        object, {degrees, 0, 0, 0}, seconds,
        [&object, beginning] {
            *beginning = object.LocalRotation();
            return Vector4();
        },
        [&object, beginning, axis](const Vector4& angle) {
            object.SetLocalRotation(*beginning * Rotation::About(axis, angle.x));
        });
}

Animation& Animations::Recolor(Object& object, Tinted& drawn, const Color& to, float seconds) {
    const Ref<Tinted> tinted = &drawn;
    return Change(
        object, {to.r, to.g, to.b, to.a}, seconds,
        [tinted] {
            const Color color = tinted->Tint();
            return Vector4{color.r, color.g, color.b, color.a};
        },
        [tinted](const Vector4& v) {
            tinted->SetTint({v.x, v.y, v.z, v.w});
        });
}

Animation& Animations::Fade(Object& object, Tinted& drawn, float alpha, float seconds) {
    const Ref<Tinted> tinted = &drawn;
    return Change(
        object, {alpha, 0, 0, 0}, seconds,
        [tinted] {
            return Vector4{tinted->Tint().a, 0, 0, 0};
        },
        [tinted](const Vector4& v) { tinted->SetTint(tinted->Tint().WithAlpha(v.x)); });
}

Animation& Animations::Fade(CanvasGroup& group, float alpha, float seconds) {
    const Ref<CanvasGroup> faded = &group;
    return Change(
        group.Owner(), {alpha, 0, 0, 0}, seconds,
        [faded] {
            return Vector4{faded->Alpha(), 0, 0, 0};
        },
        [faded](const Vector4& v) { faded->SetAlpha(v.x); });
}

Animation& Animations::MoveAlong(Object& object, std::vector<Vector3> points, float seconds) {
    const int pieces = static_cast<int>(points.size()) - 3;
    if (pieces < 1) throw ArgumentError("A path needs four points at least.", "points");
    return Change(
        object, {1, 0, 0, 0}, seconds, [] { return Vector4(); },
        [&object, points = std::move(points), pieces](const Vector4& progress) {
            const float along = progress.x * static_cast<float>(pieces);
            const int piece = std::clamp(static_cast<int>(along), 0, pieces - 1);
            const float t = along - static_cast<float>(piece);
            const Vector3 *p = &points[static_cast<std::size_t>(piece)], &a = p[1], &b = p[2];
            // The cubic from a to b whose slope at each end is that between its neighbours.
            const Vector3 out = (b - p[0]) / 2, in = (p[3] - a) / 2;
            object.SetPosition(a * ((1 + 2 * t) * (1 - t) * (1 - t)) + out * (t * (1 - t) * (1 - t)) +
                               b * (t * t * (3 - 2 * t)) - in * (t * t * (1 - t)));
        });
}

}  // namespace Korrin::Platform
