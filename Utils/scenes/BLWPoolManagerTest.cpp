#include "Utils/scenes/BLWPoolManager.h"

#include "Platform/scene/Registry.h"
#include "Utils/KitTest.h"
#include "Utils/scenes/BLWPoolInterface.h"

namespace Brellow::Utils {

namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

class Marker : public Component, public BLWPoolInterface {
public:
    void Alloc() override { ++handedOut; }
    void Dealloc() override { ++takenBack; }
    int handedOut = 0, takenBack = 0;
};

class BLWPoolManagerTest : public KitTest {
protected:
    BLWPoolManagerTest() { Korrin::Platform::Registry::Add<Marker>("TestMarker"); }

    BLWPoolManager& pools = *Object::Create("Pools")->Add<BLWPoolManager>();
    std::shared_ptr<const Template> marker = Write(R"("with": [{ "is": "TestMarker" }])", "Marker");
    Object& map = *Object::Create("Map");
    Object& reserve = *Object::Create("Reserve");
};

TEST_F(BLWPoolManagerTest, HandsOutWhatCameBackFirst) {
    Object* const first = pools.AllocPoolObject(marker, &map);
    Object* const second = pools.AllocPoolObject(marker, &map);
    EXPECT_EQ(first->Parent(), &map);
    pools.DeallocPoolObject(second, &reserve);
    pools.DeallocPoolObject(first, &reserve);
    EXPECT_FALSE(second->IsActive());
    EXPECT_EQ(second->Parent(), &reserve);

    EXPECT_EQ(pools.AllocPoolObject(marker, &map), second);
    EXPECT_TRUE(second->IsActiveInHierarchy());
    EXPECT_EQ(second->Parent(), &map);
    EXPECT_EQ(second->Find<Marker>()->handedOut, 2);
    EXPECT_EQ(second->Find<Marker>()->takenBack, 1);
}

TEST_F(BLWPoolManagerTest, ReportsWhatItCannotTakeBackOrHandOut) {
    Object* const object = pools.AllocPoolObject(marker, &map);
    pools.DeallocPoolObject(object, &reserve);
    Object* const stranger = Object::Create("Stranger", &reserve);
    pools.DeallocPoolObject(stranger, &reserve);
    EXPECT_THAT(stage.TakeErrors(), ElementsAre("DeallocPoolObject: Pooled object not found: /Reserve/Stranger"));
    EXPECT_FALSE(stranger->IsAlive());
    object->Destroy();
    EXPECT_TRUE(pools.AllocPoolObject(marker, &map)->IsAlive());
    EXPECT_THAT(stage.TakeErrors(), ElementsAre(HasSubstr("gone")));
    pools.DeallocPoolObject(nullptr);
}

TEST_F(BLWPoolManagerTest, TakesNothingBackTwice) {
    const int id = pools.GetPoolID(marker);
    Object* const object = pools.AllocPoolObject(marker, &map);
    pools.DeallocPoolObject(object);
    pools.DeallocPoolObject(id, object);
    pools.DeallocPoolObject(object);
    EXPECT_EQ(stage.TakeErrors().size(), 2u);
    EXPECT_EQ(pools.AllocPoolObject(marker), object);
    EXPECT_NE(pools.AllocPoolObject(marker), object);
}

TEST_F(BLWPoolManagerTest, APoolOfARemovedOneNeverHandsOutTheOldObjects) {
    const int id = pools.GetPoolID(marker);
    Object* const used = pools.AllocPoolObject(marker, &map);
    const Ref<Object> watched = used;
    pools.RemovePool(id);
    EXPECT_FALSE(watched);

    const auto other = Write(R"("with": [])", "Other");
    EXPECT_EQ(pools.GetPoolID(other), id);
    EXPECT_EQ(pools.AllocPoolObject(other)->Name(), "Other");
    EXPECT_EQ(pools.AllocPoolObject(marker)->Name(), "Marker");
}

TEST_F(BLWPoolManagerTest, FreesWhatIsParkedWhenMemoryIsLow) {
    int id = -1;
    const Ref<Object> used = pools.AllocPoolObject("Marker", &id);
    const Ref<Object> parked = pools.AllocPoolObject(id);
    pools.DeallocPoolObject(id, parked.Get());
    pools.GarbageCollect();
    EXPECT_TRUE(used);
    EXPECT_FALSE(parked);
    EXPECT_EQ(pools.GetPoolID("Marker"), id);
    pools.AllocPoolObject(id);
    EXPECT_THAT(stage.TakeErrors(), IsEmpty());
}

}  // namespace
}  // namespace Brellow::Utils
