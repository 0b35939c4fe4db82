// A set of objects that come and go together: `Assets/Scenes/NAME.json`.
#pragma once
#include <memory>
#include <string>
#include <vector>

#include "Platform/scene/Object.h"

namespace Korrin::Platform {

class Scene : public Living {
public:
    const std::string& Name() const { return m_name; }
    bool IsLoaded() const { return m_loaded; }  // false while its objects wake
    const std::vector<std::unique_ptr<Object>>& Roots() const { return m_roots; }

    bool IsLasting() const { return m_lasting; }  // the one place of all that survives scene loads

private:
    friend class SceneList;
    friend class Object;
    explicit Scene(std::string name) : m_name(std::move(name)) {}

    std::string m_name;
    bool m_loaded = false;
    bool m_lasting = false;
    std::vector<std::unique_ptr<Object>> m_roots;
};

}  // namespace Korrin::Platform
