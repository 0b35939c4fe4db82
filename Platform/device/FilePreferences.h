// Preferences in one file. It holds secrets, so it belongs to its owner alone and is replaced in one step.
#pragma once
#include <map>
#include <string>
#include <variant>

#include "Platform/device/IPreferences.h"

namespace Korrin::Platform {

class FilePreferences : public IPreferences {
public:
    // Reads the file; without one there are no values yet. One that cannot be understood is kept beside it, with
    // ".damaged" behind its name, and logged, and the preferences start empty. An IoError when it is there and cannot
    // be read.
    explicit FilePreferences(std::string path);

    using IPreferences::GetFloat;
    using IPreferences::GetInt;
    using IPreferences::GetText;
    bool HasKey(std::string_view key) const override;
    std::string GetText(std::string_view key, std::string_view fallback) const override;
    std::int32_t GetInt(std::string_view key, std::int32_t fallback) const override;
    float GetFloat(std::string_view key, float fallback) const override;
    void SetText(std::string_view key, std::string_view value) override;
    void SetInt(std::string_view key, std::int32_t value) override;
    void SetFloat(std::string_view key, float value) override;
    void DeleteKey(std::string_view key) override;
    void Save() override;  // writes only when something differs from the file

    using Value = std::variant<std::string, std::int32_t, float>;
    using Values = std::map<std::string, Value, std::less<>>;

private:
    void Set(std::string_view key, Value value);

    std::string m_path;
    Values m_values;
    std::string m_saved;  // what the file holds
};

}  // namespace Korrin::Platform
