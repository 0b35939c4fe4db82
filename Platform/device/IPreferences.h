// Small values that outlive the program, by key. Main thread only.
#pragma once
#include <cstdint>
#include <string>
#include <string_view>

namespace Korrin::Platform {

class IPreferences {
public:
    virtual ~IPreferences() = default;

    virtual bool HasKey(std::string_view key) const = 0;
    // The fallback when there is no such key, or when its value is of another kind.
    virtual std::string GetText(std::string_view key, std::string_view fallback) const = 0;
    virtual std::int32_t GetInt(std::string_view key, std::int32_t fallback) const = 0;
    virtual float GetFloat(std::string_view key, float fallback) const = 0;

    // Changes last from the next Save() on. A text that is not UTF-8 is a FormatError.
    virtual void SetText(std::string_view key, std::string_view value) = 0;
    virtual void SetInt(std::string_view key, std::int32_t value) = 0;
    virtual void SetFloat(std::string_view key, float value) = 0;
    virtual void DeleteKey(std::string_view key) = 0;

    // Puts all values on the disk. An IoError when that fails; then the old ones are still there.
    virtual void Save() = 0;

    std::string GetText(std::string_view key) const { return GetText(key, {}); }
    std::int32_t GetInt(std::string_view key) const { return GetInt(key, 0); }
    float GetFloat(std::string_view key) const { return GetFloat(key, 0); }
};

}  // namespace Korrin::Platform
