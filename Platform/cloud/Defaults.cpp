// Every function that the bindings may call exists: these give way to a definition elsewhere. One that may report an
// error says that it is not available.
#include "Base/Errors.h"
#include "Platform/cloud/Library.h"

namespace Nimbo::Abi {
extern "C" {

#define ENTRY(name, Result, ...) \
    __attribute__((weak)) Result Nimbo_##name(__VA_ARGS__) noexcept { return Result(); }
#define CHECKED(name, Result, ...)                                                                          \
    __attribute__((weak)) Result Nimbo_##name(__VA_ARGS__) noexcept {                                       \
        return Try([]() -> Result { throw Korrin::InvalidOperation("Nimbo_" #name " is not available"); }); \
    }
#include "Platform/cloud/Entries.def"

}  // extern "C"
}  // namespace Nimbo::Abi
