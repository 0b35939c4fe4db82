#include "Client/map/POIMini3D.h"

#include <string>

#include "Client/core/AssetCache.h"
#include "Client/core/Core.h"
#include "Engine/Core/config/Config.h"
#include "Engine/Core/player/Player.h"
#include "Engine/Core/world/POI.h"
#include "Platform/scene/Object.h"
#include "Platform/scene/templates/Resources.h"
#include "Platform/scene/world/MeshRenderer.h"

namespace Korrin::Client {

using POIType = Rules::POI::POIType;

namespace {

std::string MaterialOf(const Rules::POI& poi) {
    const Rules::Config& config = Core::Config();
    const Rules::Player& self = Core::Player();
    const bool isOfGuild = poi.GuildId() == self.GuildId();
    switch (poi.Type()) {
        case POIType::PlayerBase:
            return poi.IsBaseOf(self.Id()) ? "POI_Base_Player" : isOfGuild ? "POI_Base_Guild" : "POI_Base_Enemy";
        case POIType::Outpost:
            if (poi.IsContested()) return "POI_Outpost_Contested";
            if (!poi.GuildId()) return "POI_Outpost_Neutral";
            return isOfGuild ? config.GetOutpost(poi.ConfigID())->MiniMaterial : "POI_Outpost_Enemy";
        case POIType::HQ:
            return config.GetHQ(poi.ConfigID())->MiniMaterial;
        case POIType::MiningSpot:
        case POIType::GroupMiningSpot:
            return config.GetMine(poi.ConfigID())->MiniMaterial;
        default:
            return "";
    }
}

}  // namespace

void POIMini3D::Describe(Description<POIMini3D>& is) {
    is.Field("m_meshRenderer", &POIMini3D::m_meshRenderer);
    is.Field("m_unitLength", &POIMini3D::m_unitLength);
}

void POIMini3D::UpdatePOI(const Rules::POI& poi) {
    const std::string name = MaterialOf(poi);
    const auto material = name.empty() ? nullptr : AssetCache::LoadPOIMini(name);
    m_meshRenderer->SetMaterial(material);
    if (!material || !material->Sprite()) return;
    const Vector2 size = material->Sprite()->size * m_unitLength;
    Owner().SetLocalScale({size.x, 1, size.y});
}

}  // namespace Korrin::Client
