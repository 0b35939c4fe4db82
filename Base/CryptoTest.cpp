#include "Base/Crypto.h"

#include "Base/Errors.h"

namespace Korrin {
namespace {

std::string Hex(ByteView data) {
    std::string text;
    for (std::uint8_t byte : data) {
        text += "0123456789abcdef"[byte >> 4];
        text += "0123456789abcdef"[byte & 15];
    }
    return text;
}

std::vector<std::uint8_t> Unhex(std::string_view text) {
    std::vector<std::uint8_t> data;
    for (std::size_t i = 0; i + 1 < text.size(); i += 2) {
        std::uint8_t byte = 0;
        std::from_chars(&text[i], &text[i] + 2, byte, 16);
        data.push_back(byte);
    }
    return data;
}

TEST(Crypto, DigestsMatchPublishedValues) {
    EXPECT_EQ(Hex(Sha1("abc")), "a9993e364706816aba3e25717850c26c9cd0d89d");
    EXPECT_EQ(Sha1("a", "bc"), Sha1("abc"));
    EXPECT_EQ(Hex(Sha256("abc")), "ba7816bf8f01cfea414140de5dae2223b00361a396177a9cb410ff61f20015ad");
    EXPECT_EQ(Hex(Sha256({})), "e3b0c44298fc1c149afbf4c8996fb92427ae41e4649b934ca495991b7852b855");
}

// The published example of CFB with 128 bits of feedback; its four whole blocks come first, then one of padding.
TEST(Crypto, AesMatchesPublishedValues) {
    AesKey key;
    std::ranges::copy(Unhex("2b7e151628aed2a6abf7158809cf4f3c"), key.key.begin());
    std::ranges::copy(Unhex("000102030405060708090a0b0c0d0e0f"), key.initialisationVector.begin());
    const auto plain = Unhex(
        "6bc1bee22e409f96e93d7e117393172aae2d8a571e03ac9c9eb76fac45af8e51"
        "30c81c46a35ce411e5fbc1191a0a52eff69f2445df4f9b17ad2b417be66c3710");
    const std::string enciphered = EncryptAes(plain, key);
    ASSERT_EQ(enciphered.size(), 80u);
    EXPECT_EQ(Hex(enciphered).substr(0, 128),
              "3b3fd92eb72dad20333449f8e83cfb4ac8a64537a0b3a93fcde3cdad9f1ce58b"
              "26751f67a3cbb140b1808cf187a4f4dfc04b05357c5d1c0eeac4c66f9ff7f2e6");
    EXPECT_EQ(DecryptAes(enciphered, key), ByteView(plain).Text());
}

TEST(Crypto, AesPadsAnyLengthAndRefusesWhatDoesNotFit) {
    AesKey key, other;
    other.key[3] = 1;
    for (std::size_t length : {0u, 1u, 15u, 16u, 17u, 1000u}) {
        const std::string plain(length, 'x');
        const std::string enciphered = EncryptAes(plain, key);
        EXPECT_EQ(enciphered.size(), 16 * (length / 16 + 1));
        EXPECT_EQ(DecryptAes(enciphered, key), plain);
        EXPECT_FALSE(DecryptAes(enciphered, other)) << length;
        EXPECT_FALSE(DecryptAes(ByteView(enciphered).first(enciphered.size() - 1), key));
    }
    EXPECT_FALSE(DecryptAes({}, key));

    // In this mode a changed bit of the last block changes just that bit of the text: here one of 15 bytes of padding.
    std::string changed = EncryptAes("x", key);
    changed[5] ^= 1;
    EXPECT_FALSE(DecryptAes(changed, key));
}

TEST(ChaCha8, MatchesPublishedValues) {
    const struct {
        std::string_view key;
        std::uint64_t nonce;
        std::string_view keystream;
    } cases[] = {
        {"00000000000000000000000000000000", 0,
         "e28a5fa4a67f8c5defed3e6fb7303486aa8427d31419a729572d777953491120"
         "b64ab8e72b8deb85cd6aea7cb6089a101824beeb08814a428aab1fa2c816081b"},
        {"0000000000000000000000000000000000000000000000000000000000000000", 0,
         "3e00ef2f895f40d67f5bb8e81f09a5a12c840ec3ce9a7f3b181be188ef711a1e"
         "984ce172b9216f419f445367456d5619314a42a3da86b001387bfdb80e0cfe42"},
        {"c46ec1b18ce8a878725a37e780dfb7351f68ed2e194c79fbc6aebee1a667975d", 0x218268cfd531da1a,
         "838751b42d8ddd8a3d77f48825a2ba752cf4047cb308a5978ef274973be374c9"
         "6ad848065871417b08f034e681fe46a93f7d5c61d1306614d4aaf257a7cff08b"
         "16f2fda170cc18a4b58a2667ed962774af792a6e7f3c77992540711a7a136d7e"
         "8a2f8d3f93816709d45a3fa5f8ce72fde15be7b841acba3a2abd557228d9fe4f"},
    };
    for (const auto& c : cases) {
        std::vector<std::uint8_t> stream(c.keystream.size() / 2);
        const ChaCha8 cipher(Unhex(c.key));
        cipher.Apply(c.nonce, 0, stream);
        EXPECT_EQ(Hex(stream), c.keystream);
        EXPECT_EQ(Hex(cipher.Keystream(c.nonce, 0)), c.keystream.substr(0, 128));
    }
}

TEST(ChaCha8, EndsInTheMiddleOfABlockAndCountsBeyond32Bits) {
    const ChaCha8 cipher(std::string(32, 'k'));
    const std::uint64_t lastOf32Bits = 0xFFFFFFFF;
    std::vector<std::uint8_t> stream(100);
    cipher.Apply(7, lastOf32Bits, stream);
    const auto next = cipher.Keystream(7, lastOf32Bits + 1);
    EXPECT_TRUE(std::equal(stream.begin() + 64, stream.end(), next.begin()));
    EXPECT_NE(next, cipher.Keystream(7, 0));
    cipher.Apply(7, lastOf32Bits, stream);
    EXPECT_EQ(stream, std::vector<std::uint8_t>(100));
}

TEST(ChaCha8, RefusesKeysOfOtherLengths) {
    for (std::size_t length : {0u, 15u, 17u, 31u, 33u}) EXPECT_THROW(ChaCha8(std::string(length, 'k')), ArgumentError);
}

// Packets made by an independent model: a clear prefix, then the body and its checksum, encrypted after the first block
// of the keystream, which salts the checksum.
TEST(ChaCha8, SealsPacketsAsThePeerDoes) {
    const struct {
        int firstKeyByte;
        std::string_view prefix;  // ends with the 4 bytes that make the nonce
        std::string_view body;
        std::string_view packet;
    } cases[] = {
        {0x00, "4433221101008000", "02ff50c3000000000000", "4433221101008000e0e71e44cf8bdb027a8110760a13"},
        {0x00, "4433221101001000", "00000700000000000000000000001001",
         "4433221101001000c83ec33a29805f1db32adea45b005a799b249205"},
        {0x20, "01008000", "02ff50c3000000000000e803000000000000",
         "01008000b25fa8294aa3f8674612c08cb1fdd989c17fba10cd2e"},
        {0x20, "01001000", "01000700000001000000000000001001", "010010002a8a7d6639bdb7e55ae81f1a3ac7539b6793ed1a"},
    };
    for (const auto& c : cases) {
        std::array<std::uint8_t, 32> key;
        std::iota(key.begin(), key.end(), static_cast<std::uint8_t>(c.firstKeyByte));
        const ChaCha8 cipher(key);

        auto packet = Unhex(std::string(c.prefix) + std::string(c.body));
        const std::size_t clear = c.prefix.size() / 2;
        std::uint32_t nonce = 0;
        std::memcpy(&nonce, &packet[clear - 4], 4);
        const Sha1Digest checksum = Sha1(cipher.Keystream(nonce, 0), packet);
        packet.insert(packet.end(), checksum.begin(), checksum.begin() + 4);
        cipher.Apply(nonce, 1, std::span(packet).subspan(clear));
        EXPECT_EQ(Hex(packet), c.packet);
    }
}

TEST(Crypto, RandomBytesFillEverythingAndDiffer) {
    std::array<std::uint8_t, 1000> first{}, second{};
    FillRandom(first);
    FillRandom(second);
    EXPECT_NE(first, second);
    EXPECT_TRUE(std::any_of(first.end() - 16, first.end(), [](int byte) { return byte != 0; }));
    FillRandom({});
}

TEST(Base64, MatchesPublishedValuesBothWays) {
    const std::pair<std::string_view, std::string_view> cases[] = {
        {"", ""},
        {"f", "Zg=="},
        {"fo", "Zm8="},
        {"foo", "Zm9v"},
        {"foob", "Zm9vYg=="},
        {"fooba", "Zm9vYmE="},
        {"foobar", "Zm9vYmFy"},
        {"\xfb\xff\xfe", "+//+"},
    };
    for (const auto& [plain, text] : cases) {
        EXPECT_EQ(ToBase64(plain), text);
        EXPECT_EQ(FromBase64(text), plain);
    }
    EXPECT_EQ(FromBase64(" Zm9v\r\nYg==\n"), "foob");
}

TEST(Base64, RefusesWhatIsNone) {
    for (std::string_view text : {"Z", "Zg", "Zg=", "Zm9vY", "Z===", "====", "=Zg=", "Zg==Zg==", "Zm=v", "Zm9-",
                                  "Zm9v=", "Zg==\xff", "Zg======"})
        EXPECT_FALSE(FromBase64(text)) << text;
}

}  // namespace
}  // namespace Korrin
