// The figures of one army, in rows one behind the other. They come from the pools and go back there.
#pragma once
#include <memory>
#include <vector>

#include "Client/core/Names.h"

namespace Korrin::Platform {
class Animator;
class SpriteRenderer;
class WorldGraphic;
}  // namespace Korrin::Platform

namespace Korrin::Client {

struct Army3DRow {
    std::shared_ptr<const Template> Prefab;  // of each figure
    std::int32_t Num = 1;
    float XSpacing = 0;  // between neighbours
    float ZSpacing = 0;  // to the row behind
};

class ArmyFigures {
public:
    // Below the root, which looks the way the army goes: so far in front of it, and of that size. A row without a
    // template stays empty.
    void AddRow(Object& root, const Army3DRow& row, float z, float scale);
    void Clear();

    void ShowRowsBehindFirst(bool shown);
    void Face(Vector2 direction);  // east and north
    // Only those that have come so far; true once all have.
    bool ShowBeyond(const Vector3& gate, const Vector3& way);

private:
    std::vector<std::vector<Ref<Object>>> m_rows;
    std::vector<Ref<Platform::Animator>> m_animators;
    std::vector<Ref<Platform::SpriteRenderer>> m_renderers;
    std::vector<Ref<Platform::WorldGraphic>> m_graphics;  // these and their shadows
};

}  // namespace Korrin::Client
