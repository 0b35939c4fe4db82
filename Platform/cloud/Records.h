// The records and containers that the program reads and fills through functions.
#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <variant>
#include <vector>

#include "Base/OrderedMap.h"
#include "Platform/cloud/Abi.h"

namespace Nimbo::Abi {

struct Variant {
    std::variant<std::monostate, std::string, bool, std::int64_t, double> value;  // in the order of its types
};

struct Version {
    Int Major = 0, Minor = 0, Revision = 0, Hotfix = 0;
    std::string String;
};

struct IdentitySessionParameters {
    std::string ServerUrl, ClientId, ClientVersion, ClientSecret, Locale, DistributionChannel, Definition, BuildId;
};

struct AccessToken {
    std::string token;
    Long expiresAt = 0;  // in milliseconds since 1970
};

struct NetworkCredentials {
    Int provider = 0;
    std::string credentials;
};

using StringDict = Korrin::OrderedMap<std::string, std::string>;
using VariantDict = Korrin::OrderedMap<std::string, Variant>;
using NetworkProviderDict = Korrin::OrderedMap<Int, std::string>;
using StringList = std::vector<std::string>;
using ByteList = std::vector<std::uint8_t>;

struct Consents_Section {
    std::string Id, Text, Locale, Url;
};
using ConsentSections = std::vector<Consents_Section>;
struct Consents_Consent {
    std::string Id, Version;
    Int Answer = 0;
    std::optional<ConsentSections> Sections;
    std::optional<StringDict> Properties;
    std::optional<StringList> Grants;
    Long Modified = 0;
};
using ConsentItems = std::vector<Consents_Consent>;

struct Eraser_Erasure {
    Int State = 0;
    Long Created = 0, LastModified = 0, ScheduledErasure = 0;
};

struct Summary_Response {
    Int State = 0;
    Long Requested = 0, Completed = 0, EstimatedCompletion = 0;
    std::string Id, Url, Details;
};

struct GameLogs_Item {
    std::string description, fileName, contentType;
    ByteList content;
};
using GameLogItems = std::vector<GameLogs_Item>;

struct Assets_Info {
    std::string Name, Hash, CdnUrl;
    Long Size = 0;
};
using AssetsInfoDict = Korrin::OrderedMap<std::string, Assets_Info>;

struct PlayerData {
    StringDict open, closed;  // to others
    std::string birthday;
    Int gender = 0;
};
struct OtherPlayerData {
    StringDict open;
};
struct OtherPlayer {
    std::string id;
    OtherPlayerData data;
    NetworkProviderDict networks;
};
using OtherPlayerDict = Korrin::OrderedMap<std::string, OtherPlayer>;

}  // namespace Nimbo::Abi
