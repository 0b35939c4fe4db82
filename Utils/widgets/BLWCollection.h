// A list on a screen: so many copies of one template, below its own object. Copies that are not needed are hidden and
// used again.
//
//     const auto rows = m_rows->Create<UnitRow>(units.size());
//     for (std::size_t i = 0; i < rows.size(); ++i) rows[i]->Init(*units[i]);
//
// A row is in the state in which it was hidden: whoever shows it fills all of it.
#pragma once
#include <deque>
#include <memory>
#include <vector>

#include "Base/Errors.h"
#include "Utils/Engine.h"

namespace Brellow::Utils {

class BLWCollection : public Component {
public:
    static void Describe(Description<BLWCollection>& is);

    // Whoever asks for a T gets InvalidOperation when the template has none.
    const std::shared_ptr<const Utils::Template>& Template() const { return m_template; }

    // Shows exactly so many copies.
    void Create(int count);
    template <class T>
    std::vector<T*> Create(int count) {
        Create(count);
        return GetCollection<T>();
    }
    // As Create, but while their number stays the same, they stay too, and none appears anew.
    template <class T>
    std::vector<T*> Resize(std::size_t count) {
        if (m_activeObjects.size() != count) Create(static_cast<int>(count));
        return GetCollection<T>();
    }
    template <class T>
    T* GetNewObject() {  // one more
        return &ActivateNewObject()->Get<T>();
    }

    int GetCount() const { return static_cast<int>(m_activeObjects.size()); }
    template <class T>
    std::vector<T*> GetCollection() const {
        std::vector<T*> all;
        for (const auto& copy : m_activeObjects) all.push_back(&copy->template Get<T>());
        return all;
    }
    template <class T>
    T* GetItem(int index) const {
        return &At(index)->template Get<T>();
    }

    void Clear();
    void Remove(const Object& copy);
    void RemoveAt(int index);
    void RemoveRange(int from, int to);  // both included
    void RemoveAll();

private:
    Object* ActivateNewObject();
    Object* MakeCopy();
    void Hide(std::size_t index);
    const Ref<Object>& At(int index) const;  // raises OutOfRange

    std::shared_ptr<const Utils::Template> m_template;
    int m_quantity = 1;  // for whoever authors the list
    bool m_forceRectTransformFullStretch = false;
    std::vector<Ref<Object>> m_activeObjects;   // those that are shown, in order
    std::deque<Ref<Object>> m_unactiveObjects;  // the first one is used first
};

}  // namespace Brellow::Utils
