// A shared library whose functions are found by name. It is never unloaded: it may hold functions of ours, and we
// objects of its, until the process ends.
#pragma once
#include <string>

namespace Nimbo {

class NativeLibrary {
public:
    // Both raise an Error of kind NotSupported that names what is missing.
    explicit NativeLibrary(const std::string& name);
    void* Find(const char* function) const;

private:
    std::string m_name;
    void* m_handle;
};

}  // namespace Nimbo
