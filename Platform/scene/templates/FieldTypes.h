// How each type that fields may have is read from a template: see Description.h.
#pragma once
#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <type_traits>
#include <vector>

#include "Base/Enum.h"
#include "Platform/scene/Ref.h"
#include "Platform/scene/templates/FieldValue.h"
#include "Platform/scene/values/Color.h"
#include "Platform/scene/values/Curve.h"
#include "Platform/scene/values/Rect.h"
#include "Platform/scene/values/Vector.h"

namespace Korrin::Platform {

class FieldTable;
class Object;
class Template;
struct Sprite;

void ReadField(const FieldValue& value, bool& field);
void ReadField(const FieldValue& value, std::int32_t& field);
void ReadField(const FieldValue& value, float& field);
void ReadField(const FieldValue& value, double& field);
void ReadField(const FieldValue& value, std::string& field);
void ReadField(const FieldValue& value, Vector2& field);  // [x, y]
void ReadField(const FieldValue& value, Vector3& field);  // [x, y, z]
void ReadField(const FieldValue& value, Vector4& field);
void ReadField(const FieldValue& value, Rect& field);   // [x, y, width, height]
void ReadField(const FieldValue& value, Color& field);  // "#RRGGBB", "#RRGGBBAA", a name of the palette, or four parts
void ReadField(const FieldValue& value, Curve& field);  // [[time, value, slope in, slope out], ...]
void ReadField(const FieldValue& value, std::shared_ptr<const Template>& field);  // a resource path
void ReadField(const FieldValue& value, std::shared_ptr<const Sprite>& field);    // a name
void ReadField(const FieldValue& value, Ref<Object>& field);                      // "#path"

// Declared before the first is defined, so that lists may hold records, records lists, and so on.
template <class T>
void ReadField(const FieldValue& value, Ref<T>& field);  // "#path": the first component of that type there (Object.h)
template <class T>
void ReadField(const FieldValue& value, std::vector<T>& field);
template <class T>
void ReadField(const FieldValue& value, std::optional<T>& field);
template <NamedEnum E>
void ReadField(const FieldValue& value, E& field);  // by name
template <class T>
class Description;
template <class T>
concept Described = requires(Description<T>& description) {
    T::Describe(description);
};
template <Described T>
void ReadField(const FieldValue& value, T& record);  // (Description.h)

[[noreturn]] void RaiseMissingComponent(const Object& object);
std::int32_t ReadEnum(const FieldValue& value, const EnumNames& names);
void ReadRecord(const FieldValue& value, const FieldTable& fields, void* record);

template <class T>
void ReadField(const FieldValue& value, std::vector<T>& field) {
    std::vector<T> items(value.Count());
    for (std::size_t i = 0; i < items.size(); ++i) {
        T item{};  // std::vector<bool> lends no references
        ReadField(value[i], item);
        items[i] = std::move(item);
    }
    field = std::move(items);
}

template <class T>
void ReadField(const FieldValue& value, std::optional<T>& field) {
    T given{};
    ReadField(value, given);
    field = std::move(given);
}

template <NamedEnum E>
void ReadField(const FieldValue& value, E& field) {
    field = static_cast<E>(ReadEnum(value, EnumNamesOf(field)));
}

// Whether a field refers to nothing, where it could refer to something.
template <class T>
bool IsUnassigned(const T&) {
    return false;
}
template <class T>
bool IsUnassigned(const Ref<T>& ref) {
    return !ref;
}
template <class T>
bool IsUnassigned(const std::shared_ptr<T>& asset) {
    return !asset;
}

}  // namespace Korrin::Platform
