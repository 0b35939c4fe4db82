// Stands for one object of the cloud library.
//
// One that owns its object deletes it when it is disposed, at the latest at its end. The others are views into an
// object that the library keeps, and are good only while it does. A disposed proxy refuses every call.
//
// The library's objects belong to the main thread. Only Dispose() may be called on any other.
#pragma once
#include <atomic>
#include <optional>
#include <string>

#include "Platform/cloud/Abi.h"

namespace Nimbo {

using OptionalText = std::optional<std::string>;  // how the library's texts go either way

template <class Function, bool Checked>
class Entry;
using DeleteEntry = Entry<void(Abi::Object) noexcept, false>;

// An object that the library has just made, or failed to make. The proxy of its class has to take it.
struct [[nodiscard]] Created {
    Abi::NewObject object;
    const char* entry;  // the function that made it

    explicit operator bool() const { return object != nullptr; }
    // Raises what the library reported meanwhile, and also when there is no object.
    void Check() const;
};

class Proxy {
public:
    Proxy(const Proxy&) = delete;
    Proxy(Proxy&& other) noexcept;
    Proxy& operator=(Proxy&& other) noexcept;
    ~Proxy() { Dispose(); }

    // Twice does nothing, also from two threads at once.
    void Dispose() noexcept;

    // Raises an Error of kind ObjectDisposed that names the class.
    Abi::Object Handle() const;
    bool IsDisposed() const { return !m_swigCPtr; }

protected:
    Proxy(const char* className, Abi::Object view);
    Proxy(const char* className, Created created, const DeleteEntry& deleteEntry);

private:
    Proxy(const char* className, Abi::Object object, const DeleteEntry* deleteEntry);

    const char* m_className;
    std::atomic<Abi::Object> m_swigCPtr;  // none once disposed
    const DeleteEntry* m_delete;          // none for a view
};

}  // namespace Nimbo
