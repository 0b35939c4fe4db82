/*
 * Holds the preferences as typed values in memory and exchanges them with a JSON file. The
 * constructor fills the map from the file, the setters change only the map, and Save() writes it
 * back. The text last known to be on disk is kept for comparison, so that an unchanged map costs
 * no write.
 */
#include "Platform/device/FilePreferences.h"

#include <filesystem>

#include "Base/Errors.h"
#include "Base/Files.h"
#include "Base/Json.h"
#include "Base/Log.h"

namespace Korrin::Platform {
namespace {

// 16 MiB, or 16777216 bytes. Reading and saving share the limit, so that Save() never writes a
// file the constructor would refuse for its length.
constexpr std::size_t MaxLength = 16 << 20;

Json ToJson(const FilePreferences::Values& values) {
    Json file = Json::Object();
    for (const auto& [key, value] : values)
        file.Add(key, std::visit([](const auto& held) { return Json(held); }, value));
    return file;
}

// Renaming needs no room on the disk. Older copies stay, for one of them may hold the only proof of an account.
void SetAside(const std::string& path) {
    namespace fs = std::filesystem;
    const std::string aside = path + ".damaged";
    std::error_code failed;
    // The newest copy gets the plain name: an existing .damaged first moves to .damaged.2, or to
    // .damaged.3 if that is taken.
    int number = 2;
    while (fs::exists(aside + "." + NumberToText(number), failed)) ++number;
    fs::rename(aside, aside + "." + NumberToText(number), failed);
    // This overwrites the error of the rename above, which fails harmlessly when there is no older
    // copy.
    fs::rename(path, aside, failed);
    if (failed) Log(LogLevel::Error, "The damaged file can't be renamed: {0}", failed.message());
}

}  // namespace

FilePreferences::FilePreferences(std::string path) : m_path(std::move(path)) {
    const auto text = ReadFile(m_path, MaxLength);
    // m_saved stays empty here, so the first Save() creates the file even without values.
    if (!text) return;
    try {
        const Json file = Json::Parse(*text);
        for (const Json& member : file.Members()) {
            if (member.IsText())
                m_values[member.Name()] = member.Text();
            else if (member.Kind() == JsonKind::Integer)
                m_values[member.Name()] = member.Integer<std::int32_t>();
            else
                m_values[member.Name()] = static_cast<float>(member.Number());
        }
    } catch (const FormatError&) {
        // Its text may hold secrets, so nothing of it is logged.
        Log(LogLevel::Error, "The preferences were damaged and start empty; the old file ends in .damaged");
        SetAside(m_path);
        // Members read before the bad one are already in the map.
        m_values.clear();
        return;
    }
    // The values are written out anew instead of keeping the text as read, so different spacing in
    // the file alone causes no write.
    m_saved = ToText(ToJson(m_values));
}

bool FilePreferences::HasKey(std::string_view key) const { return m_values.contains(key); }

std::string FilePreferences::GetText(std::string_view key, std::string_view fallback) const {
    const auto found = m_values.find(key);
    // A value of another kind is not converted; it gives the fallback, like a missing key.
    const auto* text = found == m_values.end() ? nullptr : std::get_if<std::string>(&found->second);
    return text ? *text : std::string(fallback);
}
std::int32_t FilePreferences::GetInt(std::string_view key, std::int32_t fallback) const {
    const auto found = m_values.find(key);
    const auto* number = found == m_values.end() ? nullptr : std::get_if<std::int32_t>(&found->second);
    return number ? *number : fallback;
}
float FilePreferences::GetFloat(std::string_view key, float fallback) const {
    const auto found = m_values.find(key);
    const auto* number = found == m_values.end() ? nullptr : std::get_if<float>(&found->second);
    return number ? *number : fallback;
}

void FilePreferences::SetText(std::string_view key, std::string_view value) { Set(key, std::string(value)); }
void FilePreferences::SetInt(std::string_view key, std::int32_t value) { Set(key, value); }
void FilePreferences::SetFloat(std::string_view key, float value) { Set(key, value); }
// The check comes before the map is touched, so a refused value leaves the old one in place.
void FilePreferences::Set(std::string_view key, Value value) {
    // One entry that cannot be read back would cost all the others.
    Json::Parse(ToText(ToJson({{std::string(key), value}})));
    m_values.insert_or_assign(std::string(key), std::move(value));
}
void FilePreferences::DeleteKey(std::string_view key) {
    // The map can search by string_view, but erasing by one needs C++23, hence the iterator.
    if (const auto found = m_values.find(key); found != m_values.end()) m_values.erase(found);
}

void FilePreferences::Save() {
    std::string text = ToText(ToJson(m_values));
    // The map is sorted, so equal values give equal text, whatever the order in which they were
    // set.
    if (text == m_saved) return;
    if (text.size() > MaxLength) throw IoError(m_path + ": too long to be read again");
    ReplaceFile(m_path, text, FileMode::OwnerOnly);
    // Only after the file is replaced: if that throws, the next Save() tries again.
    m_saved = std::move(text);
}

}  // namespace Korrin::Platform
