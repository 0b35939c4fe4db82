// The names by which templates fill a component or a record, and call it. Each type that has fields says so itself:
//
//     static void Describe(Description<GenericPopup>& is) {
//         is.Inherits<BLWScreen>();
//         is.Needs("m_title", &GenericPopup::m_title);
//         is.Field("m_icon", &GenericPopup::m_icon);
//         is.Operation("CloseClicked", &GenericPopup::CloseClicked);
//     }
//
// Fields may be numbers, texts, enumerations of Base/Enum.h, vectors, colours, curves, Refs, templates, sprites,
// events, records that describe themselves, lists of all these, and whatever has a ReadField of its own (FieldValue.h).
#pragma once
#include <functional>
#include <string>
#include <string_view>
#include <type_traits>
#include <variant>
#include <vector>

#include "Platform/scene/templates/FieldTypes.h"

namespace Korrin::Platform {

// One row of a description. `self` points to the object of the described type.
struct FieldInfo {
    std::string name;
    std::function<void(void* self, const FieldValue& value)> read;
    std::function<bool(const void* self)> isUnassigned;  // a reference, template or sprite that is none
    bool isNeeded = false;
};
// What an event gives to its listeners.
using EventArgument = std::variant<std::monostate, bool, float, std::string>;
struct OperationInfo {
    std::string name;
    std::function<void(void* self, const EventArgument& argument)> call;
};

class FieldTable {
public:
    const FieldInfo* FindField(std::string_view name) const;
    const OperationInfo* FindOperation(std::string_view name) const;
    const std::vector<FieldInfo>& Fields() const { return m_fields; }
    const std::vector<OperationInfo>& Operations() const { return m_operations; }

    // The table of a type, made at the first call.
    template <class T>
    static const FieldTable& Of();

private:
    template <class T>
    friend class Description;
    std::vector<FieldInfo> m_fields;
    std::vector<OperationInfo> m_operations;
};

template <class T>
class Description {
public:
    explicit Description(FieldTable& table) : m_table(table) {}

    template <class Owner, class Value>
    void Field(std::string_view name, Value Owner::*member) {
        m_table.m_fields.push_back(
            {std::string(name),
             [member](void* self, const FieldValue& value) { ReadField(value, static_cast<T*>(self)->*member); },
             [member](const void* self) { return IsUnassigned(static_cast<const T*>(self)->*member); }});
    }

    // A reference, template or other asset without which the component can't work. Where a template lacks it, that is
    // told, and the component stays asleep.
    template <class Owner, class Value>
    void Needs(std::string_view name, Value Owner::*member) {
        Field(name, member);
        m_table.m_fields.back().isNeeded = true;
    }

    // What an event list of a template may call: without an argument, or with one that suits the event.
    template <class Owner>
    void Operation(std::string_view name, void (Owner::*operation)()) {
        m_table.m_operations.push_back({std::string(name), [operation](void* self, const EventArgument&) {
                                            (static_cast<T*>(self)->*operation)();
                                        }});
    }
    template <class Owner, class Argument>
    void Operation(std::string_view name, void (Owner::*operation)(Argument)) {
        m_table.m_operations.push_back({std::string(name), [operation](void* self, const EventArgument& argument) {
                                            (static_cast<T*>(self)->*operation)(
                                                std::get<std::remove_cvref_t<Argument>>(argument));
                                        }});
    }

    template <class Base>
    void InheritsFrom(void (*)(Description<Base>&)) {
        Inherits<Base>();
    }
    template <class Base>
    void Inherits() {
        for (const FieldInfo& field : FieldTable::Of<Base>().Fields())
            m_table.m_fields.push_back({field.name,
                                        [read = field.read](void* self, const FieldValue& value) {
                                            read(static_cast<Base*>(static_cast<T*>(self)), value);
                                        },
                                        [none = field.isUnassigned](const void* self) {
                                            return none(static_cast<const Base*>(static_cast<const T*>(self)));
                                        },
                                        field.isNeeded});
        for (const OperationInfo& operation : FieldTable::Of<Base>().Operations())
            m_table.m_operations.push_back(
                {operation.name, [call = operation.call](void* self, const EventArgument& argument) {
                     call(static_cast<Base*>(static_cast<T*>(self)), argument);
                 }});
    }

private:
    FieldTable& m_table;
};

template <class T>
const FieldTable& FieldTable::Of() {
    static const FieldTable table = [] {
        FieldTable made;
        Description<T> description(made);
        if constexpr (Described<T>)
            T::Describe(description);
        else  // it has the description of the type that it derives from
            description.InheritsFrom(&T::Describe);
        return made;
    }();
    return table;
}

template <Described T>
void ReadField(const FieldValue& value, T& record) {
    ReadRecord(value, FieldTable::Of<T>(), &record);
}

}  // namespace Korrin::Platform
