// From the network thread to the application's thread, without a lock.
#pragma once
#include <array>
#include <atomic>
#include <bit>
#include <cstddef>
#include <cstdint>
#include <deque>
#include <optional>
#include <utility>
#include <vector>

namespace Marlis::ClientTransport {

// One thread puts items in and one takes them out.
template <class T>
class RingBuffer {
public:
    // Room for at least so many items: the next power of two, and 2 or more.
    explicit RingBuffer(std::size_t capacity) : m_entries(std::bit_ceil(capacity < 2 ? 2 : capacity)) {}

    std::size_t Capacity() const { return m_entries.size(); }
    std::size_t Count() const { return m_produced - m_consumed; }

    // False when the ring is full. The item then stays with the caller.
    bool TryEnqueue(T& item) {
        const std::uint64_t produced = m_produced.load(std::memory_order_relaxed);
        if (produced - m_consumed.load(std::memory_order_acquire) == Capacity()) return false;
        m_entries[produced % Capacity()] = std::move(item);
        m_produced.store(produced + 1, std::memory_order_release);
        return true;
    }
    std::optional<T> TryDequeue() {
        const std::uint64_t consumed = m_consumed.load(std::memory_order_relaxed);
        if (consumed == m_produced.load(std::memory_order_acquire)) return std::nullopt;
        std::optional<T> item(std::exchange(m_entries[consumed % Capacity()], T{}));  // the slot keeps nothing alive
        m_consumed.store(consumed + 1, std::memory_order_release);
        return item;
    }

private:
    std::vector<T> m_entries;
    // How many items ever came and went. Each has a cache line for itself, or the threads would slow each other down.
    alignas(64) std::atomic<std::uint64_t> m_produced = 0;
    alignas(64) std::atomic<std::uint64_t> m_consumed = 0;
};

// A ring that never makes its producer wait. What does not fit waits on the producer's side; until that has gone into
// the ring, the producer should take in no more.
template <class T>
class DispatchQueue {
public:
    explicit DispatchQueue(std::size_t capacity) : m_ring(capacity) {}

    // ---- the thread that puts in ----
    void Put(T item) {
        if (!HasRoom() || !m_ring.TryEnqueue(item)) m_overflow.push_back(std::move(item));
    }
    bool HasRoom() const { return m_overflow.empty(); }
    void Flush() {
        while (!m_overflow.empty() && m_ring.TryEnqueue(m_overflow.front())) m_overflow.pop_front();
    }

    // ---- the thread that takes out ----
    std::optional<T> Take() { return m_ring.TryDequeue(); }

private:
    RingBuffer<T> m_ring;
    std::deque<T> m_overflow;
};

}  // namespace Marlis::ClientTransport
