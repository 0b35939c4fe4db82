#include "Platform/draw/Screen.h"

#include <SDL2/SDL_events.h>

#include <limits>

#include "Platform/device/IApplication.h"
#include "Platform/draw/TestScreen.h"
#include "Platform/scene/Program.h"
#include "Platform/scene/canvas/Label.h"
#include "Platform/scene/world/Camera.h"
#include "Platform/scene/world/MeshRenderer.h"
#include "Platform/scene/world/SpriteRenderer.h"

namespace Korrin::Platform {

namespace {

using testing::ElementsAre;

class ScreenTest : public testing::Test {
protected:
    // Looks north along the ground, from so far that a unit is about 8.7 pixels at the origin.
    ScreenTest() {
        m_screen.Create(R"({ "name": "Eye", "at": { "pos": [0, 0, -100] }, "with": [{ "is": "Camera" }] })");
    }
    Object& AddSprite(const std::string& color, const Vector3& place, int order) {
        Object& object = *m_screen.Create(R"({ "name": "Sprite", "at": { "scale": [20, 20, 20] },
            "with": [{ "is": "SpriteRenderer", "sprite": "glow", "color": ")" +
                                          color + R"(", "sortingOrder": )" + std::to_string(order) + " }] }");
        object.SetPosition(place);
        return object;
    }

    TestScreen m_screen;
};

TEST_F(ScreenTest, TellsWhatDraws) {
    DeviceFacts facts;
    m_screen.screen.Describe(facts);
    EXPECT_NE(facts.graphicsName, "");
    EXPECT_NE(facts.graphicsVersion, "");
    EXPECT_EQ(Vector2(facts.displayWidth, facts.displayHeight), m_screen.screen.ScreenSize());
}

TEST_F(ScreenTest, DrawsOnlyWhatHasChanged) {
    Object& canvas = *m_screen.Create(R"({ "name": "Canvas", "with": [{ "is": "Canvas" }], "children": [
        { "name": "Text", "rect": {}, "with": [{ "is": "Label", "text": "1" }] }] })");
    Object& box = *m_screen.Create(
        R"({ "name": "Box", "with": [{ "is": "MeshRenderer", "mesh": "Box", "material": "Materials/Solid" }] })");
    m_screen.Step(2);
    const auto draws = [&](auto change) {
        const int before = m_screen.screen.PictureCount();
        change();
        m_screen.Step(3);
        return m_screen.screen.PictureCount() - before;
    };
    EXPECT_EQ(draws([] {}), 0);
    EXPECT_EQ(draws([&] { canvas.FindBelow<Label>()->SetText("2"); }), 1);
    EXPECT_EQ(draws([&] { box.SetPosition({1, 0, 0}); }), 1);
    EXPECT_EQ(draws([&] { box.Find<MeshRenderer>()->OwnMaterial()->SetColor("_Color", {1, 0, 0, 1}); }), 1);
    EXPECT_EQ(draws([&] { box.Find<MeshRenderer>()->SetMaterial(Resources::LoadMaterial("Materials/Highlight")); }), 3);
}

TEST(ScreenOfSeveralStagesTest, DrawsEachAnew) {
    for (int i = 0; i < 3; ++i) {
        TestScreen screen;
        const int before = screen.screen.PictureCount();
        screen.Step(2);
        EXPECT_EQ(screen.screen.PictureCount(), before + 1);
    }
}

// While it rests it is shown as it was drawn before.
TEST_F(ScreenTest, ShowsTheGroundAsItIsNow) {
    Object& mark = *m_screen.Create(R"({ "name": "Mark", "at": { "rot": [-90, 0, 0], "scale": [200, 1, 200] },
        "with": [{ "is": "MeshRenderer", "mesh": "Quad", "material": "Materials/Contest" }] })");
    const auto seen = [&] {
        const Color first = m_screen.Show("Ground").Average({640, 360}, 400);
        for (int frame = 0; frame < 4; ++frame) m_screen.screen.TakePicture(m_screen.stage);
        const Color rested = m_screen.Show("Ground").Average({640, 360}, 400);
        EXPECT_TRUE(IsNear(rested, first, 0.002f));
        return rested;
    };
    const auto paint = [&](const Color& color) { mark.Find<MeshRenderer>()->OwnMaterial()->SetColor("_Color", color); };
    paint({1, 0, 0, 1});
    EXPECT_GT(seen().r, 0.1f);
    paint({0, 0, 1, 1});
    EXPECT_GT(seen().b, 0.1f);
    EXPECT_EQ(seen().r, 0);
    Camera::Main()->Owner().SetPosition({0, 0, 100});  // behind it
    EXPECT_EQ(seen().b, 0);
}

TEST_F(ScreenTest, DrawsClearThingsByOrderThenFromFarToNear) {
    AddSprite("#FF0000", {-20, 0, 0}, 0);
    AddSprite("#00FF00", {-20, 0, 10}, 0);  // further away, though later in the scene
    AddSprite("#FF0000", {20, 0, 0}, 0);
    AddSprite("#00FF00", {20, 0, 10}, 1);
    const Picture picture = m_screen.Show("Sprites");
    const Camera& eye = *Camera::Main();
    const auto at = [&](float x) { return picture.At(eye.WorldToScreen({x, 0, 0}).XY()); };
    EXPECT_TRUE(IsNear(at(-20), Color{1, 0, 0, 1}));
    EXPECT_GT(at(20).g, 0.9f);
}

