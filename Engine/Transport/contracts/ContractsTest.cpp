#include "Base/DateTime.h"
#include "Base/Errors.h"
#include "Base/records/Codec.h"
#include "Base/records/TestMessages.h"
#include "Engine/Transport/contracts/Analytics.h"
#include "Engine/Transport/contracts/ChatMessages.h"
#include "Engine/Transport/contracts/Environments.h"
#include "Engine/Transport/contracts/GameMessages.h"
#include "Engine/Transport/contracts/HackMessages.h"
#include "Engine/Transport/contracts/IdentityRecords.h"
#include "Engine/Transport/contracts/LoginMessages.h"
#include "Engine/Transport/contracts/Pushes.h"
#include "Engine/Transport/contracts/SystemMessages.h"

namespace Korrin::Transport {
namespace {

template <class M>
std::string Bytes(const M& message) {
    return Records::Hex(Records::ToBytes(message));
}
template <class M>
M Read(std::string_view hex) {
    return Records::FromBytes<M>(Records::Unhex(hex));
}

// ---- what is written of a new message, and of one where only some members are set ----

TEST(Contracts, WriteRequiredNumbersAlwaysAndOptionalMembersWhenSet) {
    using Protobuf::Shared::SessionStatus;
    const std::vector<std::pair<std::string, std::string>> cases{
        {Bytes(CmdHealUnits{}), ""},
        {Bytes(CmdHackGetAllStructures{}), ""},
        {Bytes(CmdHackArmies{}), "10 00"},
        {Bytes(CmdHackOutposts{}), "08 01 10 01"},
        {Bytes(CmdSetName{}), "18 00"},
        {Bytes(CmdSetName{.name_discriminant = 0}), "18 00 20 00"},
        {Bytes(CmdWithdrawArmy{}), ""},
        {Bytes(CmdWithdrawArmy{.item = "", .purchase = false}), "1a 00 20 00"},
        {Bytes(CmdCollectProduction{.resource_type = ""}), "12 00"},
        {Bytes(CmdUpdateCustomPlayerData{.data = "x"}), "1a 01 78"},
        {Bytes(CmdSendChat{.text = "hi"}), "12 02 68 69"},
        {Bytes(MsgReload{}), ""},
        {Bytes(MsgReload{.reason = SessionStatus::Success}), "10 00"},
        {Bytes(Sys::Result{}), "08 00"},
        {Bytes(Sys::Result{.description = ""}), "08 00 12 00"},
        {Bytes(Sys::LoadMapRequest{.force = false}), "08 00 10 00"},
        {Bytes(Sys::BlockClientsRequest{}), "08 00 10 01"},
        {Bytes(Sys::DonationNotice{}), ""},
        {Bytes(Objects::Poi{.reserves = 0}), "08 00 18 00 20 00 38 00"},
        {Bytes(Protobuf::Login::LinkResponse{}), "08 01 10 00"},
        {Bytes(Protobuf::Login::LoginRequest{}), "30 00"},
        {Bytes(Ostrel::Analytics::Event{}), "10 00 18 00"},
    };
    for (std::size_t i = 0; i != cases.size(); ++i) EXPECT_EQ(cases[i].first, cases[i].second) << "case " << i;
}

TEST(Contracts, WriteTheOneMemberOfSeveralThatIsSet) {
    using namespace Engine::Messaging;
    using Sys::AddResourcesResult, Sys::SetPlayerNameResult;
    EXPECT_EQ(Bytes(Payload{}), "");
    EXPECT_EQ(Bytes(Payload{.payload = CombatReport{}}), "0a 00");
    EXPECT_EQ(Bytes(AddResourcesResult{}), "");
    EXPECT_EQ(Bytes(AddResourcesResult{.result = 7u}), "08 07");
    EXPECT_EQ(Bytes(AddResourcesResult{.result = AddResourcesResult::ErrorCode::InternalError}), "10 04");
    EXPECT_EQ(Bytes(SetPlayerNameResult{.result = SetPlayerNameResult::Success{}}), "0a 00");
    EXPECT_EQ(Bytes(SetPlayerNameResult{.result = SetPlayerNameResult::Error{}}), "12 02 08 01");
    // the last one on the wire counts
    EXPECT_EQ(std::get<1>(Read<AddResourcesResult>("10 04 08 07").result), 7u);
}

TEST(Contracts, KeepStoredIdentities) {
    const Login::IdentityStorage storage{
        .Environments = {{"prod", {.Identities = {{"GooglePlay", {.AuthId = "g", .AuthToken = "t"}}}}}, {"test", {}}}};
    const std::string bytes =
        "0a 1e 0a 04 70 72 6f 64 12 16 0a 14 0a 0a 47 6f 6f 67 6c 65 50 6c 61 79 12 06 0a 01 67 12 01 74 "
        "0a 08 0a 04 74 65 73 74 12 00";
    EXPECT_EQ(Bytes(storage), bytes);
    EXPECT_EQ(Bytes(Read<Login::IdentityStorage>(bytes)), bytes);
}

TEST(Contracts, WriteMomentsWithoutZeros) {
    using Protobuf::Timestamp;
    const std::vector<std::pair<std::string, std::string>> cases{
        {"1970-01-01T00:00:00Z", ""},
        {"1970-01-01T00:00:02.0000001Z", "08 02 10 64"},
        {"1969-12-31T23:59:59.5Z", "08 ff ff ff ff ff ff ff ff ff 01 10 80 ca b5 ee 01"},
    };
    for (const auto& [text, bytes] : cases) {
        const auto time = DateTime::Parse(text);
        EXPECT_EQ(Bytes(Timestamp::Of(time)), bytes);
        EXPECT_EQ(Read<Timestamp>(bytes).Time(), time);
    }
}

// ---- numbers of enumerations that have no name ----

TEST(Contracts, KeepUnknownNumbersButNotInSystemMessages) {
    EXPECT_EQ(static_cast<int>(*Read<MsgReload>("10 18").reason), 24);
    EXPECT_EQ(static_cast<int>(Read<Protobuf::Login::LinkResponse>("08 09").status), 9);

    EXPECT_THROW(Read<Sys::BlockClientsRequest>("08 00 10 00"), FormatError);
    EXPECT_THROW(Read<Sys::SetPlayerNameResult>("12 02 08 06"), FormatError);
    EXPECT_THROW(Read<Sys::AddResourcesResult>("10 03"), FormatError);
    EXPECT_THROW(Read<Sys::EditInventoryItemResult>("10 02"), FormatError);
}

// ---- the text form of channels and authors ----

TEST(Chat, ChannelsAndUsersHaveATextForm) {
    using enum TilloChannelType;
    EXPECT_EQ(ToText(TilloChannel{}), "map");
    EXPECT_EQ(ToText(TilloChannel::Of(GuildBoard, 77)), "guildboard-77");
    EXPECT_EQ(ToText(TilloChannel{.type = GuildBoard, .id = ""}), "guildboard-");
    EXPECT_EQ(ToText(TilloChannel::Of(static_cast<TilloChannelType>(9), "x")), "9-x");
    EXPECT_EQ(ToText(TilloUser::Of(TilloUserType::Player, -5)), "player--5");
    EXPECT_EQ(ToText(TilloUser::Of(TilloUserType::MapServer, "   ")), "mapserver");
}

TEST(Chat, ReadsTheTextForm) {
    struct Case {
        std::string text;
        int channel;  // 0 = none
        int user;
        Records::Text id;
    };
    const Case cases[]{
        {"GUILD-12-a", 2, 5, "12-a"}, {"guild", 2, 5, {}},     {"guild-", 2, 5, ""}, {"guild_board-3", 0, 5, "3"},
        {"3-x", 3, 3, "x"},           {"system-1", 0, 2, "1"}, {"", 0, 5, {}},       {"77-x", 77, 77, "x"},
        {"bot-5", 0, 5, "5"},         {" guild-1", 0, 5, "1"},
    };
    for (const auto& [text, type, userType, id] : cases) {
        const auto channel = TilloChannel::TryParse(text);
        const auto user = TilloUser::TryParse(text);
        EXPECT_EQ(channel ? static_cast<int>(channel->type) : 0, type) << text;
        EXPECT_EQ(static_cast<int>(user.type), userType) << text;
        EXPECT_EQ(user.id, id) << text;
        EXPECT_TRUE(!channel || channel->id == id) << text;
    }
}

}  // namespace
}  // namespace Korrin::Transport
