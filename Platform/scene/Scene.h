// A set of objects that come and go together: `Assets/Scenes/NAME.json`.
#pragma once
#include <memory>
#include <string>
#include <vector>

#include "Platform/scene/Object.h"

namespace Korrin::Platform {

enum class LoadMode { Replace, Add };

class Scene : public Living {
public:
    const std::string& Name() const { return m_name; }
    bool IsLoaded() const { return m_loaded; }  // false while its objects wake
    const std::vector<std::unique_ptr<Object>>& Roots() const { return m_roots; }

private:
    friend class Lifecycle;
    friend class Stage;
    friend class Object;
    explicit Scene(std::string name) : m_name(std::move(name)) {}

    std::string m_name;
    bool m_loaded = false;
    std::vector<std::unique_ptr<Object>> m_roots;
};

}  // namespace Korrin::Platform
