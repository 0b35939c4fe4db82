/*
 * Finds the rows of a type's description by name, in the order they were described: the first
 * match wins, and an unknown name gives null.
 */
#include "Platform/scene/Description.h"

#include <algorithm>

namespace Korrin::Platform {

const FieldInfo* FieldTable::FindField(std::string_view name) const {
    const auto found = std::ranges::find(m_fields, name, &FieldInfo::name);
    return found == m_fields.end() ? nullptr : &*found;
}

const OperationInfo* FieldTable::FindOperation(std::string_view name) const {
    const auto found = std::ranges::find(m_operations, name, &OperationInfo::name);
    return found == m_operations.end() ? nullptr : &*found;
}

}  // namespace Korrin::Platform
