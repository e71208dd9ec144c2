#pragma once
#include "Proto_FG_GPU_Animated.pb.h"
#include "engine/model/ModelData.h"

namespace engine {

// A model's clips and baked frames, as the build stores them.

Proto_FG_GPU_Animated_Target ToMessage(const ModelData& model);
void ReadMessage(const Proto_FG_GPU_Animated_Target& animation, ModelData& model);

}  // namespace engine
