#include "Platform/scene/Registry.h"
#include "Platform/scene/templates/CheckResources.h"
#include "Utils/Components.h"

namespace Korrin::Client {

namespace {

// Each room adds its function here when it has components of its own.
TEST(AssetsTest, EveryTemplateAndSceneIsSound) {
    Platform::Registry::AddSceneComponents();
    Brellow::Utils::AddComponents();
    EXPECT_THAT(Platform::CheckResources({"BLWComboTweens", "Materials", "Models", "Map/POIs_Mini"}),
                testing::IsEmpty());
}

}  // namespace
}  // namespace Korrin::Client
