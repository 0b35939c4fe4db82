/*
 * Lets templates and callers reach a material's few values by property name. Describe, the setters
 * and GetColor share the tables of MaterialProperties, so an entry added there is known to the
 * template and to the code alike. Find turns a name into a pointer to the member, or reports it
 * and gives null. A setter tells the stage of a new picture only when a value really changes.
 */
#include "Platform/scene/world/Material.h"

#include "Base/Errors.h"
#include "Platform/scene/Stage.h"
#include "Platform/scene/templates/Resources.h"
#include "Platform/scene/templates/TemplateFaults.h"

namespace Korrin::Platform {

namespace {

// The looks share their values: each has one main colour, under the name that its users know it by.
template <class Value>
struct Property {
    std::string_view name;
    // Points to a member of the class, not into one material, so one constant table serves all of
    // them.
    Value Material::*value;
};

// Callers must check for null, which follows an unknown name once it has been reported. Count is
// deduced from the table's length.
template <class Value, std::size_t Count>
Value Material::*Find(const Property<Value> (&properties)[Count], std::string_view name) {
    for (const auto& property : properties)
        if (property.name == name) return property.value;
    ReportTemplateFault("Material", "", name, "is no property of a material");
    return nullptr;
}

}  // namespace

// Stands outside the unnamed namespace because Material names it as a friend; its tables need the
// private members.
struct MaterialProperties {
    // Three names lead to the same colour: what is set as "_Color" is also read as "_AttackColor"
    // and "_ReplaceG". Only "_ReplaceB" leads to the second.
    static constexpr Property<Color> Colors[] = {{"_Color", &Material::m_first},
                                                 {"_AttackColor", &Material::m_first},
                                                 {"_ReplaceG", &Material::m_first},
                                                 {"_ReplaceB", &Material::m_second}};
    static constexpr Property<float> Floats[] = {{"_ScaleX", &Material::m_scaleX},
                                                 {"_ScaleZ", &Material::m_scaleZ},
                                                 {"_DirectionToggle", &Material::m_direction}};
};

void Material::Describe(Description<Material>& is) {
    is.Field("look", &Material::m_look);
    is.Field("sprite", &Material::m_sprite);
    for (const auto& [name, value] : MaterialProperties::Colors) is.Field(name, value);
    for (const auto& [name, value] : MaterialProperties::Floats) is.Field(name, value);
    is.Field("offset", &Material::m_offset);
}

void Material::SetColor(std::string_view property, const Color& color) {
    const auto value = Find(MaterialProperties::Colors, property);
    // Setting the same colour again, as a caller may do each frame, asks for no new picture.
    if (!value || this->*value == color) return;
    this->*value = color;
    Stage::Current().PictureChanged();
}

Color Material::GetColor(std::string_view property) const {
    const auto value = Find(MaterialProperties::Colors, property);
    // An unknown name gives a default Color, after Find has reported it.
    return value ? this->*value : Color();
}

void Material::SetFloat(std::string_view property, float number) {
    const auto value = Find(MaterialProperties::Floats, property);
    if (!value || this->*value == number) return;
    // A NaN always gets this far, since it equals nothing, and is stopped here before it is
    // stored.
    if (!std::isfinite(number)) return ReportTemplateFault("Material", "", property, "was given no number");
    this->*value = number;
    Stage::Current().PictureChanged();
}

void Material::SetOffset(std::string_view texture, Vector2 offset) {
    if (texture != "_MainTex") return ReportTemplateFault("Material", "", texture, "is no texture of a material");
    // If either part is infinite or NaN, so is the sum, and one test covers both.
    if (m_offset == offset || !std::isfinite(offset.x + offset.y)) return;
    m_offset = offset;
    Stage::Current().PictureChanged();
}

void ReadField(const FieldValue& value, std::shared_ptr<Material>& field) {
    // The field is assigned before the check, so it is already null when the error is thrown.
    field = Resources::LoadMaterial(value.Text());
    if (!field) throw FormatError("names no material: " + value.Text());
}

}  // namespace Korrin::Platform
