/*
 * Turns names from the configuration into sprites, templates and materials. The sprite getters
 * pass the name on to one lookup in the SpriteManager, and the setters put the result on an image
 * through a common helper. Figures and markers are loaded from Platform::Resources instead, with a
 * folder put before the name. Nothing is kept here between calls.
 */
#include "Client/core/AssetCache.h"

#include "Engine/Core/army/ArmyBase.h"
#include "Engine/Core/army/Hero.h"
#include "Engine/Core/config/ConfigRecords.h"
#include "Platform/scene/canvas/Image.h"
#include "Utils/widgets/SpriteManager.h"

namespace Korrin::Client::AssetCache {

using Platform::Image;
namespace Resources = Platform::Resources;

namespace {

// Without a SpriteManager the answer is the same as for an unknown name, a null pointer, so
// callers have one case to handle.
SpritePtr Find(std::string_view name) {
    const auto* const sprites = Brellow::Utils::SpriteManager::Instance();
    return sprites ? sprites->GetSprite(name) : nullptr;
}
void Show(Image& image, const SpritePtr& sprite) {
    image.SetSprite(sprite);
    // Also switches an image on again that an earlier, unknown name had switched off, so images
    // can be reused.
    image.SetEnabled(sprite != nullptr);  // without one it would be a plain area
}
// Puts nothing between the two, so the folder must end in a slash: "Map/Units/" and "x" give
// "Map/Units/x".
std::string In(std::string_view folder, std::string_view name) { return std::string(folder) + std::string(name); }

}  // namespace

SpritePtr GetHeroImage(std::string_view name) { return Find(name); }
SpritePtr GetHeroIcon(std::string_view name) { return Find(name); }
SpritePtr GetHeroIcon(const Rules::ArmyBase& army) {
    // The emptiness is checked first, as only then may element 0 be read. The scout's icon comes
    // from the resources and so does not need the SpriteManager.
    if (army.Heroes().Empty() || !army.Heroes()[0].Config()) return Platform::Resources::FindSprite("icon.scout");
    return GetHeroIcon(army.Heroes()[0].Config()->Icon);
}
SpritePtr GetHeroSkillIcon(std::string_view name) { return Find(name); }
SpritePtr GetArmyUnitIcon(std::string_view name) { return Find(name); }
SpritePtr GetLargeArmyUnitIcon(std::string_view name) { return Find(name); }
SpritePtr GetSmallItemBackground(std::string_view name) { return Find(name); }
SpritePtr GetSmallItemIcon(std::string_view name) { return Find(name); }
SpritePtr GetSmallResourceIcon(std::string_view name) { return Find(name); }
SpritePtr GetLargeStructureIcon(std::string_view name) { return Find(name); }
SpritePtr GetStructureActionIcon(std::string_view name) { return Find(name); }

void SetHeroImage(Image& image, std::string_view name) { Show(image, GetHeroImage(name)); }
void SetLargeArmyUnitIcon(Image& image, std::string_view name) { Show(image, GetLargeArmyUnitIcon(name)); }
void SetSmallItemBackground(Image& image, std::string_view name) { Show(image, GetSmallItemBackground(name)); }
void SetSmallItemIcon(Image& image, std::string_view name) { Show(image, GetSmallItemIcon(name)); }
void SetLargeStructureIcon(Image& image, std::string_view name) { Show(image, GetLargeStructureIcon(name)); }

std::shared_ptr<const Template> LoadPOI(std::string_view name) {
    return Resources::LoadTemplate(In("Map/POIs/", name));
}
// The small marker is a material, while the other map lookups give templates to create objects
// from.
std::shared_ptr<Platform::Material> LoadPOIMini(std::string_view name) {
    return Resources::LoadMaterial(In("Map/POIs_Mini/", name));
}
std::shared_ptr<const Template> LoadMapHero(std::string_view name) {
    return Resources::LoadTemplate(In("Map/Heroes/", name));
}
std::shared_ptr<const Template> LoadMapUnit(std::string_view name) {
    return Resources::LoadTemplate(In("Map/Units/", name));
}

}  // namespace Korrin::Client::AssetCache
