/*
 * Tests the registration of the one Device, and then the real parts against the actual file system
 * and processes. Environment variables steer the real device into a temporary folder, so each must
 * be set before RealDevice() is called. Locals are destroyed in reverse order: the device goes
 * first, then the variables are restored, and the folder goes last.
 */
#include "Platform/device/Device.h"

#include <filesystem>
#include <fstream>

#include "Base/Errors.h"
#include "Base/Files.h"
#include "Platform/device/FakeDevice.h"

namespace Korrin::Platform {
namespace {

namespace fs = std::filesystem;

// Another value of a variable for as long as this lives.
class Environment {
public:
    Environment(std::string name, const std::string& value) : m_name(std::move(name)) {
        if (const char* old = std::getenv(m_name.c_str())) m_old = old;
        setenv(m_name.c_str(), value.c_str(), 1);
    }
    // A variable that was unset is removed again, not left empty. Nested changes of one variable
    // unwind in order, as with PATH below.
    ~Environment() {
        if (m_old)
            setenv(m_name.c_str(), m_old->c_str(), 1);
        else
            unsetenv(m_name.c_str());
    }
    Environment(const Environment&) = delete;

private:
    const std::string m_name;
    std::optional<std::string> m_old;
};

TEST(Device, IsReachedWhileItExists) {
    EXPECT_THROW(Device::Current(), InvalidOperation);
    {
        TestDevice test;
        EXPECT_EQ(&Device::Current().Preferences(), test.preferences.get());
        EXPECT_THROW(TestDevice(), InvalidOperation);
        // The refused second device must not have unregistered the first.
        EXPECT_EQ(&Device::Current(), &test.device);
    }
    EXPECT_THROW(Device::Current(), InvalidOperation);
}

TEST(Device, TheRealOneKeepsItsFilesToItself) {
    const TestFolder home;
    // Neither "deep" nor "data" exists yet, so the device has to create the whole path.
    const Environment data("XDG_DATA_HOME", home / "deep/data");
    const Environment locale("LC_ALL", "de_AT.UTF-8");
    Device device(RealDevice());
    device.Preferences().SetText("secret", "s");
    device.Preferences().Save();

    const std::string folder = home / "deep/data/korrin";
    EXPECT_EQ(device.Application().DataFolder(), folder);
    EXPECT_EQ(fs::status(folder).permissions(), fs::perms::owner_all);
    // Exactly one entry: saving leaves no temporary file beside the preferences.
    ASSERT_EQ(std::distance(fs::directory_iterator(folder), fs::directory_iterator()), 1);
    EXPECT_EQ(fs::directory_iterator(folder)->status().permissions(), fs::perms::owner_read | fs::perms::owner_write);

    const DeviceFacts& facts = device.Application().Device();
    // The encoding is cut off: "de_AT.UTF-8" becomes "de_AT".
    EXPECT_EQ(facts.locale, "de_AT");
    EXPECT_GT(facts.processorCount, 0);
    EXPECT_GT(facts.memoryMB, 100);
    EXPECT_FALSE(facts.name.empty() || facts.model.empty() || facts.system.empty());
}

// The browser is a script that writes down what it was given.
TEST(Device, OpensWebPagesAndNothingElse) {
    const TestFolder home;
    // Each argument is written with a bar behind it, so a split address would show. The move at
    // the end makes "opened" appear only when it is complete.
    std::ofstream(home / "xdg-open") << "#!/bin/sh\nprintf '%s|' \"$@\" > '" << home / "part"
                                     << "'\nmv '" << home / "part"
                                     << "' '" << home / "opened"
                                     << "'\n";
    fs::permissions(home / "xdg-open", fs::perms::owner_all);
    const Environment data("XDG_DATA_HOME", home.Path());
    // The folder comes first so that the script is found before a real xdg-open; the rest stays
    // because the script needs mv.
    const Environment path("PATH", home.Path() + ":" + std::getenv("PATH"));
    Device device(RealDevice());

    const std::string page = "https://example.com/?a=1&b='$(id)' x";
    EXPECT_FALSE(device.Application().OpenAddress("file:///etc/passwd"));
    EXPECT_FALSE(device.Application().OpenAddress("--help"));
    EXPECT_TRUE(device.Application().OpenAddress(page));
    // The script may still be running when OpenAddress() returns, so this waits up to 1000 times 5
    // ms, about five seconds.
    for (int i = 0; i < 1000 && !fs::exists(home / "opened"); ++i)
        std::this_thread::sleep_for(std::chrono::milliseconds(5));
    EXPECT_EQ(ReadFile(home / "opened", 1000), page + "|");

    const Environment nothing("PATH", home / "nowhere");
    EXPECT_FALSE(device.Application().OpenAddress(page));
}

}  // namespace
}  // namespace Korrin::Platform
