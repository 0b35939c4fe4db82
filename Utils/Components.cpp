/*
 * Makes the component types of this library known to the platform's registry, each under a name
 * given as text. Templates refer to components by such names, as in "is": "BLWSafeAreaMasker", so
 * the call to AddComponents belongs before the first template that uses one of them. Nothing is
 * registered by merely linking this code; it takes that call. The headers are all needed because
 * each type is handed to the registry as a template argument.
 */
#include "Utils/Components.h"

#include "Platform/scene/Registry.h"
#include "Utils/motion/BLWComboTween.h"
#include "Utils/motion/BLWFlyingItems.h"
#include "Utils/motion/BLWTween.h"
#include "Utils/motion/BLWUITarget.h"
#include "Utils/scenes/BLWPoolInterface.h"
#include "Utils/scenes/BLWPoolManager.h"
#include "Utils/scenes/BLWSceneLoader.h"
#include "Utils/scenes/PoolReserve.h"
#include "Utils/screens/BLWSafeArea.h"
#include "Utils/screens/BLWSafeAreaMasker.h"
#include "Utils/screens/BLWScreen.h"
#include "Utils/screens/BLWUIReverseScaler.h"
#include "Utils/screens/BLWUIScaler.h"
#include "Utils/screens/BLWUnsafeArea.h"
#include "Utils/screens/CloseScreen.h"
#include "Utils/screens/FirstMoment.h"
#include "Utils/screens/PopupSound.h"
#include "Utils/screens/ScreenMotion.h"
#include "Utils/sound/AudioScriptHandler.h"
#include "Utils/sound/SoundEngineAudioWrapper.h"
#include "Utils/widgets/BLWButton.h"
#include "Utils/widgets/BLWButtonIcon.h"
#include "Utils/widgets/BLWButtonTemplate.h"
#include "Utils/widgets/BLWClickable.h"
#include "Utils/widgets/BLWCollection.h"
#include "Utils/widgets/BLWKeyboardEditable.h"
#include "Utils/widgets/BLWLayout.h"
#include "Utils/widgets/BLWLayoutPiece.h"
#include "Utils/widgets/BLWSlider.h"
#include "Utils/widgets/BLWText.h"
#include "Utils/widgets/BLWTouchable.h"
#include "Utils/widgets/BLWUIHook.h"
#include "Utils/widgets/SpriteManager.h"

namespace Brellow::Utils {

// A new component needs its header above and a line here; without the line it still compiles, but
// this function does not make its name known. The names equal the class names and are in
// alphabetical order, which makes a gap or a double entry easy to spot. They are plain strings:
// renaming a class does not change them, and templates written with the old name depend on the
// string.
void AddComponents() {
    using Korrin::Platform::Registry::Add;
    Add<AudioScriptHandler>("AudioScriptHandler");
    Add<BLWButton>("BLWButton");
    Add<BLWButtonIcon>("BLWButtonIcon");
    Add<BLWButtonTemplate>("BLWButtonTemplate");
    Add<BLWClickable>("BLWClickable");
    Add<BLWCollection>("BLWCollection");
    Add<BLWComboTween>("BLWComboTween");
    Add<BLWFlyingItems>("BLWFlyingItems");
    Add<BLWKeyboardEditable>("BLWKeyboardEditable");
    Add<BLWLayout>("BLWLayout");
    Add<BLWLayoutPiece>("BLWLayoutPiece");
    Add<BLWPoolManager>("BLWPoolManager");
    // No header bears this type's name; it comes in with one of the others.
    Add<BLWPoolObj>("BLWPoolObj");
    Add<BLWSafeArea>("BLWSafeArea");
    Add<BLWSafeAreaMasker>("BLWSafeAreaMasker");
    Add<BLWSceneLoader>("BLWSceneLoader");
    Add<BLWScreen>("BLWScreen");
    Add<BLWSlider>("BLWSlider");
    Add<BLWText>("BLWText");
    Add<BLWTouchable>("BLWTouchable");
    Add<BLWTween>("BLWTween");
    Add<BLWUIHook>("BLWUIHook");
    Add<BLWUIReverseScaler>("BLWUIReverseScaler");
    Add<BLWUIScaler>("BLWUIScaler");
    Add<BLWUITarget>("BLWUITarget");
    Add<BLWUnsafeArea>("BLWUnsafeArea");
    Add<CloseScreen>("CloseScreen");
    Add<FirstMoment>("FirstMoment");
    Add<PoolReserve>("PoolReserve");
    Add<PopupSound>("PopupSound");
    Add<ScreenMotion>("ScreenMotion");
    Add<SoundEngineAudioWrapper>("SoundEngineAudioWrapper");
    Add<SpriteManager>("SpriteManager");
}

}  // namespace Brellow::Utils
