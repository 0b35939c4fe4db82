/*
 * Keeps a file-wide pointer to the one living Device.
 */
#include "Platform/device/Device.h"

#include "Base/Errors.h"

namespace Korrin::Platform {
namespace {

Device* s_current = nullptr;

}  // namespace

Device::Device(DeviceParts parts) : m_parts(std::move(parts)) {
    // A throwing constructor runs no destructor, so a refused second device leaves the first
    // registered.
    if (s_current) throw InvalidOperation("There is a device already");
    s_current = this;
}
Device::~Device() { s_current = nullptr; }

Device& Device::Current() {
    if (!s_current) throw InvalidOperation("There is no device");
    return *s_current;
}

}  // namespace Korrin::Platform
