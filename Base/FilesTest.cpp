#include "Base/Files.h"

#include <sys/stat.h>
#include <filesystem>

#include "Base/Errors.h"
#include "Base/TestFolder.h"

namespace Korrin {
namespace {

namespace fs = std::filesystem;

class Files : public testing::Test {
protected:
    static unsigned ModeOf(const std::string& path) {
        struct stat status {};
        stat(path.c_str(), &status);
        return status.st_mode & 0777;
    }
    auto Count() const { return std::distance(fs::directory_iterator(m_folder.Path()), fs::directory_iterator()); }

    const TestFolder m_folder;
    const std::string m_file = m_folder / "a file";
};

TEST_F(Files, ReplacesContentAndMode) {
    const std::string bytes("\0\xff\n", 3);
    ReplaceFile(m_file, "an older and longer text", FileMode::Everyone);
    EXPECT_EQ(ModeOf(m_file), 0644u);
    ReplaceFile(m_file, bytes, FileMode::OwnerOnly);
    EXPECT_EQ(ModeOf(m_file), 0600u);
    EXPECT_EQ(ReadFile(m_file, 3), bytes);
    EXPECT_EQ(Count(), 1);
}

TEST_F(Files, AFailedReplacementLeavesNothingBehind) {
    fs::create_directory(m_file);
    EXPECT_THROW(ReplaceFile(m_file, "x", FileMode::Everyone), IoError);  // a folder is in its place
    EXPECT_EQ(Count(), 1);
    EXPECT_THROW(ReplaceFile(m_folder / "none/file", "x", FileMode::Everyone), IoError);
}

TEST_F(Files, ReadsUpToTheLimit) {
    EXPECT_EQ(ReadFile(m_file, 10), std::nullopt);
    ReplaceFile(m_file, "", FileMode::Everyone);
    EXPECT_EQ(ReadFile(m_file, 0), "");
    ReplaceFile(m_file, std::string(100'000, 'x'), FileMode::Everyone);
    EXPECT_EQ(ReadFile(m_file, std::numeric_limits<std::size_t>::max())->size(), 100'000u);
    EXPECT_THROW(ReadFile(m_file, 99'999), IoError);
    EXPECT_THROW(ReadFile(m_folder.Path(), 10), IoError);
}

// Files of the system report a size of 0 and have content all the same.
TEST_F(Files, ReadsMoreThanTheSystemAnnounces) { EXPECT_GT(ReadFile("/proc/cpuinfo", 10'000'000)->size(), 100u); }

}  // namespace
}  // namespace Korrin
