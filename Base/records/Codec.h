// Records as bytes and back. For whoever sends, receives or stores them; the records themselves need Record.h only.
//
// Errors are of the family in Base/Errors.h. Reading trusts nothing: lengths are checked before anything is allocated,
// and nesting is limited.
#pragma once
#include <algorithm>
#include <cstdint>
#include <span>
#include <string>

#include "Base/Bytes.h"
#include "Base/records/Record.h"
#include "Base/records/Wire.h"

namespace Korrin::Records {

// Writes the record to the front of `window`. Answers the number of bytes written, or -1 when it does not fit; what
// stands in the window then means nothing.
template <class R>
std::int64_t Encode(const R& record, std::span<std::uint8_t> window) {
    Writer writer(window);
    try {
        WriteRecord(writer, record);
    } catch (const NoRoom&) {
        return -1;
    }
    const ByteView written = writer.Written();
    std::copy_n(written.data(), written.size(), window.data());
    return std::ssize(written);
}

// Reads fields into `record`, which keeps whatever they don't overwrite; lists go on. Answers the number of bytes read,
// which is all of them, or -1 when they end inside a field. Anything else that is wrong raises FormatError. In both
// cases the record holds what came before.
template <class R>
std::int64_t Decode(R& record, ByteView bytes) {
    Reader reader(bytes);
    try {
        ReadRecord(reader, record);
    } catch (const EndOfBytes&) {
        return -1;
    }
    return static_cast<std::int64_t>(bytes.size());
}

template <class R>
std::string ToBytes(const R& record) {
    Writer writer;
    WriteRecord(writer, record);
    return std::string(writer.Written());
}

// Raises FormatError for bytes that end early, too.
template <class R>
R FromBytes(ByteView bytes) {
    R record;
    Reader reader(bytes);
    ReadRecord(reader, record);
    return record;
}

}  // namespace Korrin::Records
