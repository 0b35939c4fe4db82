// The error that the library reported while it ran the current call. Each thread has its own.
#pragma once
#include <memory>

#include "CloudSdk/native/Error.h"

namespace Nimbo::SWIGPendingException {

void Set(std::shared_ptr<const Error> error);
bool Pending();
std::shared_ptr<const Error> Retrieve();  // takes it, or none

void Raise();  // throws it, if there is one

}  // namespace Nimbo::SWIGPendingException
