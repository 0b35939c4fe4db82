// Plays an animation that a template describes: when it is enabled, or on request.
//
//     { "is": "BLWTween", "m_tween": { "Type": "MoveX", "Time": "motion.in", "From": [200, 0, 0, 0] } }
//
// Disabling it cancels all animations of its own object, and its own of others; what is cancelled calls no end.
#pragma once
#include <string>
#include <string_view>

#include "Platform/scene/canvas/UiEvent.h"
#include "Utils/motion/BLWTweenParams.h"

namespace Brellow::Utils {

class BLWTween : public Component {
public:
    static void Describe(Description<BLWTween>& is);

    const std::string& ID() const { return m_id; }
    const BLWTweenParams& TweenParams() const { return m_tween; }

    void Tween();
    void TweenToStop();  // the same, but m_startMethod is not called
    void DestroyObject();

    // Of one object, by a name that is not empty.
    static void TweenNamed(const Object* object, std::string_view id);
    // On the object and below; nothing for none.
    static void TweenNamedInChildren(const Object* object, std::string_view id);  // where objects are active
    static void StartTweensInChildren(const Object* object);
    static void StopTweensInChildren(const Object* object);

    void OnWake() override { FindTarget(); }
    void OnEnable() override;
    void OnDisable() override;

    // ---- for a run ----
    bool WasEnabled() const { return m_wasEnabled; }
    void SetTweenGO(const Object& animated) { m_tweenGO = const_cast<Object*>(&animated); }

private:
    void FindTarget();
    void Start(bool tell);

    std::string m_id;
    Ref<Object> m_target;  // none: its own object
    bool m_startAutomatically = true;
    bool m_swapFromTo = false;
    bool m_previewEndState = false;  // for whoever authors it
    BLWTweenParams m_tween;
    Korrin::Platform::UiEvent<> m_startMethod;
    Korrin::Platform::UiEvent<> m_endMethod;

    Ref<Object> m_tweenGO;  // whose property is animated: the target, or an object below it
    bool m_wasEnabled = true;
    bool m_isStarting = false;  // enabling it, or what m_startMethod calls, must not start another run
};

}  // namespace Brellow::Utils
