// The game's configuration as clients download it: one file for each language, made when it is first asked for.
#pragma once
#include <map>
#include <memory>
#include <string>
#include <string_view>

#include "Engine/Core/config/Config.h"

namespace Korrin::LocalServer {

class ConfigShelf {
public:
    // The files will be found below that address. The configuration outlives the shelf.
    ConfigShelf(const Engine::Core::Config& config, std::string address)
        : m_config(config), m_address(std::move(address)) {}

    // Empty when that is what the client has in its cache. `language` is a code of two letters.
    std::string AddressFor(std::string_view language, std::string_view cachedHash) const;
    // By the part of the address that follows the shelf's own. Null when there is no such file.
    const std::string* Find(std::string_view path) const;

private:
    struct File {
        std::string Hash;
        std::string Path;
        std::string Content;
    };
    const File& FileFor(std::string_view language) const;

    const Engine::Core::Config& m_config;
    const std::string m_address;
    mutable std::map<std::string, File, std::less<>> m_files;  // by language
};

}  // namespace Korrin::LocalServer
