/*
 * Tells whether the running scene may be saved or loaded, which is denied during a switch, to
 * guests and in two enter modes.
 */
#include "ui/scene/SceneFlowState.h"

#include "engine/net/Net.h"

namespace fg {

bool SceneFlowState::IsRuntimeOrEditActive() const {
    if (isSwitching || (scene != SceneId::RUNTIME && scene != SceneId::EGM_EDIT)) return false;
    const bool isGuest = Net::Exists() && Net::Get().IsGuest();
    return !isGuest && enterArgs.mode != EnterMode::EGM_MAP_TEST && enterArgs.mode != EnterMode::SELF_MOD_CHALLENGE;
}

}  // namespace fg
