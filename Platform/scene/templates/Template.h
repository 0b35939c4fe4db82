// A tree of objects kept as data, from which any number of copies is made: `Assets/Screens/GenericPopup.json` is the
// template "Screens/GenericPopup". Equal paths give the same template, so comparing pointers compares templates.
// Resources::LoadTemplate finds one; Object::Create makes objects of it.
//
//     { "name": "Popup", "rect": { "anchors": [0, 0, 1, 1] },          // in the world: "at": { "pos", "rot", "scale" }
//       "with": [{ "is": "BLWScreen", "m_fullScreen": true }],         // components, and their fields by name
//       "children": [
//         { "name": "Close", "from": "Widgets/CloseButton",            // begins with that template
//           "with": [{ "is": "BLWButton", "OnClick": ["#.BLWScreen.HideMe"] }],
//           "set": { "#CloseLook/Icon.Image.color": "text" } } ] }     // changes single fields further down
//
// What an object says beside "from" is added: children of the same name and components of the same type are merged, and
// so are records; lists and values are replaced. "#A/B" is an object below the root of the file in which that is
// written, "#" the root itself. Numbers and colours may be names of look.json. An object is active, and a component
// enabled, unless it says `"active": false` or `"enabled": false`.
#pragma once
#include <memory>
#include <string>

#include "Platform/scene/Object.h"

namespace Korrin::Platform {

struct TemplateValue;

class Template {
public:
    Template(std::string path, TemplateValue root);
    ~Template();

    const std::string& Path() const { return m_path; }  // without the folder "Assets" and the file's ending
    const std::string& Name() const { return m_name; }  // of its root object, and of each copy

    // ---- for Platform/scene ----
    const TemplateValue& Root() const { return *m_root; }
    std::unique_ptr<Object> Build() const;  // nothing has woken yet

private:
    std::string m_path;
    std::string m_name;
    std::unique_ptr<const TemplateValue> m_root;
};

}  // namespace Korrin::Platform
