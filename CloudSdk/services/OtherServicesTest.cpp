// The services that share everything but their names with others: one test for what is particular to each.
#include "CloudSdk/CloudTest.h"
#include "CloudSdk/services/Ads.h"
#include "CloudSdk/services/AppConfiguration.h"
#include "CloudSdk/services/Assets.h"
#include "CloudSdk/services/AssetsInfoDict.h"
#include "CloudSdk/services/Attribution.h"
#include "CloudSdk/services/Eraser.h"
#include "CloudSdk/services/ErasureDialog.h"
#include "CloudSdk/services/GameLogItems.h"
#include "CloudSdk/services/GameLogs.h"
#include "CloudSdk/services/NetworkTime.h"
#include "CloudSdk/services/Summary.h"
#include "CloudSdk/session/NetworkCredentialsBuilders.h"
#include "CloudSdk/session/Player.h"

namespace Nimbo {
namespace {

using testing::ElementsAre;

class OtherServicesTest : public CloudTest {
protected:
    std::shared_ptr<Session> session = OpenSession();
    static constexpr auto Unexpected = [](auto&&...) { FAIL(); };
};

TEST_F(OtherServicesTest, AnErasureIsScheduledAndCancelled) {
    using State = Eraser::Erasure::ErasureState;
    const auto eraser = Eraser::New(*session);
    std::vector<Eraser::Erasure> seen;
    const auto keep = [&](const Eraser::Erasure& erasure) { seen.emplace_back(erasure); };
    bool cancelled = false;
    eraser->RequestErasure(keep, Unexpected);
    Application::Update();
    eraser->CancelErasure([&] { cancelled = true; }, Unexpected);
    eraser->GetErasureState(keep, Unexpected);
    Application::Update();
    ASSERT_EQ(seen.size(), 2);
    EXPECT_EQ(seen[0].State(), State::StateScheduled);
    EXPECT_GT(seen[0].ScheduledErasure(), seen[0].Created());
    EXPECT_TRUE(cancelled);
    EXPECT_EQ(seen[1].State(), State::StateNotScheduled);
    EXPECT_FALSE(ErasureDialog::IsSupported());
}

TEST_F(OtherServicesTest, AdsTellTheirHandlersUntilReplaced) {
    const auto ads = Ads::New(*session);
    std::vector<std::string> heard;
    ads->AddPlacement("top", 0, 0, 320, 50);
    ads->AddPlacement("shop", [&](const std::string&, const std::string& type, std::vector<std::uint8_t> content) {
        heard.push_back(type + " " + std::to_string(content.size()));
        return true;
    });
    ads->SetStateChangedHandler([&](auto&, auto) { heard.push_back("replaced"); });
    ads->Show("top");
    ads->SetStateChangedHandler([&](auto& placement, auto state) { heard.push_back(placement + ToText(state)); });
    ads->SetSizeChangedHandler(
        [&](auto&, auto width, auto height) { heard.push_back(std::to_string(width * height)); });
    ads->SetActionInvokedHandler([&](auto&, auto& action) { return heard.push_back(action), false; });
    EXPECT_TRUE(ads->Show("top"));
    ads->HandleClick("top");
    ads->RefreshNativePlacement("shop");
    Application::Update();
    EXPECT_THAT(heard, ElementsAre("topShown", "16000", "click", "text/plain 23"));
    EXPECT_EQ(ads->GetState("top"), Ads::State::Shown);
    EXPECT_CLOUD_ERROR(ads->Hide("bottom"), ArgumentOutOfRange, "bottom");

    ads->SetStateChangedHandler(nullptr);
    ads->Hide("top");
    ads->HandleClick("top");
    ads->Dispose();
    Application::Update();
    EXPECT_EQ(heard.size(), 4);
}

TEST_F(OtherServicesTest, NetworkTimeIsSynchronized) {
    const auto time = NetworkTime::New(*session);
    EXPECT_FALSE(time->IsSync());
    std::uint64_t told = 0;
    time->Sync([&](std::uint64_t now) { told = now; }, Unexpected);
    Application::Update();
    EXPECT_TRUE(time->IsSync());
    EXPECT_GE(time->GetTime(), told);
    EXPECT_GT(told, 1'600'000'000'000u);
    time->Dispose();
    EXPECT_CLOUD_ERROR(time->GetTime(), ObjectDisposed, "");
}

TEST_F(OtherServicesTest, WhatIsNotAvailableFails) {
    std::vector<std::string> errors;
    const auto failed = [&](auto code, const std::string&) { errors.push_back(ToText(code)); };
    Summary::New(*session)->RequestSummary(Unexpected, failed);
    AppConfiguration::New(*session)->Fetch(Unexpected, failed);
    ErasureDialog::New(*session)->Initialize(Unexpected, failed);
    const std::vector<std::uint8_t> content{1, 2, 3};
    std::vector<GameLogs::Item> items;
    items.emplace_back("log", "a.txt", "text/plain", content);
    items.emplace_back("empty", "b.txt", "text/plain", std::span<const std::uint8_t>());
    GameLogs::New(*session)->Post("crash", items, Unexpected, failed);
    Application::Update();
    EXPECT_THAT(errors, ElementsAre("OtherError", "ErrorOther", "OtherError", "OtherError"));

    std::string refusal;
    GameCenterNetworkCredentialsBuilder::New()->Authenticate(Unexpected, [&](auto& message) { refusal = message; });
    Application::Update();
    EXPECT_FALSE(refusal.empty());
}

TEST_F(OtherServicesTest, AssetsSayWhichAreMissing) {
    const auto assets = Assets::New(*session, true);
    std::vector<std::string> missing;
    bool removed = false;
    assets->Load(
        {"a", "b"}, 1000, Unexpected,
        [&](auto, auto names, Assets::ErrorCode status, auto&) {
            missing = std::move(names);
            EXPECT_EQ(status, Assets::ErrorCode::ErrorOther);
        },
        Unexpected);
    assets->RemoveObsoleteAssets([&](auto files) { removed = files.empty(); });
    assets->RemoveObsoleteAssets();
    Application::Update();
    EXPECT_THAT(missing, ElementsAre("a", "b"));
    EXPECT_TRUE(removed);
    EXPECT_CLOUD_ERROR(Attribution::SendPostInstallEvent("installed"), InvalidOperation, "not available");
}

TEST_F(OtherServicesTest, RecordsReadBackWhatTheyWereGiven) {
    using State = Summary::Response::SummaryState;
    const Summary::Response response(State::StateInProgress, 1, 2, 3, "id", "url", "details");
    const Summary::Response copy(response);
    EXPECT_EQ(copy.State(), State::StateInProgress);
    EXPECT_EQ(std::tuple(copy.Requested(), copy.Completed(), copy.EstimatedCompletion()), std::tuple(1, 2, 3));
    EXPECT_EQ(std::tuple(copy.Id(), copy.Url(), copy.Details()), std::tuple("id", "url", "details"));

    AssetsInfoDict infos;
    Assets::Info info;
    info.SetName("map");
    info.SetHash("#");
    info.SetSize(std::int64_t{1} << 33);
    infos.Add("map", info);
    const auto plain = ToDictionary(infos);
    infos.Clear();
    EXPECT_EQ(plain.At("map").Name(), "map");
    EXPECT_EQ(plain.At("map").Size(), std::int64_t{1} << 33);

    PlayerData data;
    EXPECT_TRUE(data.SetPublic("motto", "hi"));
    EXPECT_TRUE(data.SetPrivate({{"a", "b"}, {"c", "d"}}));
    data.SetGender(PlayerData::Gender::GenderFemale);
    EXPECT_EQ(PlayerData(data).GetPrivate().Size(), 2);
    EXPECT_EQ(OtherPlayerData(data).GetPublic().At("motto"), "hi");

    const NetworkCredentials google = GoogleNetworkCredentialsBuilder::Create("app", "token");
    EXPECT_EQ(google.GetNetworkProvider(), NetworkProvider::ProviderGoogle);
    EXPECT_EQ(google.GetNetworkName(), "Google");

    EXPECT_EQ(NIMBOSDK::SdkVersion()->Major(), NIMBOSDK::OstrelSdkMajor());
    EXPECT_EQ(NIMBOSDK::EngineVersion(), std::nullopt);
}

}  // namespace
}  // namespace Nimbo
