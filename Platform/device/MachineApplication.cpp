#include "Platform/device/MachineApplication.h"

#include <spawn.h>
#include <sys/sysinfo.h>
#include <sys/utsname.h>
#include <sys/wait.h>

#include <filesystem>
#include <thread>

#include "Base/Errors.h"
#include "Base/Files.h"
#include "Base/Log.h"
#include "Base/Numbers.h"
#include "Base/Text.h"

namespace Korrin::Platform {
namespace {

std::string Environment(const char* name) {
    const char* value = std::getenv(name);
    return value ? value : "";
}

std::string MakeDataFolder() {
    std::string base = Environment("XDG_DATA_HOME");
    if (!base.starts_with('/')) base = Environment("HOME") + "/.local/share";
    if (!base.starts_with('/')) throw IoError("No home folder: set HOME or XDG_DATA_HOME");

    const std::string folder = base + "/korrin";
    std::error_code error;
    if (std::filesystem::create_directories(folder, error))
        std::filesystem::permissions(folder, std::filesystem::perms::owner_all, error);
    if (error) throw IoError("Cannot make the folder " + folder + ": " + error.message());
    return folder;
}

// A small file of the system; empty where there is none.
std::string ReadSystemFile(const std::string& path) try {
    return ReadFile(path, 4 << 20).value_or("");
} catch (const IoError&) {
    return {};
}

// The value of the first line "NAME separator VALUE", without quotation marks.
std::string ValueIn(const std::string& file, std::string_view name, char separator) {
    for (const std::string& line : Split(file, '\n')) {
        const std::size_t at = line.find(separator);
        if (at == std::string::npos || Trim(std::string_view(line).substr(0, at)) != name) continue;
        return ReplaceAll(Trim(std::string_view(line).substr(at + 1)), "\"", "");
    }
    return {};
}

// "de_AT.UTF-8@euro" is "de_AT"; the neutral locales are none.
std::string ReadLocale() {
    for (const char* name : {"LC_ALL", "LC_MESSAGES", "LANG"}) {
        const std::string value = Environment(name);
        if (value.empty()) continue;
        const std::string locale = value.substr(0, value.find_first_of(".@"));
        return locale == "C" || locale == "POSIX" ? "" : locale;
    }
    return {};
}

DeviceFacts ReadFacts() {
    utsname system{};
    uname(&system);
    struct sysinfo memory {};
    sysinfo(&memory);
    const std::string processors = ReadSystemFile("/proc/cpuinfo");
    const std::string distribution = ValueIn(ReadSystemFile("/etc/os-release"), "PRETTY_NAME", '=');

    DeviceFacts facts;
    facts.model = Trim(ReadSystemFile("/sys/devices/virtual/dmi/id/product_name"));
    if (facts.model.empty()) facts.model = system.machine;
    facts.name = system.nodename;
    facts.system = FormatText("{0} {1} {2}", distribution, system.sysname, system.release);
    facts.locale = ReadLocale();
    facts.processor = ValueIn(processors, "model name", ':');
    facts.processorMHz = ToInt32(ParseNumber<double>(ValueIn(processors, "cpu MHz", ':')).value_or(0));
    facts.processorCount = static_cast<std::int32_t>(std::thread::hardware_concurrency());
    facts.memoryMB = ToInt32(static_cast<double>(memory.totalram) * memory.mem_unit / (1 << 20));
    return facts;
}

}  // namespace

MachineApplication::MachineApplication() : m_dataFolder(MakeDataFolder()), m_device(ReadFacts()) {}

bool MachineApplication::OpenAddress(const std::string& url) {
    const std::string_view page = std::string_view(url).substr(0, url.find('?'));  // what follows may be personal
    if (!url.starts_with("https://") && !url.starts_with("http://")) {
        Log(LogLevel::Warning, "Not a web page: {page}", page);
        return false;
    }
    // No shell sees the address. In a session of its own the browser outlives the game and its terminal.
    posix_spawnattr_t session;
    posix_spawnattr_init(&session);
    posix_spawnattr_setflags(&session, POSIX_SPAWN_SETSID);
    const std::array<const char*, 3> command{"xdg-open", url.c_str(), nullptr};
    pid_t child = 0;
    const int failure =
        posix_spawnp(&child, command[0], nullptr, &session, const_cast<char**>(command.data()), environ);
    posix_spawnattr_destroy(&session);
    if (failure)
        Log(LogLevel::Information, "There is no browser for {page}", page);
    else
        std::thread([child] { waitpid(child, nullptr, 0); }).detach();
    return !failure;
}

}  // namespace Korrin::Platform
