// The installed application and the machine that it runs on.
#pragma once
#include <cstdint>
#include <string>

namespace Korrin::Platform {

struct DeviceFacts {
    std::string model{};
    std::string name{};
    std::string system{};  // the operating system with its version
    std::string locale{};  // language and region, "de_AT"; Platform's culture knows their names
    std::string processor{};
    std::int32_t processorMHz = 0;
    std::int32_t processorCount = 0;
    std::int32_t memoryMB = 0;
    // What draws. The program fills these in once it has a window; until then they are empty.
    std::string graphicsName{};
    std::string graphicsApi{};
    std::string graphicsVersion{};
    std::int32_t graphicsMemoryMB = 0;
    std::int32_t displayWidth = 0;
    std::int32_t displayHeight = 0;
};

class IApplication {
public:
    virtual ~IApplication() = default;

    virtual const std::string& Identifier() const = 0;
    virtual const std::string& Version() const = 0;
    // The application's own folder, without a slash at its end. It exists.
    virtual const std::string& DataFolder() const = 0;
    virtual DeviceFacts& Device() = 0;

    // Shows a web page in the player's browser, and answers whether there is one. Only http and https addresses are
    // opened.
    virtual bool OpenAddress(const std::string& url) = 0;
};

}  // namespace Korrin::Platform
