// A tree of objects kept as data, from which any number of copies is made: `Assets/Screens/GenericPopup.json` is the
// template "Screens/GenericPopup". Equal paths give the same template, so comparing pointers compares templates.
#pragma once
#include <memory>
#include <string>

#include "Platform/scene/Object.h"

namespace Korrin::Platform {

struct TemplateValue;

class Template {
public:
    Template(std::string path, std::shared_ptr<const TemplateValue> root);
    ~Template();

    const std::string& Path() const { return m_path; }  // without folder "Assets" and ending
    const std::string& Name() const { return m_name; }  // of its root object, and of each copy
    const TemplateValue& Root() const { return *m_root; }

private:
    std::string m_path;
    std::string m_name;
    std::shared_ptr<const TemplateValue> m_root;
};

}  // namespace Korrin::Platform
