// What lies in Assets/, by path or name. What is missing or broken is logged once, and is none from then on. A path
// that leaves the folder is refused.
#pragma once
#include <filesystem>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "Platform/scene/Color.h"
#include "Platform/scene/Template.h"

namespace Korrin::Platform {

// A picture by its name in Assets/sprites.json. How it is drawn is the drawing's business; the scene only names it.
struct Sprite {
    std::string name;
    Vector2 size;  // at its natural scale, in the units of a canvas
};

namespace Resources {

void SetFolder(std::filesystem::path folder);  // "Assets" at the start; forgets what was loaded

std::shared_ptr<const Template> LoadTemplate(std::string_view path);
std::shared_ptr<const Sprite> FindSprite(std::string_view name);
std::optional<Color> FindColor(std::string_view name);       // of the palette in Assets/look.json
std::optional<std::string> LoadText(std::string_view path);  // a text asset: PATH.txt
// The paths of all assets directly in a folder, in the order of their names: "BLWComboTweens" → "BLWComboTweens/Pulse".
std::vector<std::string> List(std::string_view folder);

// Forgets templates that nobody holds. The rest stays what it is.
void UnloadUnused();

}  // namespace Resources
}  // namespace Korrin::Platform
