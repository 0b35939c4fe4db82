// Plays a group of animations on its object: a record of the folder "BLWComboTweens", which many components may share.
#pragma once
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "Platform/scene/canvas/UiEvent.h"
#include "Utils/motion/BLWTweenParams.h"

namespace Brellow::Utils {

struct BLWComboTweenTemplate {
    bool StartAutomatically = true;
    std::vector<BLWTweenParams> Tweens = std::vector<BLWTweenParams>(1);

    static void Describe(Description<BLWComboTweenTemplate>& is);
};

class BLWComboTween : public Component {
public:
    static void Describe(Description<BLWComboTween>& is);

    const std::string& ID() const { return m_id; }

    void Tween();
    void TweenInverse();  // from the ends to the starts
    void DestroyObject();
    // With all that its events start in turn, and all they start, at once and without delays of their own.
    void InternalTweenRecursively();
    // Of one object, by a name that is not empty.
    static void TweenNamed(const Object* object, std::string_view id);

    void OnEnable() override;
    void OnDisable() override;

private:
    void Play(bool swapFromTo, bool forced, float delayMultiplier);

    std::string m_id;
    std::string m_templateName;
    bool m_swapFromTo = false;
    float m_timeMultiplier = 1;
    float m_additionalInitialDelay = 0;
    Korrin::Platform::UiEvent<> m_startMethod;
    Korrin::Platform::UiEvent<> m_endMethdod;  // once all but the endless ones have finished

    // While these are set, what its events call does not start it anew: some lead back to it.
    bool m_isStarting = false;
    bool m_isInChain = false;
};

}  // namespace Brellow::Utils
