// A guild of the map. Its members are the players who name it as theirs; it holds no list of them.
#pragma once
#include <cstdint>
#include <string>

#include "Base/Enum.h"
#include "ObjectModel/Entity.h"

namespace Korrin::Engine::Core {

KORRIN_ENUM(GuildType, N00B, REGULAR)  // N00B: made with the map, for newcomers

class Guild final : public ObjectModel::EntityOf<Guild> {
public:
    struct Values {
        std::string GuildName{};
        std::int32_t NameDiscriminant{};  // tells apart guilds of the same name
        std::string GuildShortName{};     // stands before the names of members
        Core::GuildType GuildType{};
        std::int16_t Color{};  // an index into the colours of the map
        std::int32_t MaxMembers{};
    };

    Guild(std::int64_t id, Values values);

    std::int64_t Id() const { return m_id; }
    const std::string& GuildName() const { return m_values.GuildName; }
    void SetGuildName(std::string name) { SetField(m_values.GuildName, std::move(name)); }
    std::int32_t NameDiscriminant() const { return m_values.NameDiscriminant; }
    void SetNameDiscriminant(std::int32_t number) { SetField(m_values.NameDiscriminant, number); }
    const std::string& GuildShortName() const { return m_values.GuildShortName; }
    void SetGuildShortName(std::string name) { SetField(m_values.GuildShortName, std::move(name)); }
    Core::GuildType GuildType() const { return m_values.GuildType; }
    void SetGuildType(Core::GuildType type) { SetField(m_values.GuildType, type); }
    std::int16_t Color() const { return m_values.Color; }
    void SetColor(std::int16_t color) { SetField(m_values.Color, color); }
    std::int32_t MaxMembers() const { return m_values.MaxMembers; }
    void SetMaxMembers(std::int32_t count) { SetField(m_values.MaxMembers, count); }

    // Takes over a newer copy of the same guild, all but the discriminant.
    void Update(const Guild& newer);

private:
    const std::int64_t m_id;
    Values m_values;
};

}  // namespace Korrin::Engine::Core
