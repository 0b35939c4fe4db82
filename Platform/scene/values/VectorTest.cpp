/*
 * Checks directions, round trips and edge cases of the rotations and matrices, and of the curves
 * and colours beside them. Expected vectors are built from east, up and north, so a test fails
 * when a sign is flipped. Other tests undo a result and compare it with the input.
 */
#include "Platform/scene/values/Vector.h"

#include "Platform/scene/values/Color.h"
#include "Platform/scene/values/Curve.h"

namespace Korrin::Platform {

namespace {

// Measures the length of the difference; a NaN in it makes the comparison false, so it never
// passes as near.
MATCHER_P(IsNear, expected, "") { return (arg - expected).Length() < 1e-4f; }

const Vector3 East(1, 0, 0), Above(0, 1, 0), North(0, 0, 1);

TEST(VectorTest, RotationsFollowTheLeftHand) {
    struct Case {
        Vector3 axis;
        float degrees;
        Vector3 from, to;
    };
    for (const Case& c : {Case{Above, 90, North, East}, Case{East, 90, North, -Above}, Case{North, 90, East, Above}})
        EXPECT_THAT(Rotation::About(c.axis, c.degrees) * c.from, IsNear(c.to));
}

TEST(VectorTest, EulerAnglesReturn) {
    // Angles are compared as numbers: 359.9999 for an expected 0 would fail, though it is almost
    // the same rotation. At a pitch of 90, heading and roll turn about one line, and the split
    // with roll 0 is expected.
    for (const Vector3 angles : {Vector3(0, 0, 0), Vector3(45, 0, 0), Vector3(30, 200, 0), Vector3(300, 10, 20),
                                 Vector3(90, 30, 0), Vector3(0, 359, 350)})
        EXPECT_THAT(Rotation::FromEuler(angles).Euler(), IsNear(angles));
    // Pitch comes before heading: 90 about x takes up to north, then 30 about y turns that north
    // towards the east.
    EXPECT_THAT(Rotation::FromEuler({90, 30, 0}) * Above, IsNear(Rotation::About(Above, 30) * North));
}

TEST(VectorTest, LooksAlongADirectionAlsoStraightDown) {
    // Straight up and straight down are parallel to the default `up`, so their cross product is
    // zero and gives no sideways axis.
    for (const Vector3 direction : {Vector3(1, 2, 3), Vector3(0, -1, 0), Vector3(0, 5, 0), Vector3(0, 0, -1)}) {
        const Rotation looking = Rotation::Looking(direction);
        EXPECT_THAT(looking * North, IsNear(direction.Normalized()));
        EXPECT_NEAR(Dot(looking * East, direction), 0, 1e-5);
    }
    EXPECT_EQ(Rotation::Looking({}), Rotation());
}

TEST(VectorTest, InverseUndoesAPlacement) {
    // Unequal scales, one of them a mirroring -1: turning back alone would not undo this.
    const Matrix4 placed = Matrix4::Placed({3, -2, 7}, Rotation::FromEuler({20, 130, 5}), {2, 0.5f, -1});
    const Vector3 point(4, 5, 6);
    EXPECT_THAT(placed.Inverse().TransformPoint(placed.TransformPoint(point)), IsNear(point));
    // A scale of 0 cannot be undone; the all-zero inverse sends every point to the origin.
    EXPECT_EQ(Matrix4::Placed({}, {}, {1, 0, 1}).Inverse().TransformPoint(point), Vector3());
}

TEST(CurveTest, GoesThroughItsKeysWithTheirSlopes) {
    // The keys are out of order on purpose. Before the first and after the last key the end values
    // hold.
    const Curve curve({{1, 10, 0, 0}, {0, 0, 0, 0}, {2, 10, 5, 0}});
    for (const auto& [time, value] : {std::pair{-1.0f, 0.0f}, {0, 0}, {0.5f, 5}, {1, 10}, {2, 10}, {9, 10}})
        EXPECT_FLOAT_EQ(curve.Evaluate(time), value) << time;
    // A straight line would give 10 here; a cubic Hermite with these slopes gives 10 + 5 * (0.729
    // - 0.81) = 9.595.
    EXPECT_LT(curve.Evaluate(1.9f), 9.7f);  // arrives at 10 from below, with a slope of 5
    EXPECT_FLOAT_EQ(Curve::Linear(2, 1, 4, 5).Evaluate(3), 3);
    EXPECT_EQ(Curve().Evaluate(1), 0);
    EXPECT_EQ(curve.Evaluate(NAN), 0);
}

TEST(ColorTest, ReadsHtmlColours) {
    EXPECT_EQ(Color::FromHtml("#FF8000"), Color::FromBytes(255, 128, 0));
    EXPECT_EQ(Color::FromHtml("#ff800040"), Color::FromBytes(255, 128, 0, 64));
    EXPECT_EQ(Color::FromHtml("#ff800040")->ToHtml(), "#FF800040");
    // "#-1+1 1" has the right length, but holds signs and a space that a lenient number parser
    // might accept.
    for (const char* wrong : {"", "#", "FF8000", "#FF80", "#FF80000", "#FF80G0", "#-1+1 1", "red"})
        EXPECT_FALSE(Color::FromHtml(wrong)) << wrong;
}

}  // namespace
}  // namespace Korrin::Platform
