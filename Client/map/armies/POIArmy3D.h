// The way home of one of the player's armies that is at a point: a line on the ground. Pooled, as Army3D is.
#pragma once
#include <memory>

#include "Client/core/Names.h"
#include "Utils/scenes/BLWPoolInterface.h"

namespace Korrin::Client {

class POIArmy3D : public Component, public Brellow::Utils::BLWPoolInterface {
public:
    static void Describe(Description<POIArmy3D>& is);

    void Init(std::shared_ptr<const Rules::OutArmy> army);

    const std::shared_ptr<const Rules::OutArmy>& Army() const { return m_army; }
    const Vector3& OriginPos() const { return m_originPos; }
    const Vector3& TargetPos() const { return m_targetPos; }

    void Alloc() override {}
    void Dealloc() override { m_army.reset(); }

private:
    Ref<Object> m_line;
    std::shared_ptr<const Rules::OutArmy> m_army;
    Vector3 m_originPos, m_targetPos;
};

}  // namespace Korrin::Client
