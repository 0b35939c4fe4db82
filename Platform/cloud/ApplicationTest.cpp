/*
 * Calls the start functions as a program would, and checks where cloud.json appears and which
 * errors are reported. The callbacks are plain functions without an object, so they collect into
 * one global list, which the fixture empties before each test. Argument errors are noted by their
 * parameter and all others by their message, in the order they come. The folder is steered through
 * environment variables, which belong to the whole process.
 */
#include <cstdlib>
#include <filesystem>

#include "Base/TestFolder.h"
#include "Platform/cloud/Library.h"

namespace Nimbo::Abi {
namespace {

std::vector<std::string> s_errors;
void OnError(Text message) noexcept { s_errors.emplace_back(message); }
void OnArgumentError(Text, Text parameter) noexcept { s_errors.emplace_back(parameter); }

class ApplicationTest : public testing::Test {
protected:
    // NIMBOSDK_HOME would win over the test folder, so it is cleared, also of what a former test
    // set.
    ApplicationTest() {
        SWIGRegisterExceptionCallbacks_NIMBOSDK(OnError, OnError, OnError, OnError, OnError, OnError, OnError, OnError,
                                                OnError, OnError, OnError);
        SWIGRegisterExceptionArgumentCallbacks_NIMBOSDK(OnArgumentError, OnArgumentError, OnArgumentError);
        s_errors.clear();
        unsetenv("NIMBOSDK_HOME");
        setenv("XDG_DATA_HOME", home.Path().c_str(), 1);
    }
    ~ApplicationTest() override { unsetenv("XDG_DATA_HOME"); }

    Korrin::TestFolder home;
};

TEST_F(ApplicationTest, KeepsItsFilesUnderPublisherAndProduct) {
    Nimbo_Application_Initialize_0("Maker", "Game");
    EXPECT_TRUE(std::filesystem::exists(home / "Maker/Game/cloud.json"));
    Nimbo_Application_Initialize_1("Maker");
    EXPECT_TRUE(std::filesystem::exists(home / "Maker/cloud.json"));
    // Goes before XDG_DATA_HOME, and the names are not added to it.
    setenv("NIMBOSDK_HOME", (home / "elsewhere").c_str(), 1);
    Nimbo_Application_Initialize_0("Maker", "Game");
    EXPECT_TRUE(std::filesystem::exists(home / "elsewhere/cloud.json"));
    EXPECT_THAT(s_errors, testing::IsEmpty());
}

TEST_F(ApplicationTest, StartsWithoutAHome) {
    // No folder can be made in there, and still no error is expected.
    setenv("XDG_DATA_HOME", "/proc/self", 1);
    Nimbo_Application_Initialize_0("Maker", "Game");
    unsetenv("XDG_DATA_HOME");
    const char* const user = std::getenv("HOME");
    const std::string former = user ? user : "";
    // With XDG_DATA_HOME unset and HOME empty, FolderFor finds no place and returns an empty name.
    setenv("HOME", "", 1);
    Nimbo_Application_Initialize_0("Maker", "Game");
    setenv("HOME", former.c_str(), 1);
    EXPECT_THAT(s_errors, testing::IsEmpty());
}

TEST_F(ApplicationTest, NamesCantLeadElsewhere) {
    // Each is refused as a folder name, null as well. The cause is reported before the general
    // error.
    for (const char* const name : {"..", "../up", "a/b", "/tmp", "", static_cast<const char*>(nullptr)}) {
        s_errors.clear();
        Nimbo_Application_Initialize_0("Maker", name);
        EXPECT_THAT(s_errors, testing::ElementsAre("productName", "The cloud library could not start"));
    }
    s_errors.clear();
    Nimbo_Application_InitializeWithPath_0("here");
    EXPECT_THAT(s_errors, testing::ElementsAre("absolutePath", "The cloud library could not start"));
    // None of the refused starts has left a file behind.
    EXPECT_TRUE(std::filesystem::is_empty(home.Path()));
}

}  // namespace
}  // namespace Nimbo::Abi
