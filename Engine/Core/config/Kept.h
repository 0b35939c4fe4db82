// What a configuration record works out from its own fields when it is first asked, and then keeps.
//
// A copy works it out anew, because its fields may be changed. One thread at a time.
#pragma once
#include <memory>

namespace Korrin::Engine::Core {

template <class T>
class Kept {
public:
    Kept() = default;
    Kept(const Kept&) {}
    Kept(Kept&&) noexcept = default;
    Kept& operator=(const Kept& other) {
        if (this != &other) m_value = nullptr;
        return *this;
    }
    Kept& operator=(Kept&&) noexcept = default;

    // `make` gives the value. When it raises an error, nothing is kept.
    template <class Make>
    T& Get(Make make) const {
        if (!m_value) m_value = std::make_shared<T>(make());
        return *m_value;
    }

private:
    mutable std::shared_ptr<T> m_value;  // shared, so that records need not know T
};

}  // namespace Korrin::Engine::Core
