// What lies in Assets/, by path or name. What is missing, broken or of another kind is logged once, and is none. A path
// that would leave the folder is refused. Main thread only.
#pragma once
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "Platform/scene/templates/Template.h"
#include "Platform/scene/values/Color.h"

namespace Korrin::Platform {

class Material;
class Mesh;

// A picture by its name in Assets/sprites.json: { "panel": { "size": [48, 48], "draw": ... }, ... }. How it is drawn is
// the drawing's business; the scene only names it.
struct Sprite {
    std::string name;
    Vector2 size;  // in the units of a canvas
};

// Sprites under a common name: those whose entry says "atlas": "tight".
class SpriteAtlas {
public:
    explicit SpriteAtlas(std::string name) : m_name(std::move(name)) {}
    const std::string& Name() const { return m_name; }
    std::shared_ptr<const Sprite> Find(std::string_view name) const;  // none when it has no such sprite

private:
    std::string m_name;
};
void ReadField(const FieldValue& value, std::shared_ptr<const SpriteAtlas>& atlas);  // by its name

namespace Resources {

void SetFolder(std::string folder);  // "Assets" at the start. Forgets what was loaded, and which faults were told

std::shared_ptr<const Template> LoadTemplate(std::string_view path);  // "Screens/GenericPopup"
std::shared_ptr<const Sprite> FindSprite(std::string_view name);
// Reads what stands under "draw" in the sprite's entry. False when it has none.
bool ReadSpriteDrawing(const Sprite& sprite, const FieldTable& fields, void* record);
// In Assets/look.json: { "colors": { "panel": "#131D27EB", ... }, "measures": { "text.title": 36, ... } }. Templates
// name them where they need a colour or a number.
std::optional<Color> FindColor(std::string_view name);
std::optional<float> FindMeasure(std::string_view name);
std::shared_ptr<Material> LoadMaterial(std::string_view path);  // "Map/POIs_Mini/POI_Base_Player": see Material.h
std::shared_ptr<Mesh> LoadMesh(std::string_view path);          // of a model, or the name of a plain shape: see Model.h
std::optional<std::string> LoadText(std::string_view path);     // a text asset: "BuildInfo" is the file BuildInfo.txt
std::optional<std::string> LoadFile(std::string_view path);     // any file, by its whole name
// The paths of all templates and records directly in a folder, by name: "BLWComboTweens" → "BLWComboTweens/Pulse", ...
std::vector<std::string> List(std::string_view folder);
// A file that holds one record, not an object: false when it is missing or broken.
bool LoadRecord(std::string_view path, const FieldTable& fields, void* record);
template <Described T>
bool LoadRecord(std::string_view path, T& record) {
    return LoadRecord(path, FieldTable::Of<T>(), &record);
}

// The tree of Assets/Scenes/NAME.json, for the scene list; none when it is missing or broken.
std::shared_ptr<const TemplateValue> LoadScene(std::string_view name);

void UnloadUnused();  // forgets the templates that nobody holds

}  // namespace Resources
}  // namespace Korrin::Platform
