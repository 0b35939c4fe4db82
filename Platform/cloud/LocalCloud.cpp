/*
 * Keeps the cloud's content in memory and, if its folder can be used, in cloud.json, with events
 * in a file beside it. Open loads what is stored or starts with a new account; Change and
 * ChangeAnyway then edit and store it under m_lock. Content returns a copy, so readers need no
 * lock afterwards.
 */
#include "Platform/cloud/LocalCloud.h"

#include <chrono>
#include <filesystem>
#include <fstream>

#include "Base/Errors.h"
#include "Base/Files.h"
#include "Base/Guid.h"
#include "Base/Log.h"
#include "Base/records/JsonTable.h"

namespace Nimbo::Abi {

namespace fs = std::filesystem;

KORRIN_JSON_TABLE(ConsentAnswer, NAMED(version), NAMED(answer), NAMED(modified))
KORRIN_JSON_TABLE(Eraser_Erasure, NAMED(State), NAMED(Created), NAMED(LastModified), NAMED(ScheduledErasure))
KORRIN_JSON_TABLE(CloudContent, NAMED(account), NAMED(consents), NAMED(storage), NAMED(erasure))

namespace {

// 4194304 bytes, the limit for reading and for writing alike, so a file that Write accepts is not
// too long for ReadContent.
constexpr std::size_t LongestFile = 4 << 20;
constexpr std::uintmax_t LongestEvents = 1 << 20;

std::optional<CloudContent> ReadContent(const std::string& path) {
    const auto text = Korrin::ReadFile(path, LongestFile);
    if (!text) return std::nullopt;
    try {
        CloudContent content;
        FromJson(Korrin::Json::Parse(*text), content);
        return content;
    } catch (const Korrin::FormatError& error) {
        // Moved away because Open writes a new cloud.json right afterwards; the random part keeps
        // earlier ones from being replaced.
        fs::rename(path, path + ".unreadable-" + ToText(Korrin::Guid::Random()));
        Korrin::Log(Korrin::LogLevel::Warning, "{path} was set aside: {error}", path, error.what());
        return std::nullopt;
    }
}

// Refuses what could not be read again.
void Write(const std::string& folder, const CloudContent& content) {
    const std::string text = ToText(ToJson(content));
    if (text.size() > LongestFile) throw Korrin::IoError("The cloud is full");
    Korrin::Json::Parse(text);  // it may hold texts that are not UTF-8
    if (!folder.empty()) Korrin::ReplaceFile(folder + "/cloud.json", text, Korrin::FileMode::OwnerOnly);
}

}  // namespace

LocalCloud::LocalCloud() { m_content.account = ToText(Korrin::Guid::Random()); }

LocalCloud& LocalCloud::Current() {
    static LocalCloud& current = *new LocalCloud;  // the program may call until it has ended
    return current;
}

void LocalCloud::Open(const std::string& folder) {
    CloudContent content = LocalCloud().m_content;
    const bool isKept = Korrin::Guarded("The cloud's folder", [&] {
        if (fs::create_directories(folder)) fs::permissions(folder, fs::perms::owner_all);
        if (auto stored = ReadContent(folder + "/cloud.json")) content = std::move(*stored);
        // Stores a new account at once and shows whether the folder can be written; if not, isKept
        // is false.
        Write(folder, content);
    });
    if (!isKept) Korrin::Log(Korrin::LogLevel::Warning, "What the cloud knows is lost when the program ends");

    std::scoped_lock hold(m_lock);
    // An empty folder stands for memory only: Write then skips the file and AddEvent returns
    // early.
    m_folder = isKept ? folder : "";
    m_content = std::move(content);
}

CloudContent LocalCloud::Content() const {
    std::scoped_lock hold(m_lock);
    return m_content;
}

void LocalCloud::Change(const std::function<void(CloudContent&)>& change) {
    std::scoped_lock hold(m_lock);
    // Works on a copy, so if change or Write throws, the content stays as it was.
    CloudContent changed = m_content;
    change(changed);
    Write(m_folder, changed);
    m_content = std::move(changed);
}

void LocalCloud::ChangeAnyway(const std::function<void(CloudContent&)>& change) {
    std::scoped_lock hold(m_lock);
    // Edits in place, unlike Change, so the change holds in memory even if storing it fails.
    change(m_content);
    Korrin::Guarded("Storing what was changed", [&] { Write(m_folder, m_content); });
}

void LocalCloud::AddEvent(const std::string& name, const StringDict& parameters) {
    Korrin::Json values = Korrin::Json::Object();
    for (const auto& [key, value] : parameters) values.Add(key, value);
    Korrin::Json event = Korrin::Json::Object();
    event.Add("time", Now()).Add("event", name).Add("parameters", std::move(values));

    std::scoped_lock hold(m_lock);
    if (m_folder.empty()) return;
    const std::string path = m_folder + "/events.jsonl";
    std::error_code missing;
    // A missing file, or one of more than 1048576 bytes, is replaced by an empty one, which drops
    // the older events. The size is tested before the new line is added, so the file can pass the
    // limit by one event.
    if (const auto size = fs::file_size(path, missing); missing || size > LongestEvents)
        Korrin::ReplaceFile(path, {}, Korrin::FileMode::OwnerOnly);
    std::ofstream file(path, std::ios::app);
    file << ToText(event) << '\n' << std::flush;
    // The flush above makes a failed write show here.
    if (!file) throw Korrin::IoError(path + ": cannot be written");
}

Long Now() {
    using namespace std::chrono;
    return duration_cast<milliseconds>(system_clock::now().time_since_epoch()).count();
}

}  // namespace Nimbo::Abi
