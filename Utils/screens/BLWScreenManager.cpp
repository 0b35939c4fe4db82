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

BLWScreen* Load(ScreenID id) {
    const auto from = Korrin::Platform::Resources::LoadTemplate(Living().folder + "/" + ToText(id));
    auto* const screen = Object::Create<BLWScreen>(from);
    if (screen) screen->Init(id);
    return screen;
}

void Open(BLWScreen& screen) {
    Screens& open = Living().open;
    if (std::erase(Living().closed, &screen)) screen.Owner().SetActive(false);  // it may still be on its way out
    const auto above = std::ranges::find_if(open, [&](const auto& other) { return other->CompareTo(screen) > 0; });
    open.insert(above, &screen);
}

void Close(BLWScreen& screen) {
    screen.Hide();
    // What hears of that may have opened another screen, which closed this one too.
    if (std::erase(Living().open, &screen)) Living().closed.emplace_back(&screen);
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

// Nothing is seen, and nothing runs, below a full screen.
void UpdateVisibility() {
    const Screens open = Living().open;
    bool visible = true;
    for (auto screen = open.rbegin(); screen != open.rend(); ++screen) {
        if (!*screen) continue;
        (*screen)->Owner().SetActive(visible);
        if (*screen && (*screen)->FullScreen()) visible = false;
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
    screen->Owner().SetActive(true);
    screen->Owner().SetParent(Living().root ? &Living().root->Owner() : nullptr, Keep::Local);
    OnScreenChanged().Raise(screen.Get());
    if (isClosed()) return screen.Get();
    ArrangeAndReport();
    screen->Show();
    UpdateVisibility();
    return screen.Get();
}

void Hide(ScreenID id) {
    if (BLWScreen* screen = GetOpenScreen(id)) Close(*screen);
    BLWScreen* const topmost = TopmostScreen();
    if (topmost) topmost->Owner().SetActive(true);
    OnScreenChanged().Raise(topmost);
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
