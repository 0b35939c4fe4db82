// Every icon and picture by its name, in the two atlases of the game.
#pragma once
#include <memory>
#include <string_view>

#include "Platform/scene/templates/Resources.h"
#include "Utils/scenes/SingletonBehaviour.h"

namespace Brellow::Utils {

class SpriteManager : public SingletonPersistentBehaviour<SpriteManager> {
public:
    static void Describe(Description<SpriteManager>& is) {
        is.Field("m_tight", &SpriteManager::m_tight);
        is.Field("m_loose", &SpriteManager::m_loose);
    }

    // None when neither atlas has it.
    std::shared_ptr<const Korrin::Platform::Sprite> GetSprite(std::string_view name) const {
        const auto sprite = m_tight ? m_tight->Find(name) : nullptr;
        return sprite || !m_loose ? sprite : m_loose->Find(name);
    }

private:
    std::shared_ptr<const Korrin::Platform::SpriteAtlas> m_tight, m_loose;
};

}  // namespace Brellow::Utils
