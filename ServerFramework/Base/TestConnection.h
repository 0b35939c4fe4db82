// For tests: the two ends of a connection in memory. What one end sends waits as bytes until it is delivered.
//
//     TestConnection client(1), server(2);
//     TestConnection::Join(client, server);
//     ...
//     Exchange(client, server);  // delivers and updates until both are silent
#pragma once
#include <array>
#include <cstdint>
#include <deque>
#include <memory>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "Base/Errors.h"
#include "Base/MainLoop.h"
#include "Base/Task.h"
#include "ServerFramework/Base/ChainDispatcher.h"
#include "ServerFramework/Base/Exceptions.h"

namespace ServerFramework {

class TestConnection final : public IConnection {
public:
    static constexpr std::uint16_t Abort = 0xFF07, Cancel = 0xFF08, Duplicate = 0xFFF0, Success = 0xFFF1;

    struct Frame {
        std::uint16_t opcode;
        std::optional<QueryID32> queryId;
        std::string payload;
    };

    explicit TestConnection(std::uint64_t connectionId) : id(connectionId) {}
    static void Join(TestConnection& one, TestConnection& other) {
        one.m_peer = &other;
        other.m_peer = &one;
    }

    // Gives the peer what was sent, and answers how many messages that were. Those that nobody there takes are counted.
    std::size_t Deliver() {
        std::size_t count = 0;
        for (; !sent.empty(); ++count) {
            const Frame frame = std::move(sent.front());
            sent.pop_front();
            if (m_peer->Receive(frame) == DispatchResult::Unrecognized) ++unrecognized;
        }
        return count;
    }
    DispatchResult Receive(const Frame& frame) {
        const auto context = std::make_shared<Query>(*this, frame.queryId);
        if (frame.opcode == Success) return dispatchers.DispatchSuccess(*context);
        return dispatchers.Dispatch(context, frame.opcode, frame.payload);
    }

    void AddDispatcher(std::shared_ptr<IDispatch> dispatch) override { dispatchers.Add(std::move(dispatch)); }
    void RemoveDispatcher(const IDispatch& dispatch) override { dispatchers.Remove(dispatch); }
    QueryContext CreateContext(bool requireQueryId) override {
        return std::make_shared<Query>(*this, requireQueryId ? std::optional(QueryID32{++lastQuery}) : std::nullopt);
    }
    void Transmit(IQueryContext& context, std::uint16_t opcode, Korrin::ByteView payload) override {
        if (closed) throw Korrin::IoError("the connection is closed");
        sent.push_back({opcode, static_cast<Query&>(context).queryId, std::string(payload.Text())});
    }
    void TransmitAndUnlock(IQueryContext& context, std::uint16_t opcode, Korrin::ByteView payload,
                           BufferHandle& handle) override {
        Transmit(context, opcode, payload);
        UnlockSendBuffer(handle);
    }

    BufferHandle LockSendBuffer() override {
        ++lockedBuffers;
        return {std::span(m_buffer).first(bufferSize), this};
    }
    void UnlockSendBuffer(BufferHandle& handle) noexcept override {
        --lockedBuffers;
        handle.Consume();
    }

    const std::uint64_t id;
    ChainDispatcher dispatchers;
    std::deque<Frame> sent;
    std::size_t bufferSize = 1400;
    bool closed = false;
    std::uint32_t lastQuery = 0;
    int lockedBuffers = 0;
    int unrecognized = 0;

private:
    struct Query final : IQueryContext {
        Query(TestConnection& on, std::optional<QueryID32> number) : connection(on), queryId(number) {}

        std::uint64_t ConnectionId() const override { return connection.id; }
        std::optional<QueryID64> TryGetQueryId() const override {
            return queryId ? std::optional(QueryID64{queryId->wire}) : std::nullopt;
        }
        void Reply(std::uint16_t opcode, Korrin::ByteView payload) override {
            connection.Transmit(*this, opcode, payload);
        }
        void ReplyAndUnlockSendBuffer(std::uint16_t opcode, Korrin::ByteView payload, BufferHandle& handle) override {
            connection.TransmitAndUnlock(*this, opcode, payload, handle);
        }
        void ReplySuccess() override { Reply(Success, {}); }
        void ReplyAbort(const std::exception_ptr& error) override {
            std::string record;
            if (error) ExceptionCodec::Write(record, error);
            Reply(Abort, record);
        }
        void ReplyNoService(std::uint16_t) override {}
        void ReplyMissingQueryId(std::uint16_t) override {}
        void ReplyDuplicateQueryId() override { Reply(Duplicate, {}); }
        bool IsCancelOpcode(std::uint16_t opcode) const override { return opcode == Cancel; }
        bool IsAbortOpcode(std::uint16_t opcode) const override { return opcode == Abort; }
        void SendCancel() override { Reply(Cancel, {}); }
        BufferHandle LockSendBuffer() override { return connection.LockSendBuffer(); }
        void UnlockSendBuffer(BufferHandle& handle) noexcept override { connection.UnlockSendBuffer(handle); }

        TestConnection& connection;
        const std::optional<QueryID32> queryId;
    };

    TestConnection* m_peer = nullptr;
    std::array<std::uint8_t, 1 << 16> m_buffer{};
};

// "done", or the text of the task's failure.
template <class T>
std::string EndOf(const Korrin::Task<T>& task) {
    try {
        task.Result();
        return "done";
    } catch (const std::exception& error) {
        return error.what();
    }
}

// Delivers, runs and updates until both ends are silent.
inline void Exchange(TestConnection& one, TestConnection& other) {
    bool busy = true;
    while (busy) {
        busy = one.Deliver() + other.Deliver() != 0;
        busy |= Korrin::MainLoop::Current()->Pump();
        one.dispatchers.Update();
        other.dispatchers.Update();
        busy |= !one.sent.empty() || !other.sent.empty();
    }
}

}  // namespace ServerFramework
