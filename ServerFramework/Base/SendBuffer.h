// Send buffers on loan: messages are written straight to where they are sent from.
//
//     BufferHandle handle = provider.LockSendBuffer();
//     const std::int64_t length = codec.Encode(message, handle.buffer);
//     if (length >= 0) connection.TransmitAndUnlock(context, opcode, Slice(handle.buffer, 0, length), handle);
//
// A transmission takes the buffer over and leaves the handle consumed. On every other path the handle gives the buffer
// back when it goes, so that no error keeps a buffer locked.
#pragma once
#include <cstdint>
#include <memory>
#include <span>
#include <utility>

namespace ServerFramework {

class BufferHandle;

// An owner of send buffers. It outlives the handles that it gives out, and says whether several writers may hold one at
// the same time.
class IBufferProvider {
public:
    virtual BufferHandle LockSendBuffer() = 0;
    // Takes the buffer back and consumes the handle.
    virtual void UnlockSendBuffer(BufferHandle& handle) noexcept = 0;

protected:
    ~IBufferProvider() = default;
};

// Belongs to one writer at a time.
class BufferHandle {
public:
    BufferHandle() = default;
    BufferHandle(std::span<std::uint8_t> lent, IBufferProvider* lender, std::shared_ptr<void> lendersOwn = nullptr)
        : buffer(lent), provider(lender), context(std::move(lendersOwn)) {}
    BufferHandle(BufferHandle&& other) noexcept { *this = std::move(other); }
    BufferHandle& operator=(BufferHandle&& other) noexcept {
        if (this == &other) return *this;
        Dispose();
        buffer = other.buffer;
        provider = other.provider;
        context = std::move(other.context);
        other.Consume();
        return *this;
    }
    ~BufferHandle() { Dispose(); }

    // Gives the buffer back, unless the handle is consumed.
    void Dispose() noexcept {
        if (provider) provider->UnlockSendBuffer(*this);
        Consume();
    }
    // Forgets the buffer: for the provider, and for a transmission that has taken the buffer over.
    void Consume() noexcept {
        buffer = {};
        provider = nullptr;
        context = nullptr;
    }

    std::span<std::uint8_t> buffer{};  // all that may be written
    IBufferProvider* provider{};       // none once the handle is consumed
    std::shared_ptr<void> context{};   // means something to the provider only
};

}  // namespace ServerFramework
