/*
 * Hands out the addresses of configuration files and, later, the bytes behind them. AddressFor
 * gets or builds the file for a language through FileFor, which keeps it in a map. Find searches
 * that map and builds nothing, so a path is known once AddressFor has been called for its
 * language.
 */
#include "LocalServer/game/ConfigShelf.h"

#include <algorithm>

#include "Base/records/Codec.h"
#include "Engine/Core/config/Language.h"
#include "Engine/Transport/ConfigTransport.h"

namespace Korrin::LocalServer {

using namespace Engine::Core;

std::string ConfigShelf::AddressFor(std::string_view language, std::string_view cachedHash) const {
    const bool isSupported =
        std::ranges::find(Config::SupportedLanguages, language) != Config::SupportedLanguages.end();
    const File& file = FileFor(isSupported ? language : Config::SupportedLanguages.front());
    return file.Hash == cachedHash ? "" : m_address + file.Path;
}

const std::string* ConfigShelf::Find(std::string_view path) const {
    const auto found = std::ranges::find_if(m_files, [&](const auto& entry) { return entry.second.Path == path; });
    return found == m_files.end() ? nullptr : &found->second.Content;
}

// The hash depends on the texts, too: who changes the language gets another file.
const ConfigShelf::File& ConfigShelf::FileFor(std::string_view language) const {
    if (const auto found = m_files.find(language); found != m_files.end()) return found->second;
    Config config = m_config;
    config.Language = config.GetLanguage(Language::GetName(language));
    config.SetConfigHash();
    File file{.Hash = config.Hash,
              .Path = ConfigUtils::MakeConfigIdentifier(config, language),
              .Content = Records::ToBytes(Transport::ConfigTransport::ConfigToTransport(config))};
    // References into a std::map stay valid while others are added, so the file returned here and
    // the content that Find points to survive the making of further languages.
    return m_files.emplace(language, std::move(file)).first->second;
}

}  // namespace Korrin::LocalServer
