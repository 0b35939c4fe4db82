/*
 * Tests the cache against the folder of a test device: writing and reading back, the layout of the
 * file, damaged content and a file that can't be written. HashFor turns each result into a text to
 * compare, and Put changes the file behind the cache's back, while the digest in the preferences
 * stays that of the last WriteConfig.
 */
#include "Client/core/state/ConfigCache.h"

#include <gtest/gtest.h>

#include <filesystem>

#include "Base/Files.h"
#include "Platform/device/FakeDevice.h"

namespace Korrin::Client {
namespace {

struct ConfigCacheTest : testing::Test {
    static constexpr std::int64_t Ada = 1, Ben = 2;

    std::string Content() const { return ReadFile(file, 1 << 20).value_or(""); }
    void Put(std::string_view content) { ReplaceFile(file, content, FileMode::OwnerOnly); }
    static std::string HashFor(std::int64_t player) {
        const auto config = ConfigCache::ReadConfig(player);
        return config ? config->hash.value_or("") : "no cache";
    }

    Platform::TestDevice device;
    // Has to stand after the device, as members are initialised in the order of their declaration.
    const std::string file = device.folder / "config.bin";
};

TEST_F(ConfigCacheTest, KeepsTheLastOneForOnePlayer) {
    EXPECT_EQ(HashFor(Ada), "no cache");
    ConfigCache::WriteConfig(Ada, {.version = "3", .hash = "old"});
    ConfigCache::WriteConfig(Ada, {.version = "4", .hash = "new"});
    EXPECT_EQ(HashFor(Ada), "new");
    EXPECT_EQ(HashFor(Ben), "no cache");
    ConfigCache::Delete();
    EXPECT_EQ(HashFor(Ada), "no cache");
}

TEST_F(ConfigCacheTest, TheFileHasItsLengthAndWholeBlocks) {
    ConfigCache::WriteConfig(Ada, {.hash = std::string(30, 'x')});  // 32 bytes as a message
    // Padding always adds something: 32 bytes fill two blocks of 16, so a third one follows, which
    // makes 48.
    EXPECT_EQ(Content().size(), 4u + 48u);
    // 0x20 is 32, the plain length. The size is passed because the literal contains null bytes.
    EXPECT_EQ(Content().substr(0, 4), std::string("\x20\0\0\0", 4));
    EXPECT_EQ(HashFor(Ada), std::string(30, 'x'));
}

TEST_F(ConfigCacheTest, AnyOtherBytesAreNoCache) {
    ConfigCache::WriteConfig(Ada, {.hash = "hash"});
    const std::string good = Content();
    std::string longer = good, negative = good;
    longer[0] = '\x7F';
    negative[3] = '\xFF';
    for (std::size_t bit = 0; bit < good.size() * 8; ++bit) {
        std::string damaged = good;
        // Flips one bit at a time: bit 13 is in byte 1, with the mask 1 << 5.
        damaged[bit / 8] = static_cast<char>(damaged[bit / 8] ^ 1 << bit % 8);
        Put(damaged);
        EXPECT_EQ(HashFor(Ada), "no cache") << bit;
    }
    for (const std::string& bad : {std::string(), std::string("\1"), good.substr(0, 4), good.substr(0, 10), good + "x",
                                   longer, negative, std::string(1000, '\xA5')}) {
        Put(bad);
        EXPECT_EQ(HashFor(Ada), "no cache") << bad.size();
        EXPECT_EQ(Content(), bad);
    }
}

TEST_F(ConfigCacheTest, WhatCannotBeWrittenCostsOnlyTheCache) {
    // A folder with something in it takes the file's name, so the file can't be put there.
    std::filesystem::create_directories(file + "/in the way");
    ConfigCache::WriteConfig(Ada, {.hash = "hash"});
    EXPECT_EQ(HashFor(Ada), "no cache");
}

}  // namespace
}  // namespace Korrin::Client
