// The record of one level, made from a master record: a copy in which every formula has its value.
#pragma once
#include <memory>
#include <string_view>

#include "Engine/Core/config/ConfigRecords.h"

namespace Korrin::Engine::Core {

// Raises CoreError for a level outside the master's range and for a malformed formula. Army units have any level.
template <class Record>
std::shared_ptr<const Record> MakeLevelRecord(const Record& master, std::string_view id);

}  // namespace Korrin::Engine::Core
