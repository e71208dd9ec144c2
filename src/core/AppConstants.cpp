#include "core/AppConstants.h"

#include "core/FGLog.h"
#include "engine/objects/Layers.h"

namespace fg {

uint32_t AppConstants::GetLayerMask(LayerKind kind) {
    static const uint32_t objects = Layers::Mask({"OnSceneObject"});
    static const uint32_t fighters = objects | Layers::Mask({"FightLayer"});
    static const uint32_t thrown = fighters | Layers::Mask({"ThrowItem"});
    switch (kind) {
        case LayerKind::OSO:
            return objects;
        case LayerKind::OSO_Fight:
            return fighters;
        case LayerKind::OSO_Fight_ThrowItem:
            return thrown;
    }
    FGLog::LogError("Error_81257: {}", static_cast<int>(kind));
    return objects;
}

}  // namespace fg
