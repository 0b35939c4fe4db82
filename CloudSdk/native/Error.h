// What goes wrong between the bindings and the cloud library.
#pragma once
#include <memory>
#include <string>
#include <utility>

#include "Base/Errors.h"

namespace Nimbo {

enum class ErrorKind {
    // What the library reports, in the order in which its callbacks are registered.
    Application,
    Arithmetic,
    DivideByZero,
    IndexOutOfRange,
    InvalidCast,
    InvalidOperation,
    IO,
    NullReference,
    OutOfMemory,
    Overflow,
    System,
    Argument,
    ArgumentNull,
    ArgumentOutOfRange,
    // What only the bindings raise.
    ObjectDisposed,
    NotSupported,  // the library, or one of its functions, is missing
};

struct Error : Korrin::Failure {
    Error(ErrorKind errorKind, const std::string& message, std::string nameAtFault = {},
          std::shared_ptr<const Error> earlier = {})
        : Failure(message), kind(errorKind), name(std::move(nameAtFault)), inner(std::move(earlier)) {}

    ErrorKind kind;
    std::string name;                    // the parameter at fault, or the class whose object was disposed
    std::shared_ptr<const Error> inner;  // what the same call had reported before
};

}  // namespace Nimbo
