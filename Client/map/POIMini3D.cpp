#include "Client/map/POIMini3D.h"

#include <string>

#include "Client/core/AssetCache.h"
#include "Client/core/Core.h"
#include "Engine/Core/config/Config.h"
#include "Engine/Core/player/Player.h"
#include "Engine/Core/world/POI.h"
#include "Platform/scene/Object.h"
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
    is.Field("m_size", &POIMini3D::m_size);
    is.Field("m_homeSize", &POIMini3D::m_homeSize);
}

void POIMini3D::UpdatePOI(const Rules::POI& poi) {
    const float size = poi.IsBaseOf(Core::Player().Id()) ? m_homeSize : m_size;
    Owner().SetLocalScale({size, 1, size});
    const std::string material = MaterialOf(poi);
    m_meshRenderer->SetMaterial(material.empty() ? nullptr : AssetCache::LoadPOIMini(material));
}

}  // namespace Korrin::Client
