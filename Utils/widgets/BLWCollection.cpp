#include "Utils/widgets/BLWCollection.h"

#include <algorithm>
#include <utility>

#include "Base/Log.h"

namespace Brellow::Utils {

void BLWCollection::Describe(Description<BLWCollection>& is) {
    is.Needs("m_template", &BLWCollection::m_template);
    is.Field("m_quantity", &BLWCollection::m_quantity);
    is.Field("m_forceRectTransformFullStretch", &BLWCollection::m_forceRectTransformFullStretch);
}

const Ref<Object>& BLWCollection::At(int index) const {
    if (index < 0 || index >= GetCount()) throw Korrin::OutOfRange("The collection has no such place", "index");
    return m_activeObjects[static_cast<std::size_t>(index)];
}

// ---- showing ----

void BLWCollection::Create(int count) {
    Clear();
    while (GetCount() < count) ActivateNewObject();
}

Object* BLWCollection::ActivateNewObject() {
    Object* copy = nullptr;
    while (!copy && !m_unactiveObjects.empty()) {
        copy = m_unactiveObjects.front().Get();
        m_unactiveObjects.pop_front();
    }
    if (copy)
        copy->SetActive(true);
    else
        copy = MakeCopy();
    copy->MoveToLast();
    m_activeObjects.emplace_back(copy);
    return copy;
}

Object* BLWCollection::MakeCopy() {
    Object* const copy = Object::Create(m_template, &Owner());
    copy->SetLocalScale({1, 1, 1});
    copy->SetLocalRotation({});
    copy->SetLocalPosition({});
    if (m_forceRectTransformFullStretch && copy->Rect()) copy->Rect()->Stretch();
    return copy;
}

// ---- hiding ----

// In their order and before all others: a list that is filled anew has the same copies in the same places, so a finger
// that is down stays on its row.
void BLWCollection::Clear() {
    const auto hidden = std::exchange(m_activeObjects, {});
    m_unactiveObjects.insert(m_unactiveObjects.begin(), hidden.begin(), hidden.end());
    for (const auto& copy : hidden)
        if (copy) copy->SetActive(false);
}

void BLWCollection::Hide(std::size_t index) {
    const Ref<Object> copy = m_activeObjects[index];
    m_activeObjects.erase(m_activeObjects.begin() + static_cast<std::ptrdiff_t>(index));
    m_unactiveObjects.push_back(copy);
    if (copy) copy->SetActive(false);
}

void BLWCollection::Remove(const Object& copy) {
    const auto shown = std::ranges::find(m_activeObjects, copy.Id(), &Ref<Object>::Id);
    if (shown != m_activeObjects.end()) return Hide(static_cast<std::size_t>(shown - m_activeObjects.begin()));
    Korrin::Log(Korrin::LogLevel::Error, "Game object to be removed was not found in Collection: {name}",
                Owner().Name());
}

void BLWCollection::RemoveAt(int index) {
    At(index);
    Hide(static_cast<std::size_t>(index));
}

void BLWCollection::RemoveRange(int from, int to) {
    for (int index = to; index >= from; --index) RemoveAt(index);
}

void BLWCollection::RemoveAll() { RemoveRange(0, GetCount() - 1); }

}  // namespace Brellow::Utils
