#include "Engine/Transport/ConfigTransport.h"

#include "Base/records/Codec.h"
#include "LocalServer/LoginService.h"
#include "Platform/device/HttpClient.h"

namespace Korrin::Transport {
namespace {

using LocalServer::LoginService;

TEST(ConfigTransport, CarriesAWholeConfiguration) {
    Core::Config config = Core::Config::TestConfig();
    config.Hash = "abc";
    config.Language = {{"ui.ok", "Va bene"}};
    const Objects::Config sent = ConfigTransport::ConfigToTransport(config);
    EXPECT_EQ(sent.version, config.Consts.ConfigVersion);
    EXPECT_EQ(sent.language, "\x0a\x10\x0a\x05ui.ok\x12\x07Va bene");

    const Core::Config received = ConfigTransport::ConfigFromTransport(sent);
    EXPECT_TRUE(Records::ToBytes(ConfigTransport::ConfigToTransport(received)) == Records::ToBytes(sent));
    EXPECT_EQ(received.Hash, "abc");
    EXPECT_EQ(received.Language, config.Language);
    EXPECT_EQ(received.GetStructure("b_town_hall.3")->UpgradeTime, config.GetStructure("b_town_hall.3")->UpgradeTime);
    EXPECT_GT(received.HeroSkills.Size() * received.Bundles.Size() * received.ShopItems.Size(), 0u);
    // These stay with the server.
    EXPECT_TRUE(received.PlayerSetup.Empty());
    EXPECT_TRUE(received.LangEnglish.Empty());
}

TEST(ConfigTransport, EverySectionIsNeeded) {
    using Message = Objects::Config;
    const Message whole = ConfigTransport::ConfigToTransport(Core::Config());
    EXPECT_EQ(whole.hqs, "");
    EXPECT_TRUE(ConfigTransport::ConfigFromTransport(whole).HQs.Empty());

    Records::Text Message::*const sections[] = {
        &Message::consts,      &Message::maps,     &Message::structures,   &Message::hqs,
        &Message::mines,       &Message::skills,   &Message::items,        &Message::army_units,
        &Message::language,    &Message::heroes,   &Message::boosts,       &Message::bundles,
        &Message::hero_skills, &Message::outposts, &Message::capabilities, &Message::shop_items};
    for (const auto section : sections) {
        for (const Records::Text& wrong : {Records::Text(), Records::Text("no table")}) {
            Message damaged = whole;
            damaged.*section = wrong;
            EXPECT_THROW(ConfigTransport::ConfigFromTransport(damaged), FormatError);
        }
    }
}

// ---- the download ----

struct ConfigDownloadTest : testing::Test {
    // The hash of the configuration that comes, or why none does.
    std::string Download(LocalServer::ServiceAnswer answer) {
        service.Enqueue("/config", std::move(answer));
        const auto downloading = ConfigTransport::ConfigFromURL(http, service.Url() + "/config");
        try {
            return PumpUntilDone(downloading).Hash;
        } catch (const FormatError&) {
            return "no configuration";
        } catch (const IoError& failure) {
            return failure.what();
        }
    }

    LoginService service;
    Platform::HttpClient http;
};

TEST_F(ConfigDownloadTest, EndsWithAConfigurationOrAFailure) {
    Core::Config config = Core::Config::TestConfig();
    config.Hash = "downloaded";
    const std::string bytes = Records::ToBytes(ConfigTransport::ConfigToTransport(config));

    EXPECT_EQ(Download({.contentType = "text/html", .body = bytes}), "downloaded");
    EXPECT_EQ(Download({.status = 404, .body = bytes}), "The server of the configuration answers with status 404");
    for (const std::string& body : {std::string(), std::string("<html>It works!</html>"), bytes.substr(0, 5'000)})
        EXPECT_EQ(Download({.body = body}), "no configuration");
    EXPECT_EQ(Download({.body = std::string((std::size_t{64} << 20) + 1, ' ')}),
              "No reply from 127.0.0.1: the reply is longer than allowed");
}

TEST_F(ConfigDownloadTest, CanBeStopped) {
    std::stop_source stop;
    stop.request_stop();
    const auto downloading = ConfigTransport::DownloadFrom(http, service.Url() + "/config", stop.get_token());
    EXPECT_THROW(PumpUntilDone(downloading), Cancelled);
    EXPECT_THAT(service.Requests(), testing::IsEmpty());
}

}  // namespace
}  // namespace Korrin::Transport
