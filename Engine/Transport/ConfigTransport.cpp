#include "Engine/Transport/ConfigTransport.h"

#include "Base/IHttpClient.h"
#include "Base/records/Codec.h"
#include "Engine/Core/config/TableBytes.h"

namespace Korrin::Transport::ConfigTransport {
namespace {

// Many times the size of a configuration. The address comes from a peer, and so does what it answers.
constexpr std::size_t DownloadLimit = std::size_t{16} << 20;

struct Section {
    Records::Text Objects::Config::*bytes;
    std::string_view name;
};

// Calls visit(section of the message, table of the configuration) for every table.
template <class Config, class Visit>
void ForEachTable(Config& config, Visit visit) {
    using Message = Objects::Config;
    visit(Section{&Message::maps, "maps"}, config.Maps);
    visit(Section{&Message::items, "items"}, config.Items);
    visit(Section{&Message::structures, "structures"}, config.Structures);
    visit(Section{&Message::capabilities, "capabilities"}, config.Capabilities);
    visit(Section{&Message::boosts, "boosts"}, config.Boosts);
    visit(Section{&Message::skills, "skills"}, config.Skills);
    visit(Section{&Message::hqs, "hqs"}, config.HQs);
    visit(Section{&Message::mines, "mines"}, config.Mines);
    visit(Section{&Message::army_units, "army_units"}, config.ArmyUnits);
    visit(Section{&Message::heroes, "heroes"}, config.Heroes);
    visit(Section{&Message::hero_skills, "hero_skills"}, config.HeroSkills);
    visit(Section{&Message::shop_items, "shop_items"}, config.ShopItems);
    visit(Section{&Message::bundles, "bundles"}, config.Bundles);
    visit(Section{&Message::outposts, "outposts"}, config.Outposts);
    visit(Section{&Message::language, "language"}, config.Language);
}

}  // namespace

Core::Config ConfigFromTransport(const Objects::Config& contract) {
    Core::ConfigTables tables;
    tables.Hash = contract.hash.value_or("");
    tables.Consts = Records::FromBytes<Core::ConfigConsts>(Need(contract.consts, "consts"));
    ForEachTable(tables, [&](const Section& section, auto& table) {
        Core::TableFromBytes(Need(contract.*section.bytes, section.name), table);
    });
    return Core::Config(std::move(tables));
}

Objects::Config ConfigToTransport(const Core::Config& config) {
    Objects::Config contract{.version = config.Consts.ConfigVersion, .hash = config.Hash};
    contract.consts = Records::ToBytes(config.Consts);
    ForEachTable(config, [&](const Section& section, const auto& table) {
        contract.*section.bytes = Core::TableToBytes(table);
    });
    return contract;
}

Task<std::shared_ptr<const Objects::Config>> DownloadFrom(IHttpClient& http, std::string configUrl,
                                                          std::stop_token cancel) {
    HttpRequest request;
    request.url = std::move(configUrl);
    request.replyLimit = DownloadLimit;
    const auto sending = http.Send(std::move(request), std::move(cancel));
    const HttpReply reply = co_await sending;
    if (!reply->IsSuccess())
        throw IoError("The server of the configuration answers with status " + NumberToText(reply->status));
    co_return std::make_shared<const Objects::Config>(Records::FromBytes<Objects::Config>(reply->body));
}

Task<Core::Config> ConfigFromURL(IHttpClient& http, std::string configUrl, std::stop_token cancel) {
    const auto downloading = DownloadFrom(http, std::move(configUrl), std::move(cancel));
    const auto contract = co_await downloading;
    co_return ConfigFromTransport(*contract);
}

}  // namespace Korrin::Transport::ConfigTransport
