// A value of one of several types, for the fields of a profile.
#pragma once
#include <concepts>
#include <cstdint>
#include <string>

#include "Base/Enum.h"
#include "CloudSdk/native/Proxy.h"

namespace Nimbo {

class Variant : public Proxy {
public:
    KORRIN_MEMBER_ENUM(VariantType, TypeNull, TypeString, TypeBoolean, TypeInt, TypeDouble)

    Variant();  // null
    explicit Variant(const char* value);
    explicit Variant(const std::string& value);
    explicit Variant(std::same_as<bool> auto value) : Variant(FromBool(value)) {}
    explicit Variant(std::int32_t value);
    explicit Variant(std::int64_t value);
    explicit Variant(double value);
    explicit Variant(const Variant& other);
    explicit Variant(Abi::Object view);
    Variant(Variant&&) noexcept = default;
    Variant& operator=(Variant&&) noexcept = default;

    VariantType GetVariantType() const;
    // What the value is as another type is up to the library.
    OptionalText StringValue() const;
    std::int64_t IntValue() const;
    double DoubleValue() const;
    bool BoolValue() const;

private:
    explicit Variant(Created created);
    static Created FromBool(bool value);
};

}  // namespace Nimbo
