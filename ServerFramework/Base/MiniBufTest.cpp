/*
 * Pins the byte layout of MiniBuf and what its readers do with damaged input, then uses QueryError
 * as a real record built from it. Payloads are views, so the strings behind them have to live
 * while they are read. Expected bytes are spelled out, so that a change to the wire form shows up
 * even if writer and reader still agree with each other.
 */
#include "ServerFramework/Base/MiniBuf.h"

#include "ServerFramework/Base/QueryError.h"

namespace ServerFramework::MiniBuf {

using std::string_literals::operator""s;

TEST(MiniBuf, FieldsHaveTheirLengthInFront) {
    std::string out = "x";
    EXPECT_TRUE(WriteField<UInt32Codec>(out, 0x0102, 65536u));
    EXPECT_TRUE(WriteField<StringCodec>(out, 3, ""));
    // Behind the "x" stand id 0x0102, length 4 and 65536, each lowest byte first, then id 3 with
    // length 0. The "x" shows that lengths are counted from the field and not from the start of
    // the string.
    EXPECT_EQ(out, "x\x02\x01\x04\x00\x00\x00\x01\x00\x03\x00\x00\x00"s);

    Payload record(std::string_view(out).substr(1)), payload;
    std::uint16_t id = 0;
    std::uint32_t number = 0;
    ASSERT_TRUE(ReadField(record, id, payload));
    EXPECT_EQ(id, 0x0102);
    EXPECT_TRUE(UInt32Codec::Read(payload, number));
    EXPECT_EQ(number, 65536u);
    ASSERT_TRUE(ReadField(record, id, payload));
    EXPECT_EQ(id, 3);
    EXPECT_TRUE(payload.empty());
    EXPECT_FALSE(ReadField(record, id, payload));
}

TEST(MiniBuf, APayloadHasAtMost65535Bytes) {
    std::string out;
    EXPECT_TRUE(WriteField<StringCodec>(out, 1, std::string(65535, 'a')));
    // 65535 is the largest length that two bytes can hold, so both are 0xFF; one byte more is
    // refused.
    EXPECT_EQ(out.substr(0, 4), "\x01\x00\xFF\xFF"s);
    EXPECT_FALSE(WriteField<StringCodec>(out, 1, std::string(65536, 'a')));
}

TEST(MiniBuf, WhatIsCutShortIsRefused) {
    Payload payload;
    std::uint16_t id = 0;
    // In turn: nothing at all, a header with a byte missing, and a payload that claims 2 bytes but
    // has 1.
    for (const std::string& bytes : {""s, "\x01\x00\x02"s, "\x01\x00\x02\x00x"s}) {
        Payload record(bytes);
        EXPECT_FALSE(ReadField(record, id, payload)) << bytes.size();
        EXPECT_TRUE(payload.empty());
    }
    std::uint32_t number = 7;
    EXPECT_FALSE(UInt32Codec::Read(Payload("\x01\x00\x00"s), number));
    // A failed read still sets the number, so the 7 from before is gone.
    EXPECT_EQ(number, 0u);

    std::vector<std::string> list;
    using Strings = ListCodec<StringCodec>;
    EXPECT_FALSE(Strings::Read(Payload("\x01"s), list));
    // The list claims 65535 elements but holds only "x". Reading stops at the second one, and the
    // capacity shows that no room was reserved for the claimed number.
    EXPECT_FALSE(Strings::Read(Payload("\xFF\xFF\x01\x00x"s), list));
    EXPECT_LT(list.capacity(), 10u) << "believed the number";
    EXPECT_TRUE(Strings::Read(Payload("\x02\x00\x01\x00x\x00\x00"s), list));
    EXPECT_EQ(list, (std::vector<std::string>{"x", ""}));
}

TEST(MiniBuf, TextsAreRepaired) {
    // U+FFFD in UTF-8, which the reader puts in place of what it can't read.
    const std::string sign = "\xEF\xBF\xBD";
    // The number of signs matters too: the start of a character that breaks off gives one sign,
    // while a second byte outside its limits leaves the first alone, and every byte behind it gets
    // its own.
    const std::vector<std::pair<std::string, std::string>> cases{
        {"a\xC3\xA4\xE2\x82\xAC\xF0\x9F\x8F\xB0", "a\xC3\xA4\xE2\x82\xAC\xF0\x9F\x8F\xB0"},
        {"\xFFx", sign + "x"},
        {"\xC3", sign},
        {"\xE2\x82x", sign + "x"},
        {"\xC0\xAF", sign + sign},                        // longer than needed
        {"\xED\xA0\x80", sign + sign + sign},             // half of a pair
        {"\xF4\x90\x80\x80", sign + sign + sign + sign},  // beyond the last character
    };
    for (const auto& [bytes, expected] : cases) {
        std::string text;
        EXPECT_TRUE(StringCodec::Read(Payload(bytes), text));
        EXPECT_EQ(text, expected);
    }
}

TEST(QueryError, TravelsWithItsInnerErrors) {
    QueryError error{.type = "Outer", .message = ""};
    error.stackTrace = {{.file = "a.cs", .from = {1, 2}, .to = {3, 4}}, {}};
    error.innerErrors = {{.type = "Inner"}, {}};
    std::string out;
    ASSERT_TRUE(QueryErrorCodec::Write(out, error));
    QueryError read;
    // The appended field has id 0x63 and one byte, "z". The reader doesn't know the id and passes
    // over it.
    EXPECT_TRUE(QueryErrorCodec::Read(Payload(out + "\x63\x00\x01\x00z"s), read));  // with a field from the future
    EXPECT_EQ(read, error);
    // Here the last field claims 9 bytes and has one, so the whole record is refused rather than
    // read up to that point.
    EXPECT_FALSE(QueryErrorCodec::Read(Payload(out + "\x01\x00\x09\x00z"s), read));
}

TEST(QueryError, CantBeNestedWithoutEnd) {
    const auto reads = [](int depth) {
        QueryError error;
        // Each turn wraps a copy of the error so far in a new one, so the innermost error stands
        // in `depth` lists. 16 is the MaxDepth of Payload.
        for (int i = 0; i != depth; ++i) error = {.innerErrors = std::vector{error}};
        std::string out;
        return QueryErrorCodec::Write(out, error) && QueryErrorCodec::Read(Payload(out), error);
    };
    EXPECT_TRUE(reads(16));
    EXPECT_FALSE(reads(17));
}

TEST(QueryError, IsMadeFromAnException) {
    try {
        try {
            throw std::invalid_argument("inner");
        } catch (...) {
            // This must happen inside the handler, because throw_with_nested captures the
            // exception being handled as the inner one.
            std::throw_with_nested(std::runtime_error("outer"));
        }
    } catch (...) {
        const QueryError error = QueryError::FromException(std::current_exception());
        EXPECT_EQ(error.message, "outer");
        ASSERT_TRUE(error.innerErrors);
        // The type is expected without its namespace, and the stack trace holds one empty entry.
        const QueryError inner{.type = "invalid_argument", .message = "inner", .stackTrace = {{}}};
        EXPECT_EQ(*error.innerErrors, std::vector{inner});
    }
    const auto lines = QueryError::ParseStackTrace("at A\r\n\nat B");
    // Lines are split at '\n' alone: the '\r' stays in the text, and an empty line gives an entry
    // of its own.
    EXPECT_EQ(lines, (std::vector<StackTraceEntry>{{.file = "at A\r"}, {.file = ""}, {.file = "at B"}}));
}

}  // namespace ServerFramework::MiniBuf
