/*
 * Keeps one configuration in a file, as four bytes of length followed by the AES cipher text, and
 * the digest of its plain bytes in the device's preferences. WriteConfig replaces the file first
 * and then saves the digest; ReadConfig returns a configuration only when length and digest both
 * fit what it has deciphered. The key comes from the player's id, so both calls need the same id.
 * Exceptions on the way end as an empty pointer or a log entry.
 */
#include "Client/core/state/ConfigCache.h"

#include <algorithm>
#include <cstdio>

#include "Base/Errors.h"
#include "Base/Files.h"
#include "Base/Log.h"
#include "Base/records/Codec.h"
#include "Platform/device/Device.h"

namespace Korrin::Client::ConfigCache {

using Objects::Config;
using Platform::Device;

namespace {

constexpr std::size_t SizeLimit = std::size_t{64} << 20;
constexpr std::size_t HeaderSize = 4;  // the length of the plain bytes, low byte first

std::string FileName() { return Device::Current().Application().DataFolder() + "/config.bin"; }

// Of what was written last. Ciphers don't notice a changed bit, and the server never sends again what a client says it
// has.
constexpr std::string_view DigestKey = "korrin.client.config_digest";
std::string Digest(std::string_view plain) { return ToBase64(Sha256(plain)); }

// Bytes above the given size are dropped: 300 in four bytes becomes 2C 01 00 00.
std::string LittleEndian(std::uint64_t value, std::size_t size) {
    std::string bytes(size, '\0');
    for (char& byte : bytes) {
        byte = static_cast<char>(value);
        value >>= 8;
    }
    return bytes;
}

}  // namespace

// The digest has 32 bytes: the first ones become the key and those after them the initialisation
// vector, so both sizes together must not exceed 32. Any change here makes the files already
// written unreadable.
AesKey GetHashAndIV(std::int64_t playerId) {
    const Sha256Digest digest = Sha256(LittleEndian(static_cast<std::uint64_t>(playerId), 8));
    AesKey key;
    std::copy_n(digest.begin(), key.key.size(), key.key.begin());
    std::copy_n(digest.begin() + key.key.size(), key.initialisationVector.size(), key.initialisationVector.begin());
    return key;
}

std::shared_ptr<const Config> ReadConfig(std::int64_t playerId) {
    try {
        const auto file = ReadFile(FileName(), SizeLimit);
        if (!file || file->size() < HeaderSize) return {};
        const auto plain = DecryptAes(std::string_view(*file).substr(HeaderSize), GetHashAndIV(playerId));
        if (!plain || file->substr(0, HeaderSize) != LittleEndian(plain->size(), HeaderSize)) return {};
        if (Device::Current().Preferences().GetText(DigestKey, "") != Digest(*plain)) return {};
        return std::make_shared<const Config>(Records::FromBytes<Config>(*plain));
    } catch (...) {
        return {};
    }
}

void WriteConfig(std::int64_t playerId, const Config& config) {
    try {
        const std::string plain = Records::ToBytes(config);
        ReplaceFile(FileName(), LittleEndian(plain.size(), HeaderSize) + EncryptAes(plain, GetHashAndIV(playerId)),
                    FileMode::OwnerOnly);
        auto& preferences = Device::Current().Preferences();
        // Comes after the file: when ReplaceFile throws, the digest of the earlier write stays. If
        // the program ends between the two steps, a changed configuration doesn't fit the old
        // digest and is read as none.
        preferences.SetText(DigestKey, Digest(plain));
        preferences.Save();
    } catch (...) {
        Log(LogLevel::Error, "Writing configs to cache failed: {error}", DescribeError(std::current_exception()));
    }
}

void Delete() { std::remove(FileName().c_str()); }

}  // namespace Korrin::Client::ConfigCache
