#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "Client/Components.h"
#include "Platform/scene/templates/CheckResources.h"

namespace Korrin::Client {
namespace {

TEST(AssetsTest, EveryTemplateAndSceneIsSound) {
    AddClientComponents();
    EXPECT_THAT(Platform::CheckResources({"BLWComboTweens", "Materials", "Models", "Map/POIs_Mini", "Texts"}),
                testing::IsEmpty());
}

}  // namespace
}  // namespace Korrin::Client
