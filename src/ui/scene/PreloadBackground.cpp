/*
 * Holds one background node that outlives scene loads and chooses its blur and camera. The first
 * Show creates it and later ones only change it, until Destroy lets go of it and the next Show has
 * to build it again.
 */
#include "ui/scene/PreloadBackground.h"

#include "engine/objects/Scenes.h"
#include "engine/objects/Templates.h"
#include "ui/widget/Widgets.h"

namespace fg {
namespace {

Ref<Node> theRoot;

}  // namespace

void PreloadBackground::Show(bool isBlurred, bool isFirst) {
    if (!theRoot) {
        theRoot = Instantiate("start/Background");
        if (!theRoot) return;
        Scenes::Get().KeepThroughLoads(*theRoot);
    }
    NodeAt(*theRoot, "Bg_Blur").SetActive(isBlurred);
    NodeAt(*theRoot, "Bg/Camera").SetActive(!isFirst);
    NodeAt(*theRoot, "Bg/FirstCamera").SetActive(isFirst);
}

void PreloadBackground::ShowForScene(SceneId scene) {
    switch (scene) {
        case SceneId::NONE:
        case SceneId::EGM_EDIT:
        case SceneId::RUNTIME:
        case SceneId::SINGLE_GAME_MAP:
            return Destroy();
        case SceneId::WELCOME:
            // Sharp, and with the usual camera: coming from ShowAtFirst, this is where the first
            // camera is turned off.
            return Show(false);
        default:
            return Show(true);
    }
}

void PreloadBackground::Destroy() {
    if (theRoot) theRoot->Destroy();
    theRoot = nullptr;
}

}  // namespace fg
