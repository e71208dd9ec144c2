#pragma once
#include "engine/graphics/Image.h"
#include "engine/model/ModelData.h"

namespace engine {

struct PortraitSettings {
    IVec2 pixels{256};
    Color team{0.16f, 0.5f, 0.93f};
    float pitch = 32;        ///< degrees from above
    float yaw = 215;         ///< where the onlooker looks to: models face +z, so this shows their front from the side
    int clip = -1;           ///< index in the model; -1 for rest
    float time = 0;          ///< seconds from the clip's start
    float tilesHigh = 0;     ///< how much of the world the picture shows from bottom to top; 0 fits the model
    bool hasGround = false;  ///< a disc of grass with the model's shadow, instead of nothing
};

/// A picture of a model for buttons and lists, drawn on the CPU: the same with and without a window.
Image PaintPortrait(const ModelData& model, const PortraitSettings& settings);

}  // namespace engine
