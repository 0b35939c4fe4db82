// Lets a figure step while it marches. Whoever moves the figure tells where it goes: "Horizontal" to the east,
// "Vertical" to the north; both 0 = it stands.
#pragma once
#include <string_view>

#include "Platform/scene/Component.h"
#include "Platform/scene/Object.h"
#include "Platform/scene/values/Vector.h"

namespace Korrin::Platform {

class Animator : public Component {
public:
    static void Describe(Description<Animator>& is);

    void SetFloat(std::string_view name, float value);

    void OnEnable() override;
    void OnFrame() override;

private:
    Ref<Object> m_body;       // what goes up and down; below the figure, which others place
    float m_height = 0.2f;    // of a step, in the figure's units
    float m_stepTime = 0.4f;  // in seconds
    float m_phase = 0;        // so that a row does not step as one
    Vector2 m_direction;
};

}  // namespace Korrin::Platform
