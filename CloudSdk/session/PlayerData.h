// What is stored of a player: two maps of texts, of which others see the public one, a birthday and a gender.
#pragma once
#include <cstdint>
#include <string>

#include "Base/Enum.h"
#include "Base/OrderedMap.h"
#include "CloudSdk/native/Proxy.h"

namespace Nimbo {

class PlayerData : public Proxy {
public:
    KORRIN_MEMBER_ENUM(Gender, GenderUnknown, GenderMale, GenderFemale)

    PlayerData();
    explicit PlayerData(const PlayerData& other);
    explicit PlayerData(Created created);
    PlayerData(PlayerData&&) noexcept = default;
    PlayerData& operator=(PlayerData&&) noexcept = default;

    Korrin::OrderedMap<std::string, std::string> GetPublic() const;
    Korrin::OrderedMap<std::string, std::string> GetPrivate() const;
    // False when the library refuses it.
    bool SetPublic(const Korrin::OrderedMap<std::string, std::string>& data);
    bool SetPublic(const OptionalText& key, const OptionalText& value);
    bool SetPrivate(const Korrin::OrderedMap<std::string, std::string>& data);
    bool SetPrivate(const OptionalText& key, const OptionalText& value);

    void SetBirthday(const OptionalText& date);
    void SetBirthdayFromAge(std::uint32_t age);
    OptionalText GetBirthday() const;
    void SetGender(Gender gender);
    Gender GetGender() const;
};

}  // namespace Nimbo
