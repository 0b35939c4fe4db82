// The contracts beside schema/*.proto, which the official compiler turns into classes of its own.
#include <google/protobuf/descriptor.h>
#include <google/protobuf/io/coded_stream.h>
#include <google/protobuf/message.h>

#include <map>
#include <set>

#include "Base/Text.h"
#include "Base/records/TestMessages.h"
#include "Engine/Transport/contracts/Analytics.h"
#include "Engine/Transport/contracts/ChatMessages.h"
#include "Engine/Transport/contracts/Environments.h"
#include "Engine/Transport/contracts/GameMessages.h"
#include "Engine/Transport/contracts/GameProtocol.h"
#include "Engine/Transport/contracts/HackMessages.h"
#include "Engine/Transport/contracts/IdentityRecords.h"
#include "Engine/Transport/contracts/LoginMessages.h"
#include "Engine/Transport/contracts/SystemMessages.h"
#include "Engine/Transport/contracts/Vectors.h"
#include "Engine/Transport/contracts/objects/GameConfig.h"

namespace Korrin::Transport {
namespace {

namespace Official = google::protobuf;
using ServerFramework::AnyMessage;
using ServerFramework::MessageType;

// Those that no message with an opcode contains.
std::vector<const MessageType*> OtherTypes() {
    using namespace Protobuf::Login;
    using namespace Protobuf::Shared;
    using namespace Ostrel::Analytics;
    // These have no opcode through which the test could reach them, so each has to be named. What
    // they contain, such as PlayerIds in MapOpRespWithPlayers, is tested along with them.
    const auto& rows =
        ServerFramework::rowsOf<LoginRequest, LoginResponse, LinkRequest, LinkResponse, UnlinkRequest,
                                OstrelRefreshResponse, OstrelPlayer, InfraPingRequest, InfraPingResponse,
                                PlayerEventBatches, MultiPlayerEventBatches, ServerEvents, Sys::MapOpRespWithPlayers,
                                Objects::Config, Login::IdentityStorage, Types::Vector2, Types::Vector3,
                                ServerFramework::Environment::ServerEnvironmentList>;
    return {rows.begin(), rows.end()};
}

// The generated pool knows the official classes linked into the program, here under our full name
// with "Schema." in front. A type that isn't found throws, so it fails the test instead of being
// passed over.
const Official::Descriptor& SchemaOf(const MessageType& type) {
    const auto* found = Official::DescriptorPool::generated_pool()->FindMessageTypeByName("Schema." + type.FullName());
    if (!found) throw std::runtime_error("not in the schema: " + type.FullName());
    return *found;
}

// ---- the bytes ----

// Puts a field that the schema doesn't know into the message and into all messages in it.
void AddUnknown(Official::Message& message, Records::Chance& chance) {
    const auto& type = *message.GetDescriptor();
    const auto& fields = *message.GetReflection();
    // Number 1 is tried first, then random steps lead upwards until the schema has no field with
    // that number.
    int number = 1;
    while (type.FindFieldByNumber(number)) number += static_cast<int>(chance.Below(30));
    fields.MutableUnknownFields(&message)->AddLengthDelimited(number, chance.Bytes());
    for (int i = 0; i != type.field_count(); ++i) {
        const auto* field = type.field(i);
        if (field->cpp_type() != field->CPPTYPE_MESSAGE || field->is_map()) continue;
        // HasField is asked before MutableMessage, which would otherwise create a missing
        // submessage and, in a oneof, drop the member that is set.
        if (field->is_repeated())
            for (int n = 0; n != fields.FieldSize(message, field); ++n)
                AddUnknown(*fields.MutableRepeatedMessage(&message, field, n), chance);
        else if (fields.HasField(message, field))
            AddUnknown(*fields.MutableMessage(&message, field), chance);
    }
}

// The same message with its fields in descending order, here and in all messages in it.
std::string Reversed(const std::string& bytes, const Official::Descriptor& type) {
    // The key is the whole tag, field number times 8 plus wire type, so descending keys give
    // descending field numbers. Entries of a repeated field share a tag and are appended to one
    // string, which keeps their order. For example, 08 05 12 01 61 holds fields 1 and 2 and
    // becomes 12 01 61 08 05.
    std::map<std::uint32_t, std::string, std::greater<>> fields;
    Official::io::CodedInputStream in(reinterpret_cast<const std::uint8_t*>(bytes.data()),
                                      static_cast<int>(bytes.size()));
    // ReadTag returns 0 at the end of the input; no valid tag is 0.
    while (const std::uint32_t key = in.ReadTag()) {
        std::string& field = fields[key];
        // The streams append to what the string already holds. It has its final length only when
        // both are destroyed at the end of the pass, so the strings are joined after the loop.
        Official::io::StringOutputStream end(&field);
        Official::io::CodedOutputStream out(&end);
        out.WriteTag(key);
        std::uint64_t number = 0;
        std::string content;
        switch (key & 7) {
            case 0:
                in.ReadVarint64(&number);
                out.WriteVarint64(number);
                break;
            case 5:
                in.ReadString(&content, 4);
                out.WriteString(content);
                break;
            default:
                in.ReadVarint64(&number);
                in.ReadString(&content, static_cast<int>(number));
                // Only content that the schema knows as a message is turned round. Text, packed
                // numbers and the random content of an unknown field are copied as they are, since
                // they needn't parse as fields.
                if (const auto* known = type.FindFieldByNumber(static_cast<int>(key >> 3));
                    known && known->message_type())
                    content = Reversed(content, *known->message_type());
                out.WriteVarint64(content.size());
                out.WriteString(content);
        }
    }
    std::string reversed;
    for (const auto& [key, field] : fields) reversed += field;
    return reversed;
}

// Size has to give the exact length in advance: the buffer is allocated from it, and Encode must
// then report the same number of bytes.
std::string Encoded(const AnyMessage& message) {
    std::string bytes(static_cast<std::size_t>(message.type->codec->Size(message)), '\0');
    const std::span window(reinterpret_cast<std::uint8_t*>(bytes.data()), bytes.size());
    EXPECT_EQ(message.type->codec->Encode(message, window), static_cast<std::int64_t>(bytes.size()));
    return bytes;
}

// A field that our table lacks would come back behind the unknown one; one of another type would change its bytes.
TEST(Schema, EveryContractIsWrittenAsTheOfficialClassesWriteIt) {
    auto types = GameMessages();
    const auto others = OtherTypes();
    types.insert(types.end(), others.begin(), others.end());
    Records::Chance chance(7);
    for (const MessageType* type : types) {
        const auto& schema = SchemaOf(*type);
        for (int i = 0; i != 40; ++i) {
            // The generated factory serves only descriptors of the generated pool, which is where
            // SchemaOf looks. New leaves the object to the caller, hence the unique_ptr.
            const std::unique_ptr<Official::Message> official(
                Official::MessageFactory::generated_factory()->GetPrototype(&schema)->New());
            chance.Fill(*official);
            AddUnknown(*official, chance);
            const std::string bytes = official->SerializeAsString();
            AnyMessage ours;
            // The official bytes have the known fields by rising number and the unknown ones last.
            // Decoding them reversed shows that Decode doesn't rely on that order and that Encode
            // restores it.
            const std::string sent = Reversed(bytes, schema);
            // Decode has to report that it used all the bytes; stopping early would count as a
            // failure.
            ASSERT_EQ(type->codec->Decode(ours, sent), static_cast<std::int64_t>(sent.size()));
            ASSERT_EQ(Records::Hex(Encoded(ours)), Records::Hex(bytes)) << official->DebugString();
        }
    }
}

// Whoever forgets to put a message into the table of its service hears of it here.
TEST(Schema, EveryMessageWithAnOpcodeIsInTheGamesProtocol) {
    std::set<const Official::FileDescriptor*> files;
    std::map<int, std::string> ours, theirs;
    // A schema file is reached through any of its messages that the protocol lists. All top-level
    // messages of that file are then searched for an opcode.
    for (const auto& [opcode, type] : GameProtocol()) {
        ours[opcode] = "Schema." + type->FullName();
        files.insert(SchemaOf(*type).file());
    }
    for (const auto* file : files)
        for (int i = 0; i != file->message_type_count(); ++i)
            if (const auto* opcode = file->message_type(i)->FindEnumTypeByName("Opcode"))
                theirs[opcode->value(0)->number()] = file->message_type(i)->full_name();
    // Comparing whole maps finds an opcode missing on either side as well as one that belongs to a
    // different message.
    EXPECT_EQ(ours, theirs);
}

// ---- enumerations ----

// The schema writes some names in capitals with underscores.
std::string Plain(std::string_view name) { return ToLower(ReplaceAll(name, "_", "")); }

// Each enumeration is compared in its own call of the lambda. A failed ASSERT leaves only that
// call, so the others are still compared.
template <class... E>
void CompareEnumerations() {
    const auto compare = [](std::string name, std::span<const EnumMember> ours) {
        const auto* schema = Official::DescriptorPool::generated_pool()->FindEnumTypeByName("Schema." + name);
        ASSERT_TRUE(schema) << name;
        // The counts must match first, or ours[i] could run past the end. Members are compared by
        // position, so both sides also have to declare them in the same order.
        ASSERT_EQ(static_cast<std::size_t>(schema->value_count()), ours.size()) << name;
        for (int i = 0; i != schema->value_count(); ++i) {
            EXPECT_EQ(schema->value(i)->number(), ours[i].number) << name;
            // Plain makes the spellings alike: KICKED_BY_ADMIN and KickedByAdmin both become
            // kickedbyadmin.
            EXPECT_EQ(Plain(schema->value(i)->name()), Plain(ours[i].name)) << name;
        }
    };
    (compare(std::string(ServerFramework::TypeName<E>::full), EnumMembers<E>()), ...);
}

TEST(Schema, EnumerationsHaveTheSameNumbers) {
    // An enumeration is compared only if it is named here. The three ErrorCode types are separate
    // enumerations, so each has its own entry.
    CompareEnumerations<Protobuf::Shared::SessionStatus, Protobuf::Login::ProviderType,
                        Protobuf::Login::ConflictResolutionBehavior, Protobuf::Login::LinkStatus, Direction,
                        UpgradableType, OutpostAction, OutpostOccupier, TilloChannelType, TilloUserType,
                        Sys::ClientBlockReason, Sys::SetPlayerNameResult::ErrorCode, Sys::AddResourcesResult::ErrorCode,
                        Sys::EditInventoryItemResult::ErrorCode>();
}

}  // namespace
}  // namespace Korrin::Transport
