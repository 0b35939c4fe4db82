/*
 * Tests the preferences through real files in a temporary folder, mostly by saving with one object
 * and reading with a fresh one. Together they pin down which values survive, what is refused, when
 * the file is written and what becomes of a file that can't be used.
 */
#include "Platform/device/FilePreferences.h"

#include <filesystem>

#include "Base/Errors.h"
#include "Base/Files.h"
#include "Base/TestFolder.h"

namespace Korrin::Platform {
namespace {

class Preferences : public testing::Test {
protected:
    // Must stay before m_file, which is built from it.
    const TestFolder m_folder;
    const std::string m_file = m_folder / "preferences.json";
};

TEST_F(Preferences, OutliveTheProgramOnceSaved) {
    {
        FilePreferences preferences(m_file);
        // Quotes, a line break, a backslash and letters beyond ASCII all have to survive the JSON
        // text.
        preferences.SetText("text", "\"Größe\"\n\\{}");
        preferences.SetInt("int", -2147483648);
        preferences.SetFloat("float", 0.7f);
        // A whole number must come back as a float; read as an integer, it would give GetFloat()
        // its fallback.
        preferences.SetFloat("whole", 1.0f);
        preferences.SetInt("gone", 1);
        preferences.DeleteKey("gone");
        preferences.DeleteKey("never there");
        preferences.Save();
        // Set after the save, so this also shows that the destructor writes nothing.
        preferences.SetInt("unsaved", 1);
    }
    const FilePreferences preferences(m_file);
    EXPECT_EQ(preferences.GetText("text"), "\"Größe\"\n\\{}");
    EXPECT_EQ(preferences.GetInt("int"), -2147483648);
    EXPECT_EQ(preferences.GetFloat("float"), 0.7f);
    EXPECT_EQ(preferences.GetFloat("whole"), 1.0f);
    EXPECT_FALSE(preferences.HasKey("gone"));
    EXPECT_FALSE(preferences.HasKey("unsaved"));
}

TEST_F(Preferences, AnswerTheFallbackForOtherKinds) {
    FilePreferences preferences(m_file);
    preferences.SetText("key", "7");
    EXPECT_TRUE(preferences.HasKey("key"));
    // The text "7" is not turned into a number.
    EXPECT_EQ(preferences.GetInt("key", 3), 3);
    EXPECT_EQ(preferences.GetFloat("key", 0.5f), 0.5f);
    EXPECT_EQ(preferences.GetText("other", "none"), "none");
    // Setting a key again may change its kind; the old text is then gone.
    preferences.SetInt("key", 8);
    EXPECT_EQ(preferences.GetInt("key"), 8);
    EXPECT_EQ(preferences.GetText("key"), "");
}

// One such value would make the whole file unreadable.
TEST_F(Preferences, RefuseWhatTheFileCannotHold) {
    FilePreferences preferences(m_file);
    // The byte 0xff never occurs in UTF-8, so it is refused as a value and as a key.
    EXPECT_THROW(preferences.SetText("key", "\xff"), FormatError);
    EXPECT_THROW(preferences.SetText("\xff", "text"), FormatError);
    preferences.SetFloat("no number", std::numeric_limits<float>::quiet_NaN());
    // The length is given because the literal alone would end at the zero byte.
    preferences.SetText("zero", std::string("a\0b", 3));
    preferences.Save();
    EXPECT_FALSE(FilePreferences(m_file).HasKey("key"));
    EXPECT_EQ(FilePreferences(m_file).GetText("zero"), std::string("a\0b", 3));
}

TEST_F(Preferences, KeepADamagedFileAside) {
    // In turn: empty, cut short, not an object, a kind that is not held, and an integer above
    // 2147483647.
    for (const std::string damaged : {"", "{\"key\": 1", "[]", "{\"key\": null}", "{\"key\": 99999999999}"}) {
        ReplaceFile(m_file, damaged, FileMode::OwnerOnly);
        FilePreferences preferences(m_file);
        EXPECT_FALSE(preferences.HasKey("key"));
        preferences.Save();
        EXPECT_EQ(ReadFile(m_file + ".damaged", 100), damaged);
    }
    // The second round moved the empty first file here, and later rounds took .3 to .5.
    EXPECT_EQ(ReadFile(m_file + ".damaged.2", 100), "");  // the first one is still there
}

TEST_F(Preferences, AreWrittenOnlyWhenTheyDifferFromTheFile) {
    FilePreferences preferences(m_file);
    preferences.SetInt("key", 1);
    preferences.Save();
    // With the file removed behind its back, a needless write would show by bringing it back.
    std::filesystem::remove(m_file);
    preferences.SetInt("key", 1);
    preferences.Save();
    EXPECT_FALSE(std::filesystem::exists(m_file));

    preferences.SetInt("key", 2);
    preferences.Save();
    // 17 MiB is over the limit of 16, and the refusal must leave the earlier file with its 2.
    preferences.SetText("huge", std::string(17 << 20, 'x'));
    EXPECT_THROW(preferences.Save(), IoError);
    EXPECT_EQ(FilePreferences(m_file).GetInt("key"), 2);
}

TEST_F(Preferences, DoNotStartOverAFileThatCannotBeRead) {
    // A directory is there but can't be read as a file, which is an error and not damage to set
    // aside.
    std::filesystem::create_directory(m_file);
    EXPECT_THROW(FilePreferences{m_file}, IoError);
}

}  // namespace
}  // namespace Korrin::Platform
