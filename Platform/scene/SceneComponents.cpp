#include "Platform/scene/Animator.h"
#include "Platform/scene/Camera.h"
#include "Platform/scene/Canvas.h"
#include "Platform/scene/CanvasGroup.h"
#include "Platform/scene/CanvasScaler.h"
#include "Platform/scene/Collider.h"
#include "Platform/scene/GridLayout.h"
#include "Platform/scene/Image.h"
#include "Platform/scene/Label.h"
#include "Platform/scene/LayoutItem.h"
#include "Platform/scene/ListLayout.h"
#include "Platform/scene/LodGroup.h"
#include "Platform/scene/Mask.h"
#include "Platform/scene/MeshRenderer.h"
#include "Platform/scene/Registry.h"
#include "Platform/scene/ScrollArea.h"
#include "Platform/scene/Slider.h"
#include "Platform/scene/SpriteRenderer.h"
#include "Platform/scene/TerrainTrees.h"
#include "Platform/scene/TextField.h"
#include "Platform/sound/Listeners.h"

namespace Korrin::Platform {

void Registry::AddSceneComponents() {
    Add<Animator>("Animator");
    Add<AudioListener>("AudioListener");
    Add<Camera>("Camera");
    Add<Canvas>("Canvas");
    Add<CanvasGroup>("CanvasGroup");
    Add<CanvasScaler>("CanvasScaler");
    Add<Collider>("Collider");
    Add<GridLayout>("GridLayout");
    Add<Image>("Image");
    Add<Label>("Label");
    Add<LayoutItem>("LayoutItem");
    Add<ListLayout>("ListLayout");
    Add<LodGroup>("LodGroup");
    Add<Mask>("Mask");
    Add<MeshRenderer>("MeshRenderer");
    Add<ScrollArea>("ScrollArea");
    Add<Slider>("Slider");
    Add<SoundEngineListener>("SoundEngineListener");
    Add<SpriteRenderer>("SpriteRenderer");
    Add<TerrainTrees>("TerrainTrees");
    Add<TextField>("TextField");
}

}  // namespace Korrin::Platform
