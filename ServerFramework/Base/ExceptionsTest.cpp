#include "ServerFramework/Base/Exceptions.h"

#include "ServerFramework/Base/MiniBuf.h"

namespace ServerFramework::Sample {

using MiniBuf::StringCodec;
using MiniBuf::WriteField;

struct RuleError : Korrin::Failure {
    RuleError() : Failure("a rule was broken") {}
    explicit RuleError(std::uint32_t number) : Failure("Rule " + std::to_string(number)), rule(number) {}
    std::uint32_t rule = 0;
};
struct HarshRuleError : RuleError {
    using RuleError::RuleError;
};

const TransportedType ruleError(
    std::in_place_type<RuleError>, "Sample.RuleError", "Sample, Version=1.0.0.0",
    [](std::string& out, const RuleError& error) { WriteField<MiniBuf::UInt32Codec>(out, 1, error.rule); },
    [](Korrin::ByteView fields, RuleError& error) {
        MiniBuf::Payload record(fields), payload;
        for (std::uint16_t id = 0; MiniBuf::ReadField(record, id, payload);)
            if (id == 1 && !MiniBuf::UInt32Codec::Read(payload, error.rule)) return false;
        return true;
    });

std::exception_ptr Read(const std::string& bytes) {
    std::exception_ptr error;
    EXPECT_TRUE(ExceptionCodec::Read(bytes, error));
    return error;
}
template <class E>
std::string Written(const E& error) {
    std::string out;
    EXPECT_TRUE(ExceptionCodec::Write(out, std::make_exception_ptr(error)));
    return out;
}
template <class E>
E Caught(const std::exception_ptr& error) {
    try {
        std::rethrow_exception(error);
    } catch (const E& expected) {
        return expected;
    }
}

TEST(ExceptionCodec, AKnownTypeArrivesAsItself) {
    const std::string bytes = Written(RuleError(70000));
    std::string expected;
    WriteField<StringCodec>(expected, 0xFF00, "Sample.RuleError, Sample, Version=1.0.0.0");
    WriteField<StringCodec>(expected, 0xFF01, "Rule 70000");
    WriteField<MiniBuf::UInt32Codec>(expected, 1, 70000u);
    EXPECT_EQ(bytes, expected);

    const auto error = Caught<RuleError>(Read(bytes));
    EXPECT_STREQ(error.what(), "Rule 70000");
    EXPECT_EQ(error.rule, 70000u);
}

TEST(ExceptionCodec, AnyOtherTypeArrivesAsTheBaseType) {
    EXPECT_STREQ(Caught<TransportedError>(Read(Written(HarshRuleError(3)))).what(), "Rule 3")
        << "the codec of the base is not the type's own";

    const auto plain = Caught<TransportedError>(Read(Written(std::runtime_error("no room"))));
    EXPECT_STREQ(plain.what(), "no room");
    EXPECT_EQ(plain.type, "System.Exception");
    EXPECT_EQ(plain.stackTrace, "");

    const auto passedOn = Caught<TransportedError>(Read(Written(TransportedError("m", "Some.Error", "at A\nat B"))));
    EXPECT_EQ(passedOn.type, "Some.Error");
    EXPECT_EQ(passedOn.stackTrace, "at A\nat B");
    EXPECT_EQ(Written(TransportedError("m", "T", " \n ")), Written(TransportedError("m", "T")));
    EXPECT_STREQ(Caught<TransportedError>(Read(Written(7))).what(), "an exception of an unknown type");
}

TEST(ExceptionCodec, ReadsWhatIsMissingOrBroken) {
    EXPECT_FALSE(Read(""));

    std::string nameless;
    WriteField<StringCodec>(nameless, 0xFF01, "why");
    WriteField<StringCodec>(nameless, 0xFF02, "where");
    const auto error = Caught<TransportedError>(Read(nameless + "\x01\x02\x03"));
    EXPECT_STREQ(error.what(), "why");
    EXPECT_EQ(error.type, "System.Exception");
    EXPECT_EQ(error.stackTrace, "where");

    // of another release, and without its text
    std::string bare;
    WriteField<StringCodec>(bare, 0xFF00, "Sample.RuleError, Sample, Version=1.2.0.0");
    EXPECT_STREQ(Caught<RuleError>(Read(bare)).what(), "a rule was broken");

    WriteField<StringCodec>(bare, 1, "x");
    std::exception_ptr none;
    EXPECT_FALSE(ExceptionCodec::Read(bare, none)) << "a number in one byte";

    std::string out;
    EXPECT_FALSE(ExceptionCodec::Write(out, std::make_exception_ptr(std::runtime_error(std::string(70000, 'x')))));
}

TEST(ExceptionCodec, NamesTypesShortly) {
    EXPECT_EQ(ShortTypeName(std::make_exception_ptr(RuleError(1))), "RuleError");
    EXPECT_EQ(ShortTypeName(std::make_exception_ptr(7)), "int");
    EXPECT_EQ(ShortTypeName(nullptr), "");
}

}  // namespace ServerFramework::Sample
