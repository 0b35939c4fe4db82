#include <gmock/gmock.h>

#include <filesystem>
#include <regex>
#include <set>

#include "Base/Files.h"
#include "Client/Components.h"
#include "Engine/Core/config/Config.h"
#include "LocalServer/GameConfig.h"
#include "Platform/scene/templates/CheckResources.h"

namespace Korrin::Client {
namespace {

TEST(AssetsTest, EveryTemplateAndSceneIsSound) {
    AddClientComponents();
    EXPECT_THAT(Platform::CheckResources({"BLWComboTweens", "Materials", "Models", "Map/POIs_Mini", "Texts"}),
                testing::IsEmpty());
}

// Players would read its key, or hear nothing of what the server has to tell.
TEST(AssetsTest, EveryTextIsThere) {
    const auto config = LocalServer::GameConfig();
    const std::regex key(R"re("((ui|poi|push)\.[\w.]*\w)")re");
    std::set<std::string> missing;
    for (const char* const folder : {"Assets", "Client", "LocalServer"})
        for (const auto& file : std::filesystem::recursive_directory_iterator(folder)) {
            const std::string path = file.path();
            if (!file.is_regular_file() || path.find("Test") != std::string::npos) continue;
            const std::string text = ReadFile(path, 1 << 20).value();
            for (std::sregex_iterator found(text.begin(), text.end(), key), end; found != end; ++found)
                if (!config.LangEnglish.Contains((*found)[1].str())) missing.insert((*found)[1]);
        }
    EXPECT_THAT(missing, testing::IsEmpty());
}

}  // namespace
}  // namespace Korrin::Client
