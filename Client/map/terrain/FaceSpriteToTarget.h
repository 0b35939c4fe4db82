// Turns its object as another one is turned.
#pragma once
#include "Client/core/Names.h"
#include "Platform/scene/Object.h"

namespace Korrin::Client {

class FaceSpriteToTarget : public Component {
public:
    static void Describe(Description<FaceSpriteToTarget>& is) { is.Field("target", &FaceSpriteToTarget::m_target); }

    void OnFrame() override {
        if (m_target) Owner().SetWorldRotation(m_target->WorldRotation());
    }

private:
    Ref<Object> m_target;
};

}  // namespace Korrin::Client
