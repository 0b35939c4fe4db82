// Walks a native container, and reads each element when it gets there. It stops for good when the container has grown
// or shrunk since the start; Reset() begins anew.
#pragma once
#include <cstdint>
#include <functional>
#include <optional>
#include <utility>

#include "CloudSdk/native/Error.h"

namespace Nimbo {

template <class Element>
class Enumerator {
public:
    Enumerator(std::function<std::int32_t()> count, std::function<Element(std::int32_t)> read)
        : m_count(std::move(count)), m_read(std::move(read)), m_currentSize(m_count()) {}

    // False at the end, and when the container has another size.
    bool MoveNext() {
        const std::int32_t count = m_count();
        m_currentObject.reset();
        if (count != m_currentSize || m_currentIndex + 1 >= count) return false;
        m_currentObject.emplace(m_read(++m_currentIndex));
        return true;
    }

    const Element& Current() const {
        if (m_currentIndex == BeforeFirst) throw Error(ErrorKind::InvalidOperation, "Enumeration not started.");
        if (!m_currentObject) throw Error(ErrorKind::InvalidOperation, "Collection modified.");
        return *m_currentObject;
    }

    void Reset() {
        m_currentIndex = BeforeFirst;
        m_currentObject.reset();
        if (m_count() != m_currentSize) throw Error(ErrorKind::InvalidOperation, "Collection modified.");
    }

private:
    static constexpr std::int32_t BeforeFirst = -1;

    std::function<std::int32_t()> m_count;
    std::function<Element(std::int32_t)> m_read;
    std::int32_t m_currentIndex = BeforeFirst;
    std::optional<Element> m_currentObject;
    std::int32_t m_currentSize;
};

}  // namespace Nimbo
