// Icons, figures and markers by the names that the configuration gives them. What was looked up once is found at once
// the next time.
//
//     AssetCache::SetSmallItemIcon(*m_icon, item.Icon);
#pragma once
#include <memory>
#include <string_view>

#include "Client/core/Names.h"

namespace Korrin::Platform {
class Image;
class Material;
struct Sprite;
}  // namespace Korrin::Platform

namespace Korrin::Client::AssetCache {

using SpritePtr = std::shared_ptr<const Platform::Sprite>;

// ---- pictures; none when there is no such picture ----
SpritePtr GetHeroImage(std::string_view name);
SpritePtr GetHeroIcon(std::string_view name);
SpritePtr GetHeroIcon(const Rules::ArmyBase& army);  // of the one who leads it; a scout has none
SpritePtr GetHeroSkillIcon(std::string_view name);
SpritePtr GetArmyUnitIcon(std::string_view name);
SpritePtr GetLargeArmyUnitIcon(std::string_view name);
SpritePtr GetSmallItemBackground(std::string_view name);
SpritePtr GetSmallItemIcon(std::string_view name);
SpritePtr GetSmallResourceIcon(std::string_view name);
SpritePtr GetLargeStructureIcon(std::string_view name);
SpritePtr GetStructureActionIcon(std::string_view name);

// ---- the same on an image, which is not seen when there is no such picture ----
void SetHeroImage(Platform::Image& image, std::string_view name);
void SetLargeArmyUnitIcon(Platform::Image& image, std::string_view name);
void SetSmallItemBackground(Platform::Image& image, std::string_view name);
void SetSmallItemIcon(Platform::Image& image, std::string_view name);
void SetLargeStructureIcon(Platform::Image& image, std::string_view name);

// ---- what stands and marches on the map; what is missing is logged once ----
std::shared_ptr<const Template> LoadPOI(std::string_view name);
std::shared_ptr<Platform::Material> LoadPOIMini(std::string_view name);
std::shared_ptr<const Template> LoadMapHero(std::string_view name);
std::shared_ptr<const Template> LoadMapUnit(std::string_view name);

}  // namespace Korrin::Client::AssetCache
