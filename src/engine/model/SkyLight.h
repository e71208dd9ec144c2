#pragma once
#include "engine/graphics/MeshData.h"

namespace engine {

/// Darkens the colours of a mesh where little of the sky reaches: under roofs, between battlements, behind a beard.
void BakeSkyLight(MeshData& mesh);

}  // namespace engine
