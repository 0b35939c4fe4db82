/*
 * Turns values of a template into fields, with one overload per type. An overload asks FieldValue
 * for the kind it needs, and FormatError is raised there or here when the value does not suit.
 * Names of colours, templates and sprites are looked up in Resources, while references and records
 * go back through the FieldValue to the loading in progress.
 */
#include "Platform/scene/templates/FieldTypes.h"

#include "Base/Errors.h"
#include "Base/Numbers.h"
#include "Platform/scene/Object.h"
#include "Platform/scene/templates/Resources.h"

namespace Korrin::Platform {

void ReadField(const FieldValue& value, bool& field) { field = value.Bool(); }
void ReadField(const FieldValue& value, float& field) { field = static_cast<float>(value.Number()); }
void ReadField(const FieldValue& value, double& field) { field = value.Number(); }
void ReadField(const FieldValue& value, std::string& field) { field = value.Text(); }

void ReadField(const FieldValue& value, std::int32_t& field) {
    const double number = value.Number();
    field = ToInt32(number);
    // The comparison is made in double, which holds each 32-bit integer exactly: 2.5 equals none
    // of them and raises.
    if (field != number) throw FormatError("is no whole number of 32 bits");
}

void ReadField(const FieldValue& value, Vector2& field) {
    const auto n = value.Numbers(2);
    field = {n[0], n[1]};
}
void ReadField(const FieldValue& value, Vector3& field) {
    const auto n = value.Numbers(3);
    field = {n[0], n[1], n[2]};
}
void ReadField(const FieldValue& value, Vector4& field) {
    const auto n = value.Numbers(4);
    field = {n[0], n[1], n[2], n[3]};
}
void ReadField(const FieldValue& value, Rect& field) {
    const auto n = value.Numbers(4);
    field = {n[0], n[1], n[2], n[3]};
}

void ReadField(const FieldValue& value, Color& field) {
    if (value.IsList()) {
        const auto n = value.Numbers(4);
        field = {n[0], n[1], n[2], n[3]};
        return;
    }
    // Text that begins with # goes to FromHtml and does not fall back to the palette when that
    // fails.
    const std::string& name = value.Text();
    const auto color = name.starts_with('#') ? Color::FromHtml(name) : Resources::FindColor(name);
    if (!color) throw FormatError("is no colour: " + name);
    field = *color;
}

void ReadField(const FieldValue& value, Curve& field) {
    // Keys are gathered apart and the field is set last, so a bad key leaves the curve as it was.
    // An empty list gives a curve without keys.
    std::vector<Curve::Key> keys;
    for (std::size_t i = 0; i < value.Count(); ++i) {
        const auto n = value[i].Numbers(4);
        keys.push_back({n[0], n[1], n[2], n[3]});
    }
    field = Curve(std::move(keys));
}

void ReadField(const FieldValue& value, std::shared_ptr<const Template>& field) {
    // The field shares the object that Resources keeps, so UnloadUnused spares the template as
    // long as the field holds it.
    field = Resources::LoadTemplate(value.Text());
    if (!field) throw FormatError("names no template: " + value.Text());
}

void ReadField(const FieldValue& value, std::shared_ptr<const Sprite>& field) {
    field = Resources::FindSprite(value.Text());
    if (!field) throw FormatError("names no sprite: " + value.Text());
}

void ReadField(const FieldValue& value, Ref<Object>& field) { field = &value.ReferredObject(); }

void RaiseMissingComponent(const Object& object) {
    throw FormatError("names an object without such a component: " + object.Path());
}

std::int32_t ReadEnum(const FieldValue& value, const EnumNames& names) {
    const auto number = names.Parse(value.Text(), {});
    if (!number) throw FormatError("is none of the names: " + value.Text());
    return *number;
}

// The record must be an object of the type that the table describes, since void* carries no type
// to check.
void ReadRecord(const FieldValue& value, const FieldTable& fields, void* record) { value.FillRecord(fields, record); }

}  // namespace Korrin::Platform
