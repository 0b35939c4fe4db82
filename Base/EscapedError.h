// For those who gather failures: which records of the log tell of an exception that escaped, see Guarded() in Errors.h.
#pragma once
#include "Base/Log.h"

namespace Korrin {

bool IsEscapedError(const LogRecord& record);

}  // namespace Korrin
