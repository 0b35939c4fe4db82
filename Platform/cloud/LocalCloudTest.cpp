#include "Platform/cloud/LocalCloud.h"

#include <filesystem>
#include <fstream>

#include "Base/Errors.h"
#include "Base/TestFolder.h"

namespace Nimbo::Abi {
namespace {

namespace fs = std::filesystem;
using testing::HasSubstr;

class LocalCloudTest : public testing::Test {
protected:
    Korrin::TestFolder folder;
    const std::string file = folder / "cloud/deep/cloud.json";
    LocalCloud cloud;

    void Open(LocalCloud& opened) const { opened.Open(folder / "cloud/deep"); }
    static void Consent(CloudContent& content) { content.consents.Set("tos", {"1", 2, 3}); }
    static std::string Read(const std::string& path) {
        std::stringstream content;
        content << std::ifstream(path).rdbuf();
        return content.str();
    }
};

TEST_F(LocalCloudTest, GoesOnWhereItStopped) {
    Open(cloud);
    cloud.Change([](CloudContent& content) {
        Consent(content);
        content.storage["0"].Set("\n\"key\"", "ü");
        content.erasure = Eraser_Erasure{1, 2, 3, 4};
    });
    LocalCloud later;
    Open(later);
    const CloudContent content = later.Content();
    EXPECT_EQ(content.account, cloud.Content().account);
    EXPECT_EQ(content.account.size(), 36);
    EXPECT_EQ(content.consents.At("tos").answer, 2);
    EXPECT_EQ(content.storage.At("0").At("\n\"key\""), "ü");
    EXPECT_EQ(content.erasure->ScheduledErasure, 4);
    EXPECT_EQ(fs::status(file).permissions(), fs::perms::owner_read | fs::perms::owner_write);
}

TEST_F(LocalCloudTest, ChangesAlsoWhatCantBeWritten) {
    Open(cloud);
    fs::remove_all(folder / "cloud");
    EXPECT_THROW(cloud.Change(Consent), Korrin::IoError);
    EXPECT_FALSE(cloud.Content().consents.Contains("tos"));
    cloud.ChangeAnyway(Consent);
    EXPECT_TRUE(cloud.Content().consents.Contains("tos"));
}

TEST_F(LocalCloudTest, SetsAsideWhatItCantRead) {
    for (const std::string damaged : {"{ \"account\": \"abc\", ", "{}", "[1]", ""}) {
        Open(cloud);
        std::ofstream(file) << damaged;
        Open(cloud);
        EXPECT_EQ(cloud.Content().account.size(), 36);
        int kept = 0;
        for (const auto& entry : fs::directory_iterator(fs::path(file).parent_path()))
            if (entry.path() != file) {
                EXPECT_EQ(Read(entry.path()), damaged);
                fs::remove(entry.path());
                ++kept;
            }
        EXPECT_EQ(kept, 1);
    }
}

TEST_F(LocalCloudTest, AChangeThatCantBeWrittenIsNone) {
    Open(cloud);
    EXPECT_THROW(cloud.Change([](CloudContent& content) { content.storage["0"].Set("key", "\xFF"); }),
                 Korrin::FormatError);
    EXPECT_TRUE(cloud.Content().storage.Empty());
    fs::remove_all(folder / "cloud");
    EXPECT_THROW(cloud.Change(Consent), Korrin::IoError);
    EXPECT_TRUE(cloud.Content().consents.Empty());
}

// A player's home may be missing, full or read-only.
TEST_F(LocalCloudTest, WorksWithoutAFolder) {
    const auto work = [this] {
        cloud.Change(Consent);
        cloud.AddEvent("start", {});
        EXPECT_EQ(cloud.Content().consents.Size(), 1);
        EXPECT_EQ(cloud.Content().account.size(), 36);
    };
    work();
    std::ofstream(folder / "file") << "no folder";
    for (const std::string& unusable : {std::string(), std::string("/proc/self"), folder / "file", folder / "file/x"}) {
        cloud.Open(unusable);
        EXPECT_TRUE(cloud.Content().consents.Empty());
        work();
    }
}

TEST_F(LocalCloudTest, TakesNoMoreThanItCanReadAgain) {
    Open(cloud);
    const auto add = [this](const char* key) {
        cloud.Change([&](CloudContent& content) { content.storage["0"].Set(key, std::string(3 << 20, 'x')); });
    };
    add("a");
    EXPECT_THROW(add("b"), Korrin::IoError);
    LocalCloud later;
    Open(later);
    EXPECT_EQ(later.Content().storage.At("0").Size(), 1);
}

TEST_F(LocalCloudTest, WritesALineForEachEvent) {
    Open(cloud);
    const std::string events = folder / "cloud/deep/events.jsonl";
    cloud.AddEvent("level", {{"number", "7"}, {"text", "a\nb"}});
    cloud.AddEvent("end", {});
    const std::string lines = Read(events);
    EXPECT_EQ(std::ranges::count(lines, '\n'), 2);
    EXPECT_THAT(lines, HasSubstr(R"("event":"level","parameters":{"number":"7","text":"a\nb"}})"));

    std::ofstream(events, std::ios::app) << std::string(1 << 20, ' ');
    cloud.AddEvent("again", {});
    EXPECT_LT(fs::file_size(events), 100);
    EXPECT_EQ(fs::status(events).permissions(), fs::perms::owner_read | fs::perms::owner_write);
}

}  // namespace
}  // namespace Nimbo::Abi
