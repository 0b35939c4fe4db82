// What a login tells the service: who is playing on which device, and with which build of the game.
#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>

#include "Login/IdentityManager.h"

namespace Korrin::Client {

// Raises Failure when the build does not say which one it is.
std::shared_ptr<Login::IdentityManager> MakeIdentityManager(const std::string& uri, const std::string& environment,
                                                            std::int32_t playerNumber);

Login::DeviceDetails GetDeviceDetails();
// Letters, digits and "_" only. None when nothing but blanks is there.
Login::Text SanitizeUserName(std::string_view userName);

}  // namespace Korrin::Client
