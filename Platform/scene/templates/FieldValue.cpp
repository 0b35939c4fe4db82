/*
 * Gives the readers of fields typed access to one value of a template's tree, and raises
 * FormatError when its kind is wrong. A FieldValue owns nothing: it points to the value and to the
 * TemplateLoading, so both must outlive it. Plain values come from the tree, measures from
 * Resources, and references and records from the loading.
 */
#include "Platform/scene/templates/FieldValue.h"

#include "Base/Errors.h"
#include "Platform/scene/templates/Resources.h"
#include "Platform/scene/templates/TemplateLoading.h"

namespace Korrin::Platform {

namespace {
template <class Kind>
const Kind& As(const TemplateValue& value, const char* expected) {
    if (const Kind* found = std::get_if<Kind>(&value.value)) return *found;
    throw FormatError(expected);
}
}  // namespace

bool FieldValue::IsNumber() const { return std::holds_alternative<double>(m_value->value); }
bool FieldValue::IsText() const { return std::holds_alternative<std::string>(m_value->value); }
bool FieldValue::IsList() const { return std::holds_alternative<TemplateValue::List>(m_value->value); }

bool FieldValue::Bool() const { return As<bool>(*m_value, "is neither true nor false"); }
double FieldValue::Number() const {
    // Text is taken as the name of a measure; whatever else is no double, such as true, raises in
    // As.
    if (!IsText()) return As<double>(*m_value, "is no number");
    if (const auto measure = Resources::FindMeasure(Text())) return *measure;
    throw FormatError("is no number, and names no measure: " + Text());
}
const std::string& FieldValue::Text() const { return As<std::string>(*m_value, "is no text"); }
std::size_t FieldValue::Count() const { return As<TemplateValue::List>(*m_value, "is no list").size(); }

FieldValue FieldValue::operator[](std::size_t index) const {
    // An index past the end raises std::out_of_range here, not FormatError, so callers keep it
    // below Count().
    return {As<TemplateValue::List>(*m_value, "is no list").at(index), *m_loading};
}

std::vector<float> FieldValue::Numbers(std::size_t count) const {
    // IsList is asked first because Count would raise its own message for a value that is no list.
    if (!IsList() || Count() != count) throw FormatError("is no list of " + std::to_string(count) + " numbers");
    std::vector<float> numbers;
    for (std::size_t i = 0; i < count; ++i) numbers.push_back(static_cast<float>((*this)[i].Number()));
    return numbers;
}

void FieldValue::FillRecord(const FieldTable& fields, void* record) const {
    m_loading->FillRecord(*m_value, fields, record);
}

Object& FieldValue::ReferredObject() const {
    const std::string& text = Text();
    if (!text.starts_with('#')) throw FormatError("is no reference: it does not begin with #");
    return m_loading->Find(std::string_view(text).substr(1), m_value->rootDistance);
}

BoundOperation FieldValue::ReferredOperation() const {
    const std::string_view text = Text();
    // Both dots are sought from the end, so the path may itself contain dots. In
    // "#Box/Main.BLWButton.Hide" they are at 19 and 9, which gives the operation Hide, the type
    // BLWButton and the path Box/Main.
    const std::size_t operationAt = text.rfind('.');
    // With the last dot at 0, operationAt - 1 would wrap round to the largest size_t and the
    // search would cover the whole text again.
    const std::size_t typeAt = operationAt == 0 ? std::string_view::npos : text.rfind('.', operationAt - 1);
    if (!text.starts_with('#') || operationAt == std::string_view::npos || typeAt == std::string_view::npos)
        throw FormatError("is no operation of the form #path.Component.Operation: " + std::string(text));
    const std::string_view type = text.substr(typeAt + 1, operationAt - typeAt - 1);
    const std::string_view name = text.substr(operationAt + 1);
    const Object& object = m_loading->Find(text.substr(1, typeAt - 1), m_value->rootDistance);
    for (const auto& component : object.Components())
        if (component->Type().Name() == type)
            if (const OperationInfo* operation = component->Type().Fields().FindOperation(name))
                return {component.get(), operation};
    throw FormatError("names no operation: " + std::string(text));
}

}  // namespace Korrin::Platform
