/*
 * Numbers, seals and repeats the messages of one channel on their way out, and opens, orders and
 * hands on those that come in. SendMessage sends at once or fills the backlog, and all packets
 * leave through the longer Transmit, which on reliable channels adds the receive state. What Open
 * accepts goes to Receive, which can deliver messages, free acknowledged buffers and let the
 * backlog move up. Nothing here has a timer, so repetitions and owed acknowledgements depend on
 * regular calls of Update.
 */
#include "ServerFramework/ClientTransport/Channel.h"

#include <algorithm>
#include <bit>
#include <cmath>

#include "Base/Numbers.h"
#include "ServerFramework/Base/Pack.h"
#include "ServerFramework/ClientTransport/ControlMessages.h"
#include "ServerFramework/ClientTransport/TransportLog.h"

namespace Marlis::ClientTransport {

namespace Pack = ServerFramework::Pack;
using Korrin::ByteView;
using ServerFramework::AnyMessage;

namespace {

constexpr std::int64_t RESEND_MIN = 50'000, RESEND_MAX = 3'000'000;
constexpr std::uint32_t MaxAckCounter = 255;  // it has 8 bits
constexpr std::uint32_t MaxAcks = 128;        // for one number: the rest is for its retransmissions

constexpr ProtocolMode Other(ProtocolMode mode) {
    return mode == ProtocolMode::Client ? ProtocolMode::Server : ProtocolMode::Client;
}

}  // namespace

// True lets the caller log and starts a new second; until that is over, calls are only counted.
// The next call that is due tells the count.
bool RejectionLog::IsDue(std::int64_t now) {
    if (now < m_next) {
        ++m_silent;
        return false;
    }
    if (m_silent > 0) Log::Warning("{0} more packets were rejected", m_silent);
    m_silent = 0;
    m_next = now + 1'000'000;
    return true;
}

Channel::Channel(Semantic id, ChannelContext& context)
    : m_id(id),
      m_context(context),
      m_sent{context.Mode, id.IsReliable()},
      m_received{Other(context.Mode), id.IsReliable()} {}

std::size_t Channel::Unconfirmed() const {
    return m_backlog.size() + static_cast<std::size_t>(std::popcount(m_sendState.Window));
}

// After RestartAt(5) a reliable channel sends 6 next and delivers 6 next, so the peer has to stand
// at 5 too.
void Channel::RestartAt(std::uint32_t fullSequence) {
    m_sendState = m_recvState = State::At(fullSequence);
    m_newestReceived.reset();
}

bool Channel::MayLog() { return m_context.Rejections.IsDue(m_context.Clock.Now()); }

// Each packet of a direction has another one: that is what the counter in the sequence word is for.
std::uint64_t Channel::Nonce(Sequence word, std::uint32_t epoch) const {
    // A full number has 32 bits, 20 of them below the epoch, so the epoch ends before bit 48,
    // where the instance counter begins.
    const std::uint64_t nonce = std::uint64_t{epoch} << 32 | word.WireData;
    return m_id.IsReliable() ? nonce : nonce | std::uint64_t{m_context.InstanceCounter} << 48;
}

// ---- sending ----

void Channel::SendMessage(Buffer buffer, const AnyMessage& traced) {
    if (!m_id.IsReliable())
        SendUnreliable(*buffer, traced);
    else if (IsWindowFull())
        m_backlog.push_back({std::move(buffer), ClientUtil::KeepForLog(traced)});
    else
        SendReliable(std::move(buffer), traced);
}

// Needs a window that is not full: the shift drops bit 0, and the new number takes the place of
// that message in m_outgoing. The former number keeps its counter, or its later repetitions would
// use counters again that acknowledgements have had.
void Channel::SendReliable(Buffer buffer, const AnyMessage& traced) {
    // The counter belongs to the newest number. The former one goes on from where it stands.
    if (const Buffer& former = Outgoing(m_sendState.FullSequence())) former->AckCounter = m_sendState.AckCounter;

    // If 1 and 3 of the numbers 1 to 3 are on their way, bits 29 and 31 are set. With number 4
    // they move to 28 and 30, and 4 gets bit 31.
    const std::uint32_t window = m_sendState.Window >> 1 | 1u << (WindowSize - 1);
    m_sendState = State::At(m_sendState.FullSequence() + 1);
    m_sendState.Window = window;
    buffer->FullSequence = m_sendState.FullSequence();
    TransmitFirst(*buffer, traced);
    Outgoing(buffer->FullSequence) = std::move(buffer);
}

void Channel::SendUnreliable(MessageBuffer& buffer, const AnyMessage& traced) {
    if (!TakeFrameStamp(m_context.Clock.FrameId())) return;
    buffer.FullSequence = m_sendState.FullSequence();
    TransmitFirst(buffer, traced);
}

// The first message of a newer frame starts the count at 0, the 256th brings it to 255, and the
// next one is refused.
bool Channel::TakeFrameStamp(std::uint32_t frame) {
    const std::uint32_t newest = m_sendState.FullSequence();
    if (frame < newest) {
        Log::Info("Timestamps must be monotonically growing (new: {0}, old: {1})", frame, newest);
        return false;
    }
    // The peer derives the epoch from how far a number is from its own state, which limits the
    // jump. The stamp stays where it was, so later frames fail as well.
    if (frame - newest > MAX_SEQUENCE_JUMP) {
        Log::Error("Jump in timestamps too large; heuristic would break (offending: {0}, old: {1})", frame, newest);
        m_broken = true;
        return false;
    }
    if (frame > newest) {
        m_sendState = State::At(frame);
        return true;
    }
    if (m_sendState.AckCounter == MaxAckCounter) {
        if (MayLog()) Log::Error("Too many timestamped messages for frame");
        return false;
    }
    ++m_sendState.AckCounter;
    return true;
}

void Channel::TransmitFirst(MessageBuffer& buffer, const AnyMessage& traced) {
    buffer.FirstSentAt = buffer.SentAt = m_context.Clock.Now();
    ClientUtil::LogMessage(PacketEvent::Send, buffer.FullSequence, buffer.Opcode, m_id, traced,
                           m_sent.EmptyPacket(buffer.QueryId.has_value()) + buffer.Length);
    Transmit(buffer);
}

void Channel::Transmit(const MessageBuffer& buffer) {
    Transmit(buffer.FullSequence, buffer.AckCounter, buffer.Opcode, buffer.QueryId, buffer.Payload());
}

void Channel::Transmit(std::uint32_t fullSequence, std::uint32_t ackCounter, std::uint16_t opcode, QueryId queryId,
                       ByteView payload) {
    const State state = State::At(fullSequence);
    Sequence word;
    word.SetNumber(state.LowSequence);
    word.SetHasQueryId(queryId.has_value());
    word.SetId(m_id);
    word.SetAckCounter(ackCounter);

    // Sealing happens in this copy, because the message has to stay plain: a repetition has
    // another counter and so another nonce. Header, payload and checksum together must fit the
    // array.
    std::array<std::uint8_t, MESSAGE_BUFFER_SIZE> buffer;
    const std::span packet = std::span(buffer).first(m_sent.EmptyPacket(queryId.has_value()) + payload.size());
    if (m_context.Mode == ProtocolMode::Client) Pack::WriteUInt32(m_context.SessionID, packet);
    Pack::WriteUInt32(word.WireData, packet, m_sent.Sequence());
    Pack::WriteUInt16(opcode, packet, m_sent.Opcode());
    if (queryId) Pack::WriteUInt32(*queryId, packet, m_sent.QueryId());
    if (m_id.IsReliable()) {
        const std::size_t at = m_sent.Acknowledgement(queryId.has_value());
        Pack::WriteUInt32(m_recvState.FullSequence(), packet, at);
        // A message that waits to be taken is not acknowledged, or the peer would send more than there is room for.
        Pack::WriteUInt32(m_recvState.Window & ~1u, packet, at + 4);
        m_needAck = false;
    }
    std::ranges::copy(payload, packet.begin() + static_cast<std::ptrdiff_t>(m_sent.Payload(queryId.has_value())));
    // What stands before the opcode stays readable, since the peer needs the sequence word for the
    // nonce before it can decrypt.
    Seal(packet, m_sent.Opcode(), m_context.SendCrypto, Nonce(word, state.Epoch));
    m_context.Connection.TransmitPacket(packet);
}

// Delivering may owe an acknowledgement and a repetition carries it along, so SendAck comes last
// and only for what is still owed.
void Channel::Update() {
    DeliverHeld();
    if (m_sendState.Window != 0) ResendOverdue();
    if (m_needAck) SendAck();
}

// A bare acknowledgement uses a counter of the newest number, not a number of its own. After 128
// counters an empty message takes a new number, which starts the count again. With a full window
// nothing is sent and m_needAck stays set.
void Channel::SendAck() {
    if (!m_id.IsReliable()) {
        Log::Error("Trying to send acks on unreliable channel {0}", m_id);
    } else if (m_sendState.AckCounter < MaxAcks) {
        ++m_sendState.AckCounter;
        Transmit(m_sendState.FullSequence(), m_sendState.AckCounter, AckMessage::Opcode, {}, {});
    } else if (!IsWindowFull()) {
        SendReliable(m_context.Buffers.Alloc(SequenceUpdateMessage::Opcode, {}),
                     AnyMessage::Of(SequenceUpdateMessage{}));
    }  // else the acknowledgement goes with the next retransmission
}

std::int64_t Channel::RTO(const RTT& rtt) { return std::clamp<std::int64_t>(rtt.Timeout(), 20'000, 1'000'000); }

// With an rto of 100 ms the waits are 100 ms, 400 ms, 1.6 s and then 3 s. The power is computed as
// a double because 4 to the 255th exceeds any integer here; only a value below the limit is
// converted.
std::int64_t Channel::Backoff(std::int64_t rto, int resends) {
    const double wait = std::pow(4.0, resends) * static_cast<double>(std::max(RESEND_MIN, rto));
    return wait < static_cast<double>(RESEND_MAX) ? static_cast<std::int64_t>(wait) : RESEND_MAX;
}

// Of the messages that were repeated before, one a round is repeated again. The others wait for their turn: if many are
// overdue, the way is likely congested.
void Channel::ResendOverdue() {
    const std::int64_t now = m_context.Clock.Now();
    const std::int64_t rto = RTO(m_context.RTT);
    const std::uint32_t newest = m_sendState.FullSequence();
    bool hasResent = false;
    // Below number 31 the start wraps around, which is harmless as 32 divides the range of the
    // type. That is why the loop compares with != and not with <.
    for (std::uint32_t number = newest - WindowSize + 1; number != newest + 1; ++number) {
        const Buffer& buffer = Outgoing(number);
        if (!buffer) continue;
        // Setting SentAt makes such a message wait its full time again. Those with a Backoff of 0
        // are not held back, so several first repetitions can go in one round.
        if (hasResent && buffer->Backoff != 0) {
            buffer->SentAt = now;
        } else if (now - buffer->SentAt > Backoff(rto, buffer->Backoff)) {
            Resend(*buffer);
            buffer->SentAt = now;
            hasResent = true;
        }
    }
}

// The newest number shares its counter with the acknowledgements sent under it, an older one
// counts in its buffer. At 255 a further step would not fit the 8 bits.
void Channel::Resend(MessageBuffer& buffer) {
    const bool isNewest = buffer.FullSequence == m_sendState.FullSequence();
    std::uint32_t& counter = isNewest ? m_sendState.AckCounter : buffer.AckCounter;
    if (counter == MaxAckCounter) {
        Log::Warning("can't allocate any more resends for this message sequence; connection stuck");
        m_broken = true;
        return;
    }
    buffer.AckCounter = ++counter;
    ++buffer.Backoff;
    Transmit(buffer);
}

// Only bit 0 decides about room. If 1 arrives last of the numbers 1 to 4 and 5 is still missing,
// four messages move up, and then 5 stands at bit 0.
void Channel::DrainBacklog() {
    std::size_t drained = 0;
    for (; !m_backlog.empty() && !IsWindowFull(); ++drained) {
        Waiting next = std::move(m_backlog.front());
        m_backlog.pop_front();
        SendReliable(std::move(next.Message), next.Traced);
    }
    if (drained > 0) Log::Info("Drained total {0} messages from backlog ({1} remaining).", drained, m_backlog.size());
}

// ---- receiving ----

std::optional<ReceivedPacket> Channel::Open(std::span<std::uint8_t> packet) {
    const Sequence word{Pack::ReadUInt32(packet, m_received.Sequence())};
    const bool hasQueryId = word.HasQueryId();
    if (packet.size() < m_received.EmptyPacket(hasQueryId)) return std::nullopt;

    const auto epoch = GetEpoch(m_recvState, word.Number());
    if (!epoch) {
        if (MayLog())
            Log::Warning("packet rejected: failed to compute epoch for {0}:{1}:{2} (RecvState: {3}:{4}:{5})", word.Id(),
                         word.AckCounter(), word.Number(), m_id, m_recvState.AckCounter, m_recvState.LowSequence);
        return std::nullopt;
    }
    if (!Unseal(packet, m_received.Opcode(), m_context.RecvCrypto, Nonce(word, *epoch))) {
        const bool isFirst = m_context.Mode == ProtocolMode::Client && !m_newestReceived;
        if (!MayLog()) return std::nullopt;
        if (isFirst)
            Log::Info("packet rejected: probably late, for a session that had this port before");
        else
            Log::Warning("packet rejected: checksum failed for {0}:{1}:{2}", word.Id(), word.AckCounter(),
                         word.Number());
        return std::nullopt;
    }

    ReceivedPacket result;
    result.FullSequence = word.Number() | *epoch << Sequence::Q_SHIFT;
    result.Order = std::uint64_t{result.FullSequence} << 8 | word.AckCounter();
    result.IsNew = result.Order > m_newestReceived;
    result.Opcode = Pack::ReadUInt16(packet, m_received.Opcode());
    if (hasQueryId) result.QueryId = Pack::ReadUInt32(packet, m_received.QueryId());
    if (m_id.IsReliable()) {
        const std::size_t at = m_received.Acknowledgement(hasQueryId);
        result.ReceivePosition = Pack::ReadUInt32(packet, at);
        result.ReceiveWindow = Pack::ReadUInt32(packet, at + 4);
    }
    const std::size_t start = m_received.Payload(hasQueryId);
    result.Payload = packet.subspan(start, packet.size() - CHECKSUM_BYTES - start);
    return result;
}

// Acknowledge comes first, so that messages which ProcessRemoteAcks then sends from the backlog
// already carry the new receive state.
void Channel::Receive(const ReceivedPacket& packet) {
    if (packet.IsNew) m_newestReceived = packet.Order;
    if (m_id.IsReliable()) {
        Acknowledge(packet);
        ProcessRemoteAcks(packet.ReceivePosition, packet.ReceiveWindow);
        return;
    }
    if (packet.FullSequence > m_recvState.FullSequence()) m_recvState = State::At(packet.FullSequence);
    // The clocks have to go on while nobody takes messages.
    if (packet.Opcode == TimeSyncMessage::Opcode || m_context.Connection.AcceptsMessages())
        Deliver(packet.FullSequence, packet.Opcode, packet.QueryId, packet.Payload);
}

void Channel::Acknowledge(const ReceivedPacket& packet) {
    // Answering an acknowledgement with another would keep both ends busy forever.
    if (packet.Opcode == AckMessage::Opcode) return;
    const std::uint32_t delivered = m_recvState.FullSequence();
    const std::uint32_t ahead = packet.FullSequence - delivered;
    const bool hasToWait = ahead == 1 && !m_context.Connection.AcceptsMessages();
    // The peer repeats a message that has to wait, and the more rarely the longer we say nothing to it.
    if (!hasToWait) m_needAck = true;

    if (packet.FullSequence <= delivered) return;
    if (ahead > WindowSize) {
        if (MayLog()) Log::Warning("Message {0}:{1} too far in the future.", m_id, packet.FullSequence);
        return;
    }
    if (ahead > 1 || hasToWait) {
        // Here ahead is between 1 and 32, so the bit exists and no two held numbers share a place.
        // A duplicate sets the same bit and replaces its own copy.
        m_recvState.Window |= 1u << (ahead - 1);
        m_incoming[packet.FullSequence % WindowSize] = {packet.Opcode, packet.QueryId,
                                                        ServerFramework::ToArray(packet.Payload)};
        return;
    }
    // The position moves before the message is dispatched, so a reply sent from there acknowledges
    // it, and an exception can't bring it back.
    Deliver(AdvanceReceived(), packet.Opcode, packet.QueryId, packet.Payload);
    DeliverHeld();
}

void Channel::DeliverHeld() {
    // AcceptsMessages is asked again for each message, as dispatching one may change the answer.
    // Transmit hid bit 0 from the peer, so taking that message owes an acknowledgement.
    while (m_recvState.Window & 1 && m_context.Connection.AcceptsMessages()) {
        m_needAck = true;
        const std::uint32_t number = AdvanceReceived();
        const Incoming held = std::exchange(m_incoming[number % WindowSize], {});
        Deliver(number, held.Opcode, held.QueryId, held.Payload);
    }
}

std::uint32_t Channel::AdvanceReceived() {
    const std::uint32_t window = m_recvState.Window >> 1;
    m_recvState = State::At(m_recvState.FullSequence() + 1);
    m_recvState.Window = window;
    return m_recvState.FullSequence();
}

void Channel::Deliver(std::uint32_t fullSequence, std::uint16_t opcode, QueryId queryId, ByteView payload) {
    try {
        m_context.Connection.DispatchReceived(m_id, opcode, queryId, payload, fullSequence);
    } catch (...) {
        Log::WriteException("DispatchReceived", std::current_exception());
    }
}

void Channel::ProcessRemoteAcks(std::uint32_t position, std::uint32_t window) {
    const std::uint32_t newest = m_sendState.FullSequence();
    if (newest < position) {
        if (MayLog()) Log::Error("TODO: Ack from the future; handle ack of speculative burst sends");
        return;
    }
    const std::uint32_t behind = newest - position;
    if (behind > WindowSize) {
        if (MayLog()) Log::Info("Stale ack; discarding");
        return;
    }

    if (m_sendState.Window == 0) return;

    // Bit i stands for number newest - 31 + i, as in the send window. All up to the position have arrived.
    const std::uint32_t above = WindowSize - behind;
    // With newest 10, position 8 and window 0b10, behind is 2 and above 30: bits 0 to 29 cover all
    // up to 8, bit 31 says 10 has arrived, and bit 30 stays clear for 9. A shift by 32 is
    // undefined, hence the case of 0.
    const std::uint32_t arrived = behind == 0 ? ~0u : window << above | ((1u << above) - 1);
    const std::int64_t now = m_context.Clock.Now();
    bool isSampled = false;
    // Runs from the newest number down, so that the first buffer found arrived is the newest one,
    // which the round-trip sample relies on.
    for (std::uint32_t i = WindowSize; i-- > 0;) {
        Buffer& buffer = Outgoing(newest - (WindowSize - 1) + i);
        if (!buffer) continue;
        if (!(arrived >> i & 1)) {
            // A Backoff of 3 becomes 1, and 1 becomes 0, which also frees the message from the
            // limit of one a round.
            buffer->Backoff = buffer->Backoff > 1 ? 1 : 0;  // the way is open: don't wait long
            continue;
        }
        // Nobody knows which transmission of a repeated message was acknowledged. And when everything has arrived, only
        // the newest message tells how long that took.
        if (buffer->AckCounter == 0 && !(isSampled && behind == 0)) m_context.RTT.Update(now - buffer->FirstSentAt);
        isSampled = true;
        buffer.reset();
    }
    m_sendState.Window &= ~arrived;
    DrainBacklog();
}

}  // namespace Marlis::ClientTransport
