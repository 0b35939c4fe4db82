// The application as it is installed on this machine.
#pragma once
#include <string>

#include "Platform/device/IApplication.h"

namespace Korrin::Platform {

class MachineApplication : public IApplication {
public:
    // Makes the data folder: "korrin" in XDG_DATA_HOME, by default ~/.local/share, open to its owner alone. An IoError
    // when that fails.
    MachineApplication();

    const std::string& Identifier() const override { return m_identifier; }
    const std::string& Version() const override { return m_version; }
    const std::string& DataFolder() const override { return m_dataFolder; }
    DeviceFacts& Device() override { return m_device; }
    bool OpenAddress(const std::string& url) override;

private:
    const std::string m_identifier = "com.brellow.korrin";
    const std::string m_version = "1.0.0";
    std::string m_dataFolder;
    DeviceFacts m_device;
};

}  // namespace Korrin::Platform
