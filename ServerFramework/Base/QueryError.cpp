#include "ServerFramework/Base/QueryError.h"

#include "Base/Errors.h"
#include "Base/Text.h"
#include "ServerFramework/Base/Exceptions.h"

namespace ServerFramework {

using MiniBuf::ListCodec;
using MiniBuf::Payload;
using MiniBuf::StringCodec;
using MiniBuf::UInt16Codec;

// ---- from an exception ----

std::vector<StackTraceEntry> QueryError::ParseStackTrace(std::string_view text) {
    std::vector<StackTraceEntry> entries;
    for (std::string& line : Korrin::Split(text, '\n')) entries.push_back({.file = std::move(line)});
    return entries;
}

QueryError QueryError::FromException(const std::exception_ptr& error) {
    QueryError record{.type = ShortTypeName(error), .message = Korrin::DescribeError(error)};
    record.stackTrace.emplace();
    try {
        std::rethrow_exception(error);
    } catch (const TransportedError& received) {
        if (!received.stackTrace.empty()) record.stackTrace = ParseStackTrace(received.stackTrace);
    } catch (const std::nested_exception& outer) {
        if (outer.nested_ptr()) record.innerErrors = {FromException(outer.nested_ptr())};
    } catch (...) {
    }
    return record;
}

// ---- on the wire ----

template <class Codec, class T>
static bool WriteIfPresent(std::string& out, std::uint16_t id, const std::optional<T>& value) {
    return !value || MiniBuf::WriteField<Codec>(out, id, *value);
}

// Calls `read` for each field. False when that is, or when the record ends inside a field.
template <class Read>
static bool ReadFields(Payload record, Read read) {
    std::uint16_t id = 0;
    Payload payload;
    while (record.size() >= 4)
        if (!MiniBuf::ReadField(record, id, payload) || !read(id, payload)) return false;
    return true;
}

bool StackTraceEntryCodec::Write(std::string& out, const StackTraceEntry& entry) {
    return WriteIfPresent<StringCodec>(out, 1, entry.file) &&
           MiniBuf::WriteField<UInt16Codec>(out, 2, entry.from.line) &&
           MiniBuf::WriteField<UInt16Codec>(out, 3, entry.from.column) &&
           MiniBuf::WriteField<UInt16Codec>(out, 4, entry.to.line) &&
           MiniBuf::WriteField<UInt16Codec>(out, 5, entry.to.column);
}
bool StackTraceEntryCodec::Read(const Payload& payload, StackTraceEntry& entry) {
    entry = {};
    return ReadFields(payload, [&](std::uint16_t id, const Payload& field) {
        switch (id) {
            case 1:
                return StringCodec::Read(field, entry.file.emplace());
            case 2:
                return UInt16Codec::Read(field, entry.from.line);
            case 3:
                return UInt16Codec::Read(field, entry.from.column);
            case 4:
                return UInt16Codec::Read(field, entry.to.line);
            case 5:
                return UInt16Codec::Read(field, entry.to.column);
            default:
                return true;
        }
    });
}

bool QueryErrorCodec::Write(std::string& out, const QueryError& error) {
    return WriteIfPresent<StringCodec>(out, 1, error.type) && WriteIfPresent<StringCodec>(out, 2, error.message) &&
           WriteIfPresent<ListCodec<StackTraceEntryCodec>>(out, 3, error.stackTrace) &&
           WriteIfPresent<ListCodec<QueryErrorCodec>>(out, 4, error.innerErrors);
}
bool QueryErrorCodec::Read(const Payload& payload, QueryError& error) {
    error = {};
    return ReadFields(payload, [&](std::uint16_t id, const Payload& field) {
        switch (id) {
            case 1:
                return StringCodec::Read(field, error.type.emplace());
            case 2:
                return StringCodec::Read(field, error.message.emplace());
            case 3:
                return ListCodec<StackTraceEntryCodec>::Read(field, error.stackTrace.emplace());
            case 4:
                return ListCodec<QueryErrorCodec>::Read(field, error.innerErrors.emplace());
            default:
                return true;
        }
    });
}

}  // namespace ServerFramework
