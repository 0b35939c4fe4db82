/*
 * Ties an object of the library to one handle, which is emptied when the proxy is disposed of or
 * moved from. An owner brings a delete function and a view brings none, so the same Dispose()
 * serves both. Handle() turns use after that into an error.
 */
#include "CloudSdk/native/Proxy.h"

#include "CloudSdk/native/NIMBOSDKPINVOKE.h"

namespace Nimbo {

void Created::Check() const {
    // Goes first, because a pending error tells why there is no object.
    SWIGPendingException::Raise();
    if (!object) throw Error(ErrorKind::InvalidOperation, std::string(entry) + " made no object");
}

Proxy::Proxy(const char* className, Abi::Object object, const DeleteEntry* deleteEntry)
    : m_className(className), m_swigCPtr(object), m_delete(deleteEntry) {}

Proxy::Proxy(const char* className, Abi::Object view) : Proxy(className, view, nullptr) {}

Proxy::Proxy(const char* className, Created created, const DeleteEntry& deleteEntry)
    : Proxy(className, reinterpret_cast<Abi::Object>(created.object), &deleteEntry) {
    created.Check();  // if that raises, the destructor deletes the object
}

Proxy::Proxy(Proxy&& other) noexcept : Proxy(other.m_className, other.m_swigCPtr.exchange(nullptr), other.m_delete) {}

Proxy& Proxy::operator=(Proxy&& other) noexcept {
    if (this == &other) return *this;
    Dispose();
    m_className = other.m_className;
    m_delete = other.m_delete;
    m_swigCPtr = other.m_swigCPtr.exchange(nullptr);
    return *this;
}

void Proxy::Dispose() noexcept {
    // The exchange gives the object to one caller only, so disposing twice, even from two threads,
    // deletes it once.
    const Abi::Object object = m_swigCPtr.exchange(nullptr);
    if (object && m_delete) Korrin::Guarded(m_className, [&] { (*m_delete)(object); });
}

Abi::Object Proxy::Handle() const {
    if (const Abi::Object object = m_swigCPtr) return object;
    throw Error(ErrorKind::ObjectDisposed, "Cannot access a disposed object.", m_className);
}

}  // namespace Nimbo
