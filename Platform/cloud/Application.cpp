/*
 * Starts the cloud library in a folder of its own and connects it to the program's loop and log.
 * The Initialize functions differ in how they find the folder, by names and the environment or by
 * an absolute path; all go through Start, which opens LocalCloud there and reports what fails.
 * After that the program has to keep calling Update, which gives the answers that were queued with
 * Later. The other functions return fixed values or switch the log.
 */
#include <atomic>
#include <cstdlib>

#include "Base/Errors.h"
#include "Platform/cloud/Library.h"
#include "Platform/cloud/LocalCloud.h"
#include "Platform/cloud/Session.h"

namespace Nimbo::Abi {

namespace {

// The names come from outside: they may not lead out of the folder.
std::string FolderName(Text name, const char* parameter) {
    // A leading dot rules out ".." and hidden folders alike, and a slash rules out "a/b" and
    // "/tmp". The parameter goes into the error, so that the program learns which name was
    // refused.
    const std::string folder = Read(name);
    if (folder.empty() || folder[0] == '.' || folder.find('/') != std::string::npos)
        throw Korrin::ArgumentError("This name can't be that of a folder", parameter);
    return folder;
}

// Empty where there is no place for one.
std::string FolderFor(const std::string& names) {
    // The first that is set wins. NIMBOSDK_HOME is taken as it stands, without the names.
    // XDG_DATA_HOME counts only if it is absolute. With HOME=/home/player, "Maker/Game" becomes
    // /home/player/.local/share/Maker/Game.
    if (const char* const given = std::getenv("NIMBOSDK_HOME"); given && *given) return given;
    if (const char* const data = std::getenv("XDG_DATA_HOME"); data && *data == '/') return data + ("/" + names);
    if (const char* const home = std::getenv("HOME"); home && *home) return home + ("/.local/share/" + names);
    return {};
}

// Takes a function rather than a path, so that a refused name is caught here just like a folder
// that can't be opened.
template <class Folder>
void Start(Folder folder) noexcept {
    Try([&] {
        try {
            LocalCloud::Current().Open(folder());
        } catch (...) {
            // Two errors are reported for one failure: first the cause, then the general one,
            // which Try gets. ApplicationTest relies on this order.
            ReportCurrentException();
            throw Korrin::InvalidOperation("The cloud library could not start");
        }
    });
}

// Remembers the switch for IsInternalLoggerEnabled; atomic, so that threads may ask while another
// one changes it.
std::atomic<bool> s_printsLog = true;

}  // namespace

extern "C" {

// ---- start, and the program's life ----

void Nimbo_Application_Initialize_0(Text publisherName, Text productName) noexcept {
    Start([&] {
        return FolderFor(FolderName(publisherName, "publisherName") + "/" + FolderName(productName, "productName"));
    });
}
void Nimbo_Application_Initialize_1(Text publisherName) noexcept {
    Start([&] { return FolderFor(FolderName(publisherName, "publisherName")); });
}
void Nimbo_Application_InitializeWithPath_0(Text absolutePath) noexcept {
    // Neither the environment nor any name has a say here.
    Start([&] {
        const std::string folder = Read(absolutePath);
        if (!folder.starts_with('/')) throw Korrin::ArgumentError("This path is not absolute", "absolutePath");
        return folder;
    });
}

void Nimbo_Application_Update() noexcept { GiveAnswers(); }
void Nimbo_Application_Activate() noexcept { Later(RefreshLogins); }

// There is no server: these names exist nowhere.
NewText Nimbo_Application_ServerProduction_get() noexcept { return GiveText("https://cloud.invalid"); }
NewText Nimbo_Application_ServerStaging_get() noexcept { return GiveText("https://staging.cloud.invalid"); }
NewText Nimbo_Application_ServerDevelopment_get() noexcept { return GiveText("https://development.cloud.invalid"); }

// ---- the log ----

void Nimbo_Application_SetLogger(LogLine logger) noexcept {
    static Korrin::LogHook& hook = *new Korrin::LogHook;  // never destroyed: the program may call until it has ended
    // A null logger ends the logging to the program. The text is copied because the logger needs
    // one that ends with a zero.
    hook =
        logger
            ? Korrin::HookLog([logger](const Korrin::LogRecord& record) { logger(std::string(record.text).c_str()); })
            : nullptr;
}
void Nimbo_Application_EnableInternalLogger() noexcept { PrintLog(s_printsLog = true); }
void Nimbo_Application_DisableInternalLogger() noexcept { PrintLog(s_printsLog = false); }
Bool Nimbo_Application_IsInternalLoggerEnabled() noexcept { return Truth(s_printsLog); }
// The program's level is ignored: all is logged as information.
void Nimbo_Application_LogRemote(Int, Text tag, Text message) noexcept {
    Korrin::Log(Korrin::LogLevel::Information, "[{tag}] {message}", Read(tag), Read(message));
}

// ---- objects and numbers of the library ----

NewObject Nimbo_new_Application() noexcept { return Give(0); }
void Nimbo_delete_Application(Object application) noexcept { Delete<int>(application); }

Object Nimbo_SdkVersion_get() noexcept {
    // Lent and not given, so it has to outlive every caller: made at the first call and never
    // destroyed.
    static Version& version = *new Version{1, 0, 0, 0, "1.0 (stand-in)"};
    return Lend(version);
}
Int Nimbo_OstrelSdkMajor_get() noexcept { return 1; }
Int Nimbo_OstrelSdkVersion_get() noexcept { return 1; }

}  // extern "C"
}  // namespace Nimbo::Abi
