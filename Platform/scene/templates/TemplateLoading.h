// Makes objects from the tree of a template or a scene: first all objects with their components, then the fields, so
// that references find what they name. Nothing wakes here. For Platform/scene only.
#pragma once
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "Platform/scene/Object.h"
#include "Platform/scene/templates/TemplateValue.h"

namespace Korrin::Platform {

class TemplateLoading {
public:
    explicit TemplateLoading(std::string file) : m_file(std::move(file)) {}

    std::unique_ptr<Object> Build(const TemplateValue& object);
    std::vector<std::unique_ptr<Object>> BuildAll(const TemplateValue::List& objects);

    // ---- for FieldValue, while fields are filled ----
    // Fills each field that the record names. What is wrong with one is reported, and the others go on.
    void FillRecord(const TemplateValue& record, const FieldTable& fields, void* self) const;
    // "Box/Title", from the root of the file that the value came from. Raises FormatError.
    Object& Find(std::string_view path, int rootDistance) const;

private:
    std::unique_ptr<Object> Make(const TemplateValue& node, Object* parent);
    void AddComponents(Object& object, const TemplateValue::List& components);
    // These report a value of another kind, and answer what a missing one means.
    const TemplateValue::List& ReadList(std::string_view key, const TemplateValue& node) const;
    bool ReadFlag(std::string_view key, const TemplateValue& node) const;
    void Place(Object& object, const TemplateValue& node);
    template <class Fields>
    Fields ReadPlace(std::string_view key, const TemplateValue& node) const;
    void FillAll();
    void RetireIncomplete();
    void Report(std::string_view key, std::string_view problem) const;

    struct ToFill {
        Component* component;
        const TemplateValue* fields;
    };
    std::string m_file;
    std::vector<std::unique_ptr<Object>> m_roots;
    std::vector<ToFill> m_toFill;

    const Object* m_object = nullptr;  // at work at the moment
    mutable std::string m_key;         // "BLWTween.m_tween." of it
};

}  // namespace Korrin::Platform
