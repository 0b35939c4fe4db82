/*
 * Throws the error for a position that the inline checks turned down.
 */
#include "ObjectModel/ListPlace.h"

#include "Base/Errors.h"
#include "Base/Text.h"

namespace Korrin::ObjectModel {

void RaiseOutOfRange(std::int32_t index, std::size_t count) {
    throw OutOfRange(FormatText("No element {0} in a list of {1}", index, count), "index");
}

}  // namespace Korrin::ObjectModel
