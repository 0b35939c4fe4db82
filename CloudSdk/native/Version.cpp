/*
 * Makes a version record of its own or a view into an existing one, and has the property macros
 * generate the getter and setter of each field.
 */
#include "CloudSdk/native/Version.h"

#include "CloudSdk/native/Properties.h"

namespace Nimbo {

Version::Version() : Proxy("Version", NIMBOSDKPINVOKE::new_Version(), NIMBOSDKPINVOKE::delete_Version) {}
Version::Version(Abi::Object view) : Proxy("Version", view) {}

NIMBO_NUMBER_PROPERTY(Version, Version, Major, std::int32_t)
NIMBO_NUMBER_PROPERTY(Version, Version, Minor, std::int32_t)
NIMBO_NUMBER_PROPERTY(Version, Version, Revision, std::int32_t)
NIMBO_NUMBER_PROPERTY(Version, Version, Hotfix, std::int32_t)
NIMBO_TEXT_PROPERTY(Version, Version, String)

}  // namespace Nimbo
