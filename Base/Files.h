// Whole files, read with a limit and replaced in one step. Failures of the system are an IoError that names the path.
#pragma once
#include <cstddef>
#include <optional>
#include <string>

#include "Base/Bytes.h"

namespace Korrin {

// Who may use a new file: octal, as chmod takes it.
enum class FileMode : unsigned { OwnerOnly = 0600, Everyone = 0644 };

// The content, text or bytes. None when there is no such file. A file longer than `limit` bytes is an IoError.
std::optional<std::string> ReadFile(const std::string& path, std::size_t limit);

// Writes a new file beside `path` and puts it in place when it is complete and on the disk: a reader, a full disk or a
// loss of power meets the old content or the new, never a part. The folder has to exist.
void ReplaceFile(const std::string& path, ByteView content, FileMode mode);

}  // namespace Korrin
