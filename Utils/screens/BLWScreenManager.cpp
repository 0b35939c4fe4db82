#include "Utils/screens/BLWScreenManager.h"

#include <algorithm>
#include <string>
#include <vector>

#include "Platform/scene/templates/Resources.h"
#include "Utils/Upward.h"

namespace Brellow::Utils::BLWScreenManager {

namespace {

using Screens = std::vector<Ref<BLWScreen>>;

struct Stack {
    Screens open;    // by rising id
    Screens closed;  // in the order in which they were closed
    Ref<UiRect> root;
    std::string folder;
};

// Without the screens that are gone. Screens call back here from Show and Hide, so nobody keeps a place in the lists
// beyond such a call.
Stack& Living() {
    static Stack stack;
    const auto isGone = [](const Ref<BLWScreen>& screen) { return !screen; };
    std::erase_if(stack.open, isGone);
    std::erase_if(stack.closed, isGone);
    return stack;
}

BLWScreen* Find(const Screens& screens, ScreenID id) {
    const auto found = std::ranges::find(screens, id, [](const auto& screen) { return screen->ScreenID(); });
    return found == screens.end() ? nullptr : found->Get();
}

Object* Root() { return Living().root ? &Living().root->Owner() : nullptr; }

// Asleep: it wakes in its place among the others, and when it counts as open.
BLWScreen* Load(ScreenID id) {
    const auto from = Korrin::Platform::Resources::LoadTemplate(Living().folder + "/" + ToText(id));
    return Object::Create<BLWScreen>(from, Root(), [id](BLWScreen& screen) {
        screen.Init(id);
        screen.Owner().SetActive(false);
    });
}

void Open(BLWScreen& screen) {
    Screens& open = Living().open;
    if (std::erase(Living().closed, &screen)) screen.Owner().SetActive(false);  // it may still be on its way out
    const auto above = std::ranges::find_if(open, [&](const auto& other) { return other->CompareTo(screen) > 0; });
    open.insert(above, &screen);
}

// What hears of it may open and close others, and this one again.
void Close(BLWScreen& screen) {
    std::erase(Living().open, &screen);
    Living().closed.emplace_back(&screen);
    screen.Hide();
}

// Puts the later ones over the earlier ones, and tells what is open.
void ArrangeAndReport() {
    std::string windowStack;
    int place = 0;
    for (const auto& screen : Living().open) {
        screen->Owner().SetSiblingIndex(place++);
        windowStack += (windowStack.empty() ? "" : "/") + ToText(screen->ScreenID());
    }
    Upward::Current().screenView(windowStack);
}

// Nothing is seen, and nothing runs, below a full screen. Who is switched on or off may open and close others: then it
// begins anew with those that are open now.
void UpdateVisibility() {
    const Screens open = Living().open;
    bool visible = true;
    for (auto screen = open.rbegin(); screen != open.rend(); ++screen) {
        (*screen)->Owner().SetActive(visible);
        if (Living().open != open) return UpdateVisibility();
        if ((*screen)->FullScreen()) visible = false;
    }
}

}  // namespace

void Init(UiRect& root, std::string_view screensFolder) {
    HideAllScreens();
    while (screensFolder.ends_with('/')) screensFolder.remove_suffix(1);
    Living().root = &root;
    Living().folder = screensFolder;
}

BLWScreen* Show(ScreenID id) {
    Ref<BLWScreen> screen = GetOpenScreen(id);
    if (!screen) {
        screen = GetClosedScreen(id);
        if (!screen) screen = Load(id);
        if (!screen) return nullptr;
        Open(*screen);
    }
    // Whoever hears of all this may open another screen, which closes this one. Then that one counts.
    const auto isClosed = [&] { return !screen || GetOpenScreen(id) != screen.Get(); };
    HideAllAbove(id);
    if (isClosed()) return screen.Get();
    screen->Owner().SetParent(Root(), Keep::Local);
    screen->Owner().SetActive(true);
    if (isClosed()) return screen.Get();
    OnScreenChanged().Raise(screen.Get());
    if (isClosed()) return screen.Get();
    ArrangeAndReport();
    screen->Show();
    UpdateVisibility();
    return screen.Get();
}

void Hide(ScreenID id) {
    if (BLWScreen* screen = GetOpenScreen(id)) Close(*screen);
    if (const BLWScreen* topmost = TopmostScreen()) topmost->Owner().SetActive(true);
    OnScreenChanged().Raise(TopmostScreen());
}

void HideAllAbove(ScreenID id) {
    if (!GetOpenScreen(id)) return;
    while (BLWScreen* topmost = TopmostScreen()) {
        if (topmost->ScreenID() <= id) return;
        Close(*topmost);
    }
}

void HideAllScreens() {
    for (const auto& screen : Screens(Living().open))
        if (screen) Close(*screen);
}

void GarbageCollect() {
    std::erase_if(Living().closed, [](const Ref<BLWScreen>& screen) {
        if (!screen->AllowGarbageCollect()) return false;
        screen->Owner().Destroy();
        return true;
    });
}

BLWScreen* GetOpenScreen(ScreenID id) { return Find(Living().open, id); }
BLWScreen* GetClosedScreen(ScreenID id) { return Find(Living().closed, id); }

BLWScreen* GetScreen(ScreenID id) {
    BLWScreen* const open = GetOpenScreen(id);
    return open ? open : GetClosedScreen(id);
}

BLWScreen* TopmostScreen() {
    const Screens& open = Living().open;
    return open.empty() ? nullptr : open.back().Get();
}

ScreenID TopmostID() {
    const BLWScreen* const topmost = TopmostScreen();
    return topmost ? topmost->ScreenID() : ScreenID::Invalid;
}

Korrin::Event<BLWScreen*>& OnScreenChanged() {
    static Korrin::Event<BLWScreen*> changed;
    return changed;
}

}  // namespace Brellow::Utils::BLWScreenManager
