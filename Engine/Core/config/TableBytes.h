// A table of the configuration as bytes, which is how a download holds each of them. The constants are a record and
// have the functions of Base/records/Codec.h.
#pragma once
#include <string>

#include "Base/Bytes.h"
#include "Engine/Core/config/Config.h"

namespace Korrin::Engine::Core {

template <class Value>
std::string TableToBytes(const OrderedMap<std::string, Value>& table);

// Raises FormatError, and leaves the table as it was.
template <class Value>
void TableFromBytes(ByteView bytes, OrderedMap<std::string, Value>& table);

}  // namespace Korrin::Engine::Core
