// A screen or popup: the component on the root of a template in the screens folder. BLWScreenManager opens and closes
// it, and keeps it for the next time.
//
// A screen refreshes its content in Show. Whoever wants to see it calls a static Open(...) of its class, which takes
// what it needs to know beside that. With a ScreenMotion beside it, it comes and goes softly.
#pragma once
#include "Utils/Engine.h"
#include "Utils/screens/ScreenID.h"

namespace Brellow::Utils {

class BLWScreen : public Component {
public:
    static void Describe(Description<BLWScreen>& is);

    bool FullScreen() const { return m_fullScreen; }                    // what lies below it is switched off
    bool AllowGarbageCollect() const { return m_allowGarbageCollect; }  // it may be destroyed while it is closed
    bool ShowHud() const { return m_showHud; }
    bool ShowResources() const { return m_showResources; }
    Utils::ScreenID ScreenID() const { return m_screenID; }

    void HideMe();
    // The player wants it gone: by its cross, by a tap beside it, by the back key.
    virtual void CloseClicked() { HideMe(); }

    // ---- for BLWScreenManager ----
    virtual int CompareTo(const BLWScreen& other) const;        // by layer: -1, 0 or 1
    virtual void Init(Utils::ScreenID id) { m_screenID = id; }  // once
    virtual void Show() {}                                      // each time, when it is active and in its place
    virtual void Hide();                                        // each time

private:
    bool m_fullScreen = false;
    bool m_allowGarbageCollect = false;
    bool m_showHud = false;
    bool m_showResources = false;
    Utils::ScreenID m_screenID{};
};

}  // namespace Brellow::Utils
