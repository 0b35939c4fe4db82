/*
 * Opens a shared library by its bare name and finds functions in it, turning either failure into
 * an Error.
 */
#include "CloudSdk/native/NativeLibrary.h"

#include <dlfcn.h>

#include "CloudSdk/native/Error.h"

namespace Nimbo {

NativeLibrary::NativeLibrary(const std::string& name) : m_name(name) {
    const std::string file = "lib" + name + ".so";
    // RTLD_NOW makes unresolved functions fail here instead of at a later call.
    m_handle = dlopen(file.c_str(), RTLD_NOW | RTLD_LOCAL);
    if (!m_handle) throw Error(ErrorKind::NotSupported, "Cannot load the library " + name + ": " + dlerror());
}

void* NativeLibrary::Find(const char* function) const {
    if (void* const found = dlsym(m_handle, function)) return found;
    throw Error(ErrorKind::NotSupported, "The library " + m_name + " has no function " + function);
}

}  // namespace Nimbo
