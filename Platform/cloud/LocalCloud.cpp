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

constexpr std::size_t LongestFile = 64 << 20;
constexpr std::uintmax_t LongestEvents = 1 << 20;

std::optional<CloudContent> ReadContent(const std::string& path) {
    const auto text = Korrin::ReadFile(path, LongestFile);
    if (!text) return std::nullopt;
    try {
        CloudContent content;
        FromJson(Korrin::Json::Parse(*text), content);
        return content;
    } catch (const Korrin::FormatError& error) {
        fs::rename(path, path + ".unreadable-" + ToText(Korrin::Guid::Random()));
        Korrin::Log(Korrin::LogLevel::Warning, "{path} was set aside: {error}", path, error.what());
        return std::nullopt;
    }
}

}  // namespace

LocalCloud::LocalCloud() { m_content.account = ToText(Korrin::Guid::Random()); }

LocalCloud& LocalCloud::Current() {
    static LocalCloud& current = *new LocalCloud;  // the program may call until it has ended
    return current;
}

void LocalCloud::Open(const std::string& folder) {
    std::error_code error;
    const bool isNew = fs::create_directories(folder, error);
    if (error) throw Korrin::IoError(folder + ": " + error.message());
    if (isNew) fs::permissions(folder, fs::perms::owner_all, error);
    const auto content = ReadContent(folder + "/cloud.json");
    {
        std::scoped_lock hold(m_lock);
        m_folder = folder;
        m_content = content ? *content : LocalCloud().m_content;
    }
    if (!content) Change([](CloudContent&) {});
}

CloudContent LocalCloud::Content() const {
    std::scoped_lock hold(m_lock);
    return m_content;
}

void LocalCloud::Change(const std::function<void(CloudContent&)>& change) {
    std::scoped_lock hold(m_lock);
    CloudContent changed = m_content;
    change(changed);
    const std::string text = ToText(ToJson(changed));
    Korrin::Json::Parse(text);  // refuses what is not UTF-8: it would make the whole file unreadable
    if (!m_folder.empty()) Korrin::ReplaceFile(m_folder + "/cloud.json", text, Korrin::FileMode::OwnerOnly);
    m_content = std::move(changed);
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
    if (const auto size = fs::file_size(path, missing); missing || size > LongestEvents)
        Korrin::ReplaceFile(path, {}, Korrin::FileMode::OwnerOnly);
    std::ofstream file(path, std::ios::app);
    file << ToText(event) << '\n' << std::flush;
    if (!file) throw Korrin::IoError(path + ": cannot be written");
}

Long Now() {
    using namespace std::chrono;
    return duration_cast<milliseconds>(system_clock::now().time_since_epoch()).count();
}

}  // namespace Nimbo::Abi
