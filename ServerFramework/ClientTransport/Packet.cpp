#include "ServerFramework/ClientTransport/Packet.h"

#include <algorithm>

namespace Marlis::ClientTransport {

using Korrin::ByteView;
using Korrin::ChaCha8;

static void WriteChecksum(std::span<std::uint8_t> to, const ChaCha8::Block& salt, ByteView plain) {
    std::ranges::copy_n(Korrin::Sha1(salt, plain).begin(), CHECKSUM_BYTES, to.begin());
}

void Seal(std::span<std::uint8_t> packet, std::size_t plainBytes, const ChaCha8& cipher, std::uint64_t nonce) {
    const std::size_t end = packet.size() - CHECKSUM_BYTES;
    WriteChecksum(packet.subspan(end), cipher.Keystream(nonce, 0), packet.first(end));
    cipher.Apply(nonce, 1, packet.subspan(plainBytes));
}

bool Unseal(std::span<std::uint8_t> packet, std::size_t plainBytes, const ChaCha8& cipher, std::uint64_t nonce) {
    const std::size_t end = packet.size() - CHECKSUM_BYTES;
    cipher.Apply(nonce, 1, packet.subspan(plainBytes));
    std::array<std::uint8_t, CHECKSUM_BYTES> checksum{};
    WriteChecksum(checksum, cipher.Keystream(nonce, 0), packet.first(end));
    return std::ranges::equal(checksum, packet.subspan(end));
}

}  // namespace Marlis::ClientTransport
