// Keeps panels where nothing covers the screen: no notch, no round corner. All of the program share the one area.
#pragma once
#include <vector>

#include "Base/Event.h"
#include "Utils/scenes/SingletonBehaviour.h"

namespace Brellow::Utils {

class BLWSafeArea : public SingletonBehaviour<BLWSafeArea> {
public:
    static void Describe(Description<BLWSafeArea>& is);

    // As it was last applied; nothing of it before the first frame.
    static int ScreenWidth() { return sm_screenWidth; }  // of the area, in whole pixels
    static int ScreenHeight() { return sm_screenHeight; }
    static const Rect& SafeArea() { return sm_currentSafeArea; }  // in pixels from the lower left
    static Korrin::Event<>& OnSafeAreaChanged();

    static Rect GetSafeArea();  // as the device has it now
    void ApplySafeArea(const Rect& area);

    // A point of the screen in pixels of the safe area, when the rectangle covers it and is centred on its pivot.
    static Vector2 AdjustMousePosition(Vector2 screen, const UiRect& rect);
    static Vector3 ScreenPosToSafePos(const Vector3& screen);

    void OnWake() override;
    void OnFrame() override;

private:
    void Init();

    std::vector<Ref<UiRect>> m_panels;
    bool m_isFitted = false;  // the panels are, to the current area

    static inline int sm_screenWidth = 0;
    static inline int sm_screenHeight = 0;
    static inline Rect sm_currentSafeArea;
};

}  // namespace Brellow::Utils
