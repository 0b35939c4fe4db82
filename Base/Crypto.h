// Digests, ciphers, random bytes and Base64. Any thread may call; nothing here keeps a state between calls.
#pragma once
#include <array>
#include <cstddef>
#include <cstdint>
#include <optional>
#include <span>
#include <string>

#include "Base/Bytes.h"

namespace Korrin {

// ---- digests ----
using Sha1Digest = std::array<std::uint8_t, 20>;
using Sha256Digest = std::array<std::uint8_t, 32>;
Sha1Digest Sha1(ByteView data);
// Of `first` and `second` as one run of bytes, without joining or allocating anything.
Sha1Digest Sha1(ByteView first, ByteView second);
Sha256Digest Sha256(ByteView data);

// ---- AES ----
struct AesKey {
    std::array<std::uint8_t, 16> key{};
    std::array<std::uint8_t, 16> initialisationVector{};
};
// AES-128 in CFB mode with 128 bits of feedback; PKCS#7 padding completes the last block, so that the result is 1 to 16
// bytes longer than `plain`.
std::string EncryptAes(ByteView plain, const AesKey& key);
// None when `enciphered` has no whole blocks or its padding does not check out, as with another key. The mode carries
// no proof of origin: damaged bytes may also come out as other plain bytes.
std::optional<std::string> DecryptAes(ByteView enciphered, const AesKey& key);

// ---- ChaCha with 8 rounds ----
// A stream cipher in its first published form: 64-bit block counter, 64-bit nonce. Encrypting and decrypting are the
// same call, in place. One object serves any number of threads and nonces; it allocates nothing.
//
//     auto salt = cipher.Keystream(nonce, 0);
//     cipher.Apply(nonce, 1, body);
class ChaCha8 {
public:
    static constexpr std::size_t BlockSize = 64;
    using Block = std::array<std::uint8_t, BlockSize>;

    // 16 or 32 bytes; any other length is an ArgumentError.
    explicit ChaCha8(ByteView key);

    // Combines `data` with the keystream of `nonce` from the first byte of block `block` on. The nonce's low byte comes
    // first where others write it as bytes.
    void Apply(std::uint64_t nonce, std::uint64_t block, std::span<std::uint8_t> data) const;
    // One block of the keystream itself.
    Block Keystream(std::uint64_t nonce, std::uint64_t block) const;

private:
    std::array<std::uint32_t, 12> m_keyWords;  // the words of the state that neither nonce nor counter touch
};

// ---- random ----
// From the system's source for keys and secrets.
void FillRandom(std::span<std::uint8_t> out);

// ---- Base64 ----
// The standard alphabet, padded with "=", without line breaks.
std::string ToBase64(ByteView data);
// White space is skipped. None when anything else is not as ToBase64 writes it.
std::optional<std::string> FromBase64(std::string_view text);

}  // namespace Korrin
