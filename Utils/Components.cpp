#include "Utils/Components.h"

#include "Platform/scene/Registry.h"
#include "Utils/AudioScriptHandler.h"
#include "Utils/BLWButton.h"
#include "Utils/BLWButtonIcon.h"
#include "Utils/BLWButtonTemplate.h"
#include "Utils/BLWClickable.h"
#include "Utils/BLWCollection.h"
#include "Utils/BLWComboTween.h"
#include "Utils/BLWFlyingItems.h"
#include "Utils/BLWKeyboardEditable.h"
#include "Utils/BLWLayout.h"
#include "Utils/BLWLayoutPiece.h"
#include "Utils/BLWPoolInterface.h"
#include "Utils/BLWPoolManager.h"
#include "Utils/BLWSafeArea.h"
#include "Utils/BLWSafeAreaMasker.h"
#include "Utils/BLWSceneLoader.h"
#include "Utils/BLWScreen.h"
#include "Utils/BLWSlider.h"
#include "Utils/BLWText.h"
#include "Utils/BLWTouchable.h"
#include "Utils/BLWTween.h"
#include "Utils/BLWUIHook.h"
#include "Utils/BLWUIReverseScaler.h"
#include "Utils/BLWUIScaler.h"
#include "Utils/BLWUITarget.h"
#include "Utils/BLWUnsafeArea.h"
#include "Utils/PoolReserve.h"
#include "Utils/ScreenMotion.h"
#include "Utils/SoundEngineAudioWrapper.h"
#include "Utils/SpriteManager.h"

namespace Brellow::Utils {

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
    Add<PoolReserve>("PoolReserve");
    Add<ScreenMotion>("ScreenMotion");
    Add<SoundEngineAudioWrapper>("SoundEngineAudioWrapper");
    Add<SpriteManager>("SpriteManager");
}

}  // namespace Brellow::Utils
