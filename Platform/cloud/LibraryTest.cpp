/*
 * Calls the functions listed in Entries.def twice, first with empty arguments and then with
 * nonsense, and passes if the process survives, as no result is compared. Make picks an argument
 * by its type, and Call disposes of the result by its type.
 */
#include "Platform/cloud/Library.h"

#include <cstdlib>
#include <cstring>
#include <limits>

#include "Base/TestFolder.h"

namespace Nimbo::Abi {
namespace {

void IgnoreError(Text) noexcept {}
void IgnoreArgumentError(Text, Text) noexcept {}
// strdup allocates with malloc, which is why Call releases texts with std::free.
NewText Copy(Text text) noexcept { return strdup(text); }

// What a careless program gives: no objects and no texts, or damaged ones and numbers that make no sense.
enum class Given { Nothing, Nonsense };
template <class Argument>
Argument Make(Given given) {
    if (given == Given::Nonsense) {
        // The byte FF occurs in no valid UTF-8. Types without a line here get their empty value in
        // both rounds.
        if constexpr (std::is_same_v<Argument, Text>) return "\xFF";
        if constexpr (std::is_same_v<Argument, Int>) return -1;
        if constexpr (std::is_floating_point_v<Argument>) return std::numeric_limits<Argument>::quiet_NaN();
    }
    return Argument();
}

auto& s_made = *new std::vector<const void*>;  // never deleted: these objects have no common end

template <class Result, class... Arguments>
void Call(Result (*function)(Arguments...) noexcept, Given given) {
    // Texts have to be tested first: NewText is a pointer too and would otherwise end up in
    // s_made.
    if constexpr (std::is_same_v<Result, NewText>)
        std::free(function(Make<Arguments>(given)...));
    else if constexpr (std::is_pointer_v<Result>)
        s_made.push_back(function(Make<Arguments>(given)...));
    else
        function(Make<Arguments>(given)...);
}

TEST(LibraryTest, EveryFunctionBearsACarelessProgram) {
    const Korrin::TestFolder folder;
    setenv("NIMBOSDK_HOME", folder.Path().c_str(), 1);
    SWIGRegisterExceptionCallbacks_NIMBOSDK(IgnoreError, IgnoreError, IgnoreError, IgnoreError, IgnoreError,
                                            IgnoreError, IgnoreError, IgnoreError, IgnoreError, IgnoreError,
                                            IgnoreError);
    SWIGRegisterExceptionArgumentCallbacks_NIMBOSDK(IgnoreArgumentError, IgnoreArgumentError, IgnoreArgumentError);
    // The callbacks must be in place before the loop, since returned texts and reported errors go
    // through them.
    SWIGRegisterStringCallback_NIMBOSDK(Copy);
    for (const Given given : {Given::Nothing, Given::Nonsense}) {
#define ENTRY(name, ...) Call(Nimbo_##name, given);
#define CHECKED ENTRY
#include "Platform/cloud/Entries.def"
#undef ENTRY
#undef CHECKED
        Nimbo_Application_Update();  // the answers go nowhere
    }
    unsetenv("NIMBOSDK_HOME");
}

}  // namespace
}  // namespace Nimbo::Abi
