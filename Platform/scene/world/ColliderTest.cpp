/*
 * Checks the two ways of finding things by place: boxes along a ray, and areas in a SpatialIndex
 * that overlap a searched one. Both tests include input that must not be found, such as a box
 * behind the ray or an area with a NaN.
 */
#include "Platform/scene/world/Collider.h"

#include "Platform/scene/TestStage.h"
#include "Platform/scene/world/SpatialIndex.h"

namespace Korrin::Platform {

namespace {

using testing::IsEmpty;
using testing::UnorderedElementsAre;

TEST(ColliderTest, ARayMeetsTheNearestFirst) {
    TestStage stage;
    const auto add = [&](const std::string& name, const Vector3& place, const Vector3& scale, float turn) {
        Object* const object = Object::Create(name);
        object->SetPosition(place);
        object->SetLocalScale(scale);
        object->SetWorldRotation(Rotation::FromEuler({0, turn, 0}));
        return object->Add<Collider>();
    };
    // A cube with sides of 4, turned by 45 degrees, points an edge at the ray. Its half diagonal
    // is sqrt(2 * 2 + 2 * 2) = sqrt(8), so it is met at about 7.17 instead of 8.
    Collider* const near = add("Near", {0, 0, 10}, {4, 4, 4}, 45);
    Collider* const far = add("Far", {0, 0, 30}, {10, 10, 0}, 0);  // flat, as on the base
    const Ray ray{{0, 0, 0}, {0, 0, 1}};
    EXPECT_EQ(Collider::FirstAlong(ray), near);
    EXPECT_NEAR(near->DistanceAlong(ray).value_or(0), 10 - std::sqrt(8.0f), 1e-4f);
    // At x = 4.5 the ray passes the near box, which reaches to 2.83, and meets the far one, which
    // reaches to 5; at 5.5 it misses both.
    EXPECT_EQ(Collider::FirstAlong({{4.5f, 0, 0}, {0, 0, 1}}), far);
    EXPECT_EQ(Collider::FirstAlong({{5.5f, 0, 0}, {0, 0, 1}}), nullptr);
    EXPECT_EQ(Collider::FirstAlong({{0, 0, 0}, {0, 0, -1}}), nullptr);  // behind
    near->Owner().SetActive(false);
    EXPECT_EQ(Collider::FirstAlong(ray), far);
}

TEST(SpatialIndexTest, FindsAllThatMeetTheArea) {
    SpatialIndex<std::string> index;
    EXPECT_THAT(index.Search({-100, -100, 100, 100}), IsEmpty());
    // The last two must never turn up: one has a NaN edge, the other a lower x of 4 above its
    // upper x of 3.
    index.Add(
        {{{0, 0, 2, 2}, "a"}, {{5, 5, 7, 7}, "b"}, {{std::nan(""), 0, 1, 1}, "nowhere"}, {{4, 0, 3, 1}, "inside out"}});
    index.Add({{{1, 1, 6, 6}, "c"}});                                         // later, as the tiles of a map come
    EXPECT_THAT(index.Search({2, 2, 3, 3}), UnorderedElementsAre("a", "c"));  // edges belong to it
    // "c" ends at x = 6, short of 6.5, while "b" reaches to 7.
    EXPECT_THAT(index.Search({6.5, 0, 10, 10}), UnorderedElementsAre("b"));
    EXPECT_THAT(index.Search({-9, -9, 9, 9}), UnorderedElementsAre("a", "b", "c"));
    index.Clear();
    EXPECT_THAT(index.Search({-9, -9, 9, 9}), IsEmpty());
}

}  // namespace
}  // namespace Korrin::Platform
