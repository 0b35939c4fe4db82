/*
 * Ties the names that templates write under "is" to the component classes of the canvas, the world
 * and sound. TemplateLoading::AddComponents hands that text to Registry::Find and makes the
 * component from the type it gets back. A class that nobody has added cannot be named by a
 * template: its entry is reported as "names no component" and left out.
 */
#include "Platform/scene/Registry.h"
#include "Platform/scene/canvas/Canvas.h"
#include "Platform/scene/canvas/CanvasGroup.h"
#include "Platform/scene/canvas/CanvasScaler.h"
#include "Platform/scene/canvas/GridLayout.h"
#include "Platform/scene/canvas/Image.h"
#include "Platform/scene/canvas/Label.h"
#include "Platform/scene/canvas/LayoutItem.h"
#include "Platform/scene/canvas/ListLayout.h"
#include "Platform/scene/canvas/Mask.h"
#include "Platform/scene/canvas/ScrollArea.h"
#include "Platform/scene/canvas/Slider.h"
#include "Platform/scene/canvas/TextField.h"
#include "Platform/scene/world/Animator.h"
#include "Platform/scene/world/Camera.h"
#include "Platform/scene/world/Collider.h"
#include "Platform/scene/world/LodGroup.h"
#include "Platform/scene/world/MeshRenderer.h"
#include "Platform/scene/world/SpriteRenderer.h"
#include "Platform/scene/world/TerrainTrees.h"
#include "Platform/sound/Listeners.h"

namespace Korrin::Platform {

// Has to run before templates with these components are built, as names are looked up during the
// build. The texts are what the files contain: changing one compiles, but templates with the old
// name then lose that component.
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
