#include "Platform/device/FilePreferences.h"

#include "Base/Errors.h"
#include "Base/Files.h"
#include "Base/Json.h"
#include "Base/Log.h"

namespace Korrin::Platform {
namespace {

constexpr std::size_t MaxLength = 16 << 20;

Json ToJson(const FilePreferences::Values& values) {
    Json file = Json::Object();
    for (const auto& [key, value] : values)
        file.Add(key, std::visit([](const auto& held) { return Json(held); }, value));
    return file;
}

}  // namespace

FilePreferences::FilePreferences(std::string path) : m_path(std::move(path)) {
    const auto text = ReadFile(m_path, MaxLength);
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
        ReplaceFile(m_path + ".damaged", *text, FileMode::OwnerOnly);
        m_values.clear();
    }
}

bool FilePreferences::HasKey(std::string_view key) const { return m_values.contains(key); }

std::string FilePreferences::GetText(std::string_view key, std::string_view fallback) const {
    const auto found = m_values.find(key);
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
void FilePreferences::Set(std::string_view key, Value value) {
    // One entry that cannot be read back would cost all the others.
    Json::Parse(ToText(ToJson({{std::string(key), value}})));
    m_values.insert_or_assign(std::string(key), std::move(value));
}
void FilePreferences::DeleteKey(std::string_view key) {
    if (const auto found = m_values.find(key); found != m_values.end()) m_values.erase(found);
}

void FilePreferences::Save() { ReplaceFile(m_path, ToText(ToJson(m_values)), FileMode::OwnerOnly); }

}  // namespace Korrin::Platform
