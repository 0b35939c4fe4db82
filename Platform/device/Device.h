// What a phone would supply to the application, behind one door.
//
//     Device device(RealDevice());                              // main
//     TestDevice device;                                        // a test, see FakeDevice.h
//     Device::Current().Preferences().GetText("korrin.client.current_lc");
//
// There is one Device at a time: it can be reached through Current() from its construction to its destruction. Main
// thread only, but for the HTTP client, which any thread may use.
#pragma once
#include <memory>

#include "Base/IHttpClient.h"
#include "Platform/device/IApplication.h"
#include "Platform/device/IFacebook.h"
#include "Platform/device/IPlayGames.h"
#include "Platform/device/IPreferences.h"

namespace Korrin::Platform {

struct DeviceParts {
    std::shared_ptr<IPreferences> preferences{};
    std::shared_ptr<IHttpClient> http{};
    std::shared_ptr<IPlayGames> playGames{};
    std::shared_ptr<IFacebook> facebook{};
    std::shared_ptr<IApplication> application{};
};

// The parts as they are on this machine: preferences in the application's folder, the network, and no sign-in but the
// installation's own. An IoError when the folder or the preferences cannot be used.
DeviceParts RealDevice();

class Device {
public:
    explicit Device(DeviceParts parts);  // all of them
    ~Device();
    Device(const Device&) = delete;
    Device& operator=(const Device&) = delete;

    static Device& Current();  // InvalidOperation when there is none

    IPreferences& Preferences() { return *m_parts.preferences; }
    const std::shared_ptr<IHttpClient>& Http() { return m_parts.http; }
    IPlayGames& PlayGames() { return *m_parts.playGames; }
    IFacebook& Facebook() { return *m_parts.facebook; }
    IApplication& Application() { return *m_parts.application; }

private:
    DeviceParts m_parts;
};

}  // namespace Korrin::Platform
