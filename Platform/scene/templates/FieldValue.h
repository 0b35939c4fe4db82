// One value in the file of a template, as the field behind it sees it. Whoever adds a type that fields may have writes
//
//     void ReadField(const FieldValue& value, MyType& field);
//
// beside that type. It raises FormatError when the value does not suit; the loader adds file, object and key, logs it
// and leaves the field as the constructor made it.
#pragma once
#include <cstddef>
#include <string>
#include <string_view>
#include <vector>

namespace Korrin::Platform {

class Component;
class FieldTable;
class Object;
struct OperationInfo;
struct TemplateValue;   // the file's tree
class TemplateLoading;  // the object tree that is being made

struct BoundOperation {
    Component* component;
    const OperationInfo* operation;
};

class FieldValue {
public:
    FieldValue(const TemplateValue& value, const TemplateLoading& loading) : m_value(&value), m_loading(&loading) {}

    bool IsNumber() const;
    bool IsText() const;
    bool IsList() const;

    // These raise FormatError when the value is of another kind.
    bool Bool() const;
    double Number() const;  // also by the name of a measure in look.json
    const std::string& Text() const;
    std::size_t Count() const;
    FieldValue operator[](std::size_t index) const;
    std::vector<float> Numbers(std::size_t count) const;  // a list of exactly so many
    // The members of a record, each into the field of its name.
    void FillRecord(const FieldTable& fields, void* record) const;

    // "#Box/Title": the object of the same template at that path below its root; "#" is the root.
    Object& ReferredObject() const;
    // "#Box/Main.BLWButton.Hide": what an event list calls.
    BoundOperation ReferredOperation() const;

private:
    const TemplateValue* m_value;
    const TemplateLoading* m_loading;
};

}  // namespace Korrin::Platform
