// The looks that a widget has taken off: it wears one at a time, and puts an old one on again without making it anew.
#pragma once
#include <map>
#include <memory>
#include <string>

#include "Platform/scene/templates/Template.h"
#include "Utils/Engine.h"

namespace Brellow::Utils {

class SpareObjects {
public:
    // A spare of the template's name, else a new copy below the parent. None when the template has no T on its root.
    template <class T>
    T* Take(const std::shared_ptr<const Template>& from, Object& parent) {
        const auto spare = from ? m_spares.extract(from->Name()) : Spares::node_type();
        if (!spare || !spare.mapped()) return Object::Create<T>(from, &parent);
        spare.mapped()->SetActive(true);
        return spare.mapped()->template Find<T>();
    }
    void Put(Object& object) {
        object.SetActive(false);
        m_spares[object.Name()] = &object;
    }

private:
    using Spares = std::map<std::string, Ref<Object>>;
    Spares m_spares;  // by name
};

}  // namespace Brellow::Utils
