/*
 * Makes each variant with the library function for its type and takes it through the one private
 * constructor that owns its object. The constructor from an Abi::Object makes a view instead,
 * which deletes nothing.
 */
#include "CloudSdk/native/Variant.h"

#include "CloudSdk/native/NIMBOSDKPINVOKE.h"

namespace Nimbo {

using namespace NIMBOSDKPINVOKE;

Variant::Variant(Created created) : Proxy("Variant", created, delete_Variant) {}
Variant::Variant(Abi::Object view) : Proxy("Variant", view) {}

Variant::Variant() : Variant(new_Variant_0()) {}
Variant::Variant(const char* value) : Variant(new_Variant_1(value)) {}
Variant::Variant(const std::string& value) : Variant(new_Variant_1(value)) {}
Variant::Variant(std::int32_t value) : Variant(new_Variant_3(value)) {}
Variant::Variant(std::int64_t value) : Variant(new_Variant_4(value)) {}
Variant::Variant(double value) : Variant(new_Variant_5(value)) {}
Variant::Variant(const Variant& other) : Variant(new_Variant_6(other)) {}
// Kept apart from the constructors because the public one accepts exactly bool; otherwise any
// pointer would convert to it.
Created Variant::FromBool(bool value) { return new_Variant_2(value); }

// The library's number is taken over unchanged, so the enumerators must keep their order.
Variant::VariantType Variant::GetVariantType() const { return static_cast<VariantType>(Variant_GetVariantType(*this)); }
OptionalText Variant::StringValue() const { return Variant_StringValue(*this); }
std::int64_t Variant::IntValue() const { return Variant_IntValue(*this); }
double Variant::DoubleValue() const { return Variant_DoubleValue(*this); }
bool Variant::BoolValue() const { return Variant_BoolValue(*this); }

}  // namespace Nimbo
