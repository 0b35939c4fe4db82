#include "Client/map/armies/ArmyFigures.h"

#include <ranges>

#include "Client/map/Pooled.h"
#include "Platform/scene/world/Animator.h"
#include "Platform/scene/world/SpriteRenderer.h"

namespace Korrin::Client {

using Platform::Among;

namespace {

template <class T>
void Append(std::vector<Ref<T>>& list, const Object& figure) {
    const auto found = figure.FindAllBelow<T>(Among::All);
    list.insert(list.end(), found.begin(), found.end());
}

}  // namespace

void ArmyFigures::AddRow(Object& root, const Army3DRow& row, float z, float scale) {
    auto& figures = m_rows.emplace_back();
    for (std::int32_t i = 0; i < row.Num; ++i) {
        Object* const figure = Pooled::Take(row.Prefab, root);
        if (!figure) return;
        const float fromMiddle = static_cast<float>(i) - static_cast<float>(row.Num - 1) / 2;
        figure->SetLocalPosition({-fromMiddle * row.XSpacing, 0, z});
        figure->SetLocalRotation({});
        figure->SetLocalScale({scale, scale, scale});
        figures.emplace_back(figure);
        Append(m_animators, *figure);
        Append(m_renderers, *figure);
        Append(m_graphics, *figure);
    }
}

void ArmyFigures::Clear() {
    for (const Ref<Object>& figure : m_rows | std::views::join) Pooled::GiveBack(figure.Get());
    *this = {};
}

void ArmyFigures::ShowRowsBehindFirst(bool shown) {
    for (const auto& row : m_rows | std::views::drop(1))
        for (const Ref<Object>& figure : row) figure->SetActive(shown);
}

void ArmyFigures::Face(Vector2 direction) {
    for (const auto& animator : m_animators) {
        animator->SetFloat("Horizontal", direction.x);
        animator->SetFloat("Vertical", direction.y);
    }
    for (const auto& renderer : m_renderers) renderer->SetMirrored(direction.x <= 0);
}

bool ArmyFigures::ShowBeyond(const Vector3& gate, const Vector3& way) {
    bool areAllOut = true;
    for (const auto& graphic : m_graphics) {
        const bool isOut = Dot(graphic->Owner().Position() - gate, way) >= 0;
        graphic->SetEnabled(isOut);
        areAllOut &= isOut;
    }
    return areAllOut;
}

}  // namespace Korrin::Client
