#pragma once
#include "engine/graphics/MeshData.h"

namespace engine {

/// Darkens the colours of a mesh where little of the sky reaches: under roofs, between battlements, behind a beard.
/// Triangles of part 0, which stands still, go when nobody who looks from above could ever see them. Of a coarse mesh
/// all go that hardly show at rest.
void BakeSkyLight(MeshData& mesh, bool isCoarse = false);

}  // namespace engine
