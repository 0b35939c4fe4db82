#include "Base/Crypto.h"

#include <cryptopp/aes.h>
#include <cryptopp/modes.h>
#include <cryptopp/sha.h>
#include <sys/random.h>
#include <cerrno>
#include <system_error>

#include "Base/Errors.h"

namespace Korrin {
namespace {

template <class Hash, std::size_t Size>
std::array<std::uint8_t, Size> Digest(std::initializer_list<ByteView> parts) {
    static_assert(Size == Hash::DIGESTSIZE);
    Hash hash;
    for (ByteView part : parts) hash.Update(part.data(), part.size());
    std::array<std::uint8_t, Size> digest;
    hash.Final(digest.data());
    return digest;
}

constexpr std::size_t AesBlock = CryptoPP::AES::BLOCKSIZE;

template <class Mode>
void RunAes(std::string& data, const AesKey& key) {
    Mode mode;
    mode.SetKeyWithIV(key.key.data(), key.key.size(), key.initialisationVector.data());
    auto* bytes = reinterpret_cast<std::uint8_t*>(data.data());
    mode.ProcessData(bytes, bytes, data.size());
}

}  // namespace

Sha1Digest Sha1(ByteView data) { return Digest<CryptoPP::SHA1, 20>({data}); }
Sha1Digest Sha1(ByteView first, ByteView second) { return Digest<CryptoPP::SHA1, 20>({first, second}); }
Sha256Digest Sha256(ByteView data) { return Digest<CryptoPP::SHA256, 32>({data}); }

std::string EncryptAes(ByteView plain, const AesKey& key) {
    const std::size_t padding = AesBlock - plain.size() % AesBlock;
    std::string data;
    data.reserve(plain.size() + padding);
    data += plain.Text();
    data.append(padding, static_cast<char>(padding));
    RunAes<CryptoPP::CFB_Mode<CryptoPP::AES>::Encryption>(data, key);
    return data;
}

std::optional<std::string> DecryptAes(ByteView enciphered, const AesKey& key) {
    if (enciphered.empty() || enciphered.size() % AesBlock != 0) return {};
    std::string data(enciphered.Text());
    RunAes<CryptoPP::CFB_Mode<CryptoPP::AES>::Decryption>(data, key);
    const std::size_t padding = static_cast<std::uint8_t>(data.back());
    if (padding == 0 || padding > AesBlock) return {};
    const std::size_t length = data.size() - padding;
    if (data.find_first_not_of(data.back(), length) != std::string::npos) return {};
    data.erase(length);
    return data;
}

// ---- ChaCha with 8 rounds ----
// Written here because the library's takes longer to begin a packet than to encrypt it. The state is a square of 4 x 4
// words; a row is one vector, so that the four columns of a round are worked on at once.
namespace {

static_assert(std::endian::native == std::endian::little);
using Row = std::uint32_t __attribute__((vector_size(16)));

template <int Bits>
Row RotateLeft(Row row) {
    return (row << Bits) | (row >> (32 - Bits));
}

void MixColumns(Row& a, Row& b, Row& c, Row& d) {
    a += b, d = RotateLeft<16>(d ^ a);
    c += d, b = RotateLeft<12>(b ^ c);
    a += b, d = RotateLeft<8>(d ^ a);
    c += d, b = RotateLeft<7>(b ^ c);
}

// Turning the rows makes columns of the diagonals, and back.
void MixDiagonals(Row& a, Row& b, Row& c, Row& d) {
    b = __builtin_shufflevector(b, b, 1, 2, 3, 0);
    c = __builtin_shufflevector(c, c, 2, 3, 0, 1);
    d = __builtin_shufflevector(d, d, 3, 0, 1, 2);
    MixColumns(a, b, c, d);
    b = __builtin_shufflevector(b, b, 3, 0, 1, 2);
    c = __builtin_shufflevector(c, c, 2, 3, 0, 1);
    d = __builtin_shufflevector(d, d, 1, 2, 3, 0);
}

using Rows = std::array<Row, 4>;

Rows KeystreamRows(const std::array<std::uint32_t, 12>& keyWords, std::uint64_t nonce, std::uint64_t block) {
    Rows start;
    std::memcpy(start.data(), keyWords.data(), sizeof keyWords);
    start[3] = Row{static_cast<std::uint32_t>(block), static_cast<std::uint32_t>(block >> 32),
                   static_cast<std::uint32_t>(nonce), static_cast<std::uint32_t>(nonce >> 32)};
    auto [a, b, c, d] = start;
    for (int doubleRound = 0; doubleRound < 4; ++doubleRound) {
        MixColumns(a, b, c, d);
        MixDiagonals(a, b, c, d);
    }
    return {a + start[0], b + start[1], c + start[2], d + start[3]};
}

}  // namespace

ChaCha8::ChaCha8(ByteView key) {
    if (key.size() != 16 && key.size() != 32) throw ArgumentError("A cipher key has 16 or 32 bytes", "key");
    // A short key fills both halves; the constant tells the two kinds apart.
    const ByteView constant = key.size() == 32 ? "expand 32-byte k" : "expand 16-byte k";
    auto* words = reinterpret_cast<std::uint8_t*>(m_keyWords.data());
    std::memcpy(words, constant.data(), 16);
    std::memcpy(words + 16, key.data(), 16);
    std::memcpy(words + 32, key.last(16).data(), 16);
}

void ChaCha8::Apply(std::uint64_t nonce, std::uint64_t block, std::span<std::uint8_t> data) const {
    while (data.size() >= BlockSize) {
        Rows rows;
        std::memcpy(rows.data(), data.data(), BlockSize);
        const Rows keystream = KeystreamRows(m_keyWords, nonce, block++);
        for (std::size_t i = 0; i < rows.size(); ++i) rows[i] ^= keystream[i];
        std::memcpy(data.data(), rows.data(), BlockSize);
        data = data.subspan(BlockSize);
    }
    if (data.empty()) return;
    const Block keystream = Keystream(nonce, block);
    for (std::size_t i = 0; i < data.size(); ++i) data[i] ^= keystream[i];
}

ChaCha8::Block ChaCha8::Keystream(std::uint64_t nonce, std::uint64_t block) const {
    return std::bit_cast<Block>(KeystreamRows(m_keyWords, nonce, block));
}

// ---- random ----
void FillRandom(std::span<std::uint8_t> out) {
    while (!out.empty()) {
        const ssize_t got = getrandom(out.data(), out.size(), 0);
        if (got >= 0)
            out = out.subspan(static_cast<std::size_t>(got));
        else if (errno != EINTR)
            throw IoError("No random bytes: " + std::system_category().message(errno));
    }
}

// ---- Base64 ----
namespace {

constexpr std::string_view Base64Letters = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";

constexpr auto Base64Values = [] {
    std::array<std::int8_t, 256> values;
    values.fill(-1);
    for (std::size_t i = 0; i < Base64Letters.size(); ++i)
        values[static_cast<std::uint8_t>(Base64Letters[i])] = static_cast<std::int8_t>(i);
    return values;
}();

}  // namespace

std::string ToBase64(ByteView data) {
    std::string text;
    text.reserve((data.size() + 2) / 3 * 4);
    for (std::size_t at = 0; at < data.size(); at += 3) {
        const std::size_t count = std::min<std::size_t>(3, data.size() - at);
        std::uint32_t group = 0;
        for (std::size_t i = 0; i < 3; ++i) group = group << 8 | (i < count ? data[at + i] : 0);
        for (std::size_t i = 0; i < 4; ++i) text += i <= count ? Base64Letters[group >> (18 - 6 * i) & 63] : '=';
    }
    return text;
}

std::optional<std::string> FromBase64(std::string_view text) {
    std::string data;
    data.reserve(text.size() / 4 * 3);
    std::uint32_t group = 0;
    int letters = 0, padding = 0;
    for (char c : text) {
        if (c == ' ' || c == '\t' || c == '\r' || c == '\n') continue;
        const int value = Base64Values[static_cast<std::uint8_t>(c)];
        if (c == '=')
            ++padding;
        else if (value < 0 || padding > 0)
            return {};
        group = group << 6 | static_cast<std::uint32_t>(std::max(value, 0));
        if (++letters % 4 != 0) continue;
        if (padding > 2) return {};
        for (int i = 0; i < 3 - padding; ++i) data += static_cast<char>(group >> (16 - 8 * i));
    }
    if (letters % 4 != 0) return {};
    return data;
}

}  // namespace Korrin
