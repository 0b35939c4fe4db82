// The game's configuration as a message: how it is downloaded, cached and read.
//
// The message holds one table of texts, in the language that the server chose for the player.
#pragma once
#include <memory>
#include <stop_token>
#include <string>

#include "Base/Task.h"
#include "Engine/Core/config/Config.h"
#include "Engine/Transport/Conversion.h"
#include "Engine/Transport/contracts/objects/GameConfig.h"

namespace Korrin {
class IHttpClient;
}

namespace Korrin::Transport::ConfigTransport {

// Raises FormatError when a section is missing or can't be read.
Core::Config ConfigFromTransport(const Objects::Config& contract);
Objects::Config ConfigToTransport(const Core::Config& config);

// Fails with IoError for a server that can't be reached, a status other than success and a body beyond all measure, and
// with FormatError for a body that is no configuration.
Task<std::shared_ptr<const Objects::Config>> DownloadFrom(IHttpClient& http, std::string configUrl,
                                                          std::stop_token cancel = {});
Task<Core::Config> ConfigFromURL(IHttpClient& http, std::string configUrl, std::stop_token cancel = {});

}  // namespace Korrin::Transport::ConfigTransport
