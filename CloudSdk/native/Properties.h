// A record's values live in the library. These define the two functions of one property, in the source of its class.
#pragma once
#include "CloudSdk/native/NIMBOSDKPINVOKE.h"

#define NIMBO_TEXT_PROPERTY(Class, Native, Name)                                               \
    OptionalText Class::Name() const { return NIMBOSDKPINVOKE::Native##_##Name##_get(*this); } \
    void Class::Set##Name(const OptionalText& value) { NIMBOSDKPINVOKE::Native##_##Name##_set(*this, value); }

#define NIMBO_NUMBER_PROPERTY(Class, Native, Name, Type)                                                  \
    Type Class::Name() const { return static_cast<Type>(NIMBOSDKPINVOKE::Native##_##Name##_get(*this)); } \
    void Class::Set##Name(Type value) { NIMBOSDKPINVOKE::Native##_##Name##_set(*this, value); }
