#include "Platform/scene/Animations.h"

#include "Platform/scene/TestStage.h"
#include "Platform/scene/canvas/CanvasGroup.h"
#include "Platform/scene/canvas/Image.h"

namespace Korrin::Platform {

namespace {

using testing::IsEmpty;

class AnimationsTest : public testing::Test {
protected:
    Animations& Tweens() { return m_stage.stage.Tweens(); }
    void Pass(float seconds) { m_stage.stage.Frame(seconds); }

    TestStage m_stage;
    Object& m_object = *Object::Create("A");
    int m_ends = 0;
    std::function<void()> m_end = [this] { ++m_ends; };
};

TEST_F(AnimationsTest, GoFromTheStartToTheEndOnce) {
    m_object.SetLocalPosition({10, 5, 1});
    Tweens().Move(m_object, {20, 0, 0}, 2, Place::Local, X).Delayed(1).Then(m_end);
    Pass(0.5f);
    m_object.SetLocalPosition({0, 5, 1});  // it begins with what is there after the delay
    Pass(1.5f);
    EXPECT_EQ(m_object.LocalPosition(), Vector3(10, 5, 1));
    m_object.SetLocalPosition({0, 7, 1});  // the other axes are free
    Pass(5);
    EXPECT_EQ(m_object.LocalPosition(), Vector3(20, 7, 1));
    Pass(5);
    EXPECT_EQ(m_ends, 1);
    EXPECT_FALSE(Tweens().IsAnimated(m_object));
}

TEST_F(AnimationsTest, RepeatAndReturn) {
    struct Case {
        int times;
        bool returns, reversed;
        std::vector<float> seen;  // each half second, from 0 to 1 within a second
        int ends;
    };
    const Case cases[] = {
        {1, false, false, {0.5f, 1, 1, 1, 1, 1}, 1},    {1, false, true, {0.5f, 0, 0, 0, 0, 0}, 1},
        {2, false, false, {0.5f, 0, 0.5f, 1, 1, 1}, 1}, {-1, false, false, {0.5f, 0, 0.5f, 0, 0.5f, 0}, 0},
        {1, true, false, {0.5f, 1, 0.5f, 0, 0, 0}, 1},  {2, true, false, {0.5f, 1, 0.5f, 0, 0.5f, 1}, 0},
    };
    for (const Case& c : cases) {
        m_ends = 0;
        Tweens().CancelAll(m_object);
        Animation& animation = Tweens().Scale(m_object, {1, 1, 1}, 1).From(0).Then(m_end);
        c.returns ? animation.ThereAndBack(c.times) : animation.Repeated(c.times);
        if (c.reversed) animation.Reversed();
        std::vector<float> seen;
        for (std::size_t i = 0; i < c.seen.size(); ++i) {
            Pass(0.5f);
            seen.push_back(m_object.LocalScale().x);
        }
        EXPECT_EQ(seen, c.seen) << c.times << c.returns << c.reversed;
        EXPECT_EQ(m_ends, c.ends);
    }
}

TEST_F(AnimationsTest, TakeAnyLength) {
    for (const float length : {1e-30f, 0.0f, -1.0f, NAN}) {
        Tweens().Scale(m_object, {3, 3, 3}, length).Repeated(-1);
        Tweens().Scale(m_object, {3, 3, 3}, length).Repeated(3).Then(m_end);
    }
    for (int i = 0; i < 4; ++i) Pass(1000);
    EXPECT_EQ(m_ends, 4);
    EXPECT_TRUE(Tweens().IsAnimated(m_object));
}

TEST_F(AnimationsTest, EachKindChangesItsValue) {
    Image& image = *m_object.Add<Image>();
    CanvasGroup& group = *m_object.Add<CanvasGroup>();
    m_object.Add<UiRect>();
    Tweens().Fade(m_object, image, 0, 1);
    Tweens().Fade(group, 0.5f, 1);
    Tweens().Turn(m_object, {0, 0, 1}, 90, 1);
    Tweens().Move(m_object, {8, 0, 0}, 1, Place::Anchored);
    Pass(0.5f);
    EXPECT_EQ(image.Tint(), (Color{1, 1, 1, 0.5f}));
    EXPECT_EQ(group.Alpha(), 0.75f);
    EXPECT_NEAR(m_object.LocalRotation().Euler().z, 45, 1e-3);
    EXPECT_EQ(m_object.Rect()->AnchoredPosition(), (Vector2{4, 0}));
    Pass(1);
    Tweens().Recolor(m_object, image, {0, 0, 0, 1}, 0);
    Pass(0);
    EXPECT_EQ(image.Tint(), (Color{0, 0, 0, 1}));
}

TEST_F(AnimationsTest, PathsRunThroughTheirInnerPoints) {
    Tweens().MoveAlong(m_object, {{0, 0}, {0, 0}, {10, 10}, {20, 0}, {20, 0}}, 2);
    Pass(1);
    EXPECT_EQ(m_object.Position(), Vector3(10, 10));
    Pass(0.5f);
    EXPECT_GT(m_object.Position().y, 5);  // in a bow
    Pass(1);
    EXPECT_EQ(m_object.Position(), Vector3(20, 0));
    EXPECT_THROW(Tweens().MoveAlong(m_object, {{}, {}, {}}, 1), ArgumentError);
}

TEST_F(AnimationsTest, UnscaledOnesRunWhileTheSceneStands) {
    m_stage.stage.Time().SetScale(0);
    Tweens().Scale(m_object, {3, 3, 3}, 1, X).Unscaled();
    Tweens().Scale(m_object, {3, 3, 3}, 1, Y);
    Pass(1);
    EXPECT_EQ(m_object.LocalScale(), Vector3(3, 1, 1));
}

TEST_F(AnimationsTest, CancelledOnesAndThoseOfDestroyedObjectsEndSilently) {
    Tweens().Scale(m_object, {3, 3, 3}, 1).Then(m_end);
    Tweens().CancelAll(m_object);
    Tweens().Scale(m_object, {}, 1).Then([this] { Tweens().Scale(m_object, {2, 2, 2}, 1).Then(m_end); });
    Pass(1);
    Pass(0.5f);
    EXPECT_EQ(m_object.LocalScale(), Vector3(1, 1, 1));
    m_object.Destroy();
    Pass(1);
    EXPECT_EQ(m_ends, 0);
    EXPECT_THAT(m_stage.TakeErrors(), IsEmpty());
}

TEST(EaseTest, AllBeginAtTheStartAndMostEndAtTheEnd) {
    for (int i = 1; i <= 38; ++i) {
        const auto ease = static_cast<Ease>(i);
        EXPECT_NEAR(Eased(ease, 0), 0, 1e-5) << ToText(ease);
        EXPECT_NEAR(Eased(ease, 1), ease == Ease::Shake || ease == Ease::Punch ? 0 : 1, 1e-5) << ToText(ease);
    }
    EXPECT_LT(Eased(Ease::InCubic, 0.5f), 0.5f);
    EXPECT_GT(Eased(Ease::OutCubic, 0.5f), 0.5f);
    EXPECT_FLOAT_EQ(Eased(Ease::InOutQuint, 0.5f), 0.5f);
}

}  // namespace
}  // namespace Korrin::Platform