TEST_F(ScreenTest, DrawsNothingOfWhatIsNowhere) {
    constexpr float none = std::numeric_limits<float>::quiet_NaN();
    for (const Vector3& place : {Vector3(none, 0, 0), Vector3(0, std::numeric_limits<float>::infinity(), 0)}) {
        AddSprite("#FF0000", place, 0);
        m_screen
            .Create(
                R"({ "name": "Box", "with": [{ "is": "MeshRenderer", "mesh": "Box", "material": "Materials/Solid" }] })")
            ->SetLocalScale(place);
    }
    m_screen.Create(R"({ "name": "Bare", "with": [{ "is": "MeshRenderer" }, { "is": "SpriteRenderer" }] })");
    const Picture picture = m_screen.Show("Nothing");
    EXPECT_TRUE(IsNear(picture.Average({640, 360}, 400), Color{0, 0, 0, 1}, 0.001f));
}

TEST_F(ScreenTest, ShowsLabelsOverAStillPicture) {
    struct Helper : Component {
        void OnOverlay() override {
            if (isOn) Stage::Current().ShowOverlay({"60", 40, {1, 1, 1, 1}, {100, 100, 200, 50}});
        }
        bool isOn = false;
    };
    Helper& helper = *Object::Create("Helper")->Add<Helper>();
    m_screen.Step(3);
    helper.isOn = true;
    const auto brightness = [&] { return m_screen.Show("Overlay").Average({130, 130}, 40).r; };
    EXPECT_GT(brightness(), 0.1f);
    helper.isOn = false;
    EXPECT_EQ(brightness(), 0);
}

TEST_F(ScreenTest, IsNeverTooNarrowForItsHeight) {
    SDL_Window* const window = SDL_GL_GetCurrentWindow();
    const Vector2 before = m_screen.screen.ScreenSize();
    const auto sizeAfter = [&](Vector2 wanted) {
        SDL_SetWindowSize(window, static_cast<int>(wanted.x), static_cast<int>(wanted.y));
        SDL_Event end{};
        end.type = SDL_QUIT;
        SDL_PushEvent(&end);
        m_screen.screen.Play(m_screen.stage);
        return m_screen.screen.ScreenSize();
    };
    EXPECT_EQ(sizeAfter({500, 900}), Vector2(1200, 900));
    EXPECT_EQ(sizeAfter(before), before);  // all tests share the window
}

// What the window reports, as the stage sees it.
TEST_F(ScreenTest, HandsOnFingersKeysAndTheEnd) {
    struct Listener : Component {
        void OnFrame() override {
            const Input& input = Stage::Current().Inputs();
            for (const Touch& touch : input.Touches())
                heard.push_back(std::to_string(touch.finger) + (touch.began ? " down" : "") +
                                (touch.ended ? " up" : "") + " " + std::to_string(std::lround(touch.position.x)) + "," +
                                std::to_string(std::lround(touch.position.y)));
            if (input.WentDown(Key::Escape)) heard.emplace_back("back");
            if (!input.TypedText().empty()) heard.push_back(input.TypedText());
        }
        std::vector<std::string> heard;
    };
    Listener& listener = *Object::Create("Listener")->Add<Listener>();
    const auto push = [](unsigned type, auto fill) {
        SDL_Event event{};
        event.type = type;
        fill(event);
        SDL_PushEvent(&event);
    };
    const auto finger = [&](unsigned type, SDL_FingerID id, float x, float y) {
        push(type, [&](SDL_Event& event) {
            event.tfinger.fingerId = id;
            event.tfinger.x = x;
            event.tfinger.y = y;
        });
    };
    finger(SDL_FINGERDOWN, 777, 0.5f, 0.25f);
    finger(SDL_FINGERDOWN, 778, 0, 1);
    finger(SDL_FINGERMOTION, 777, 0.5f, 0.5f);
    finger(SDL_FINGERUP, 778, 0, 1);
    push(SDL_MOUSEBUTTONDOWN, [](SDL_Event& event) {
        event.button.button = SDL_BUTTON_LEFT;
        event.button.x = 1280;
        event.button.y = 0;
    });
    push(SDL_KEYDOWN, [](SDL_Event& event) { event.key.keysym.sym = SDLK_AC_BACK; });
    push(SDL_TEXTINPUT, [](SDL_Event& event) { std::strcpy(event.text.text, "\xC3\xA9"); });
    push(SDL_KEYDOWN, [](SDL_Event& event) { event.key.keysym.sym = SDLK_BACKSPACE; });
    push(SDL_QUIT, [](SDL_Event&) {});
    m_screen.screen.Play(m_screen.stage);
    EXPECT_THAT(listener.heard,
                ElementsAre("2 down 640,360", "3 down up 0,0", "0 down 1280,720", "back", "\xC3\xA9\b"));
    EXPECT_FALSE(m_screen.stage.Program().IsPlaying());
}

}  // namespace
}  // namespace Korrin::Platform
