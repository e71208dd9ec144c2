#pragma once
#include <cstdint>
#include <vector>

#include "engine/base/Math.h"

namespace engine {

// How animated models are drawn: all copies of a model in one draw call, whatever each of them is doing. Clips are
// baked once into PartFrames, which the model's Mesh keeps; each copy only says between which two frames it is.
//
//     auto mesh = std::make_shared<Mesh>(meshData, partFrames);         once for a model; see Mesh.h
//     renderer.SetPose({.frame = 12, .nextFrame = 13, .blend = 0.4f});  every frame; see MeshRenderer.h

/// Between two baked frames: neighbours of one clip, or of two clips while one goes over into the other.
struct ModelPose {
    uint16_t frame = 0;
    uint16_t nextFrame = 0;
    float blend = 0;  ///< 0 is all `frame`, 1 all `nextFrame`
};

/// Where each part of a model is in every baked frame of all its clips, one clip after the other.
struct PartFrames {
    int partCount = 1;  ///< at most 256: Vertex::part says which part moves a vertex
    /// `partCount` of them a frame. Each moves vertices from where MeshData has them to where they are in that frame,
    /// in the model's space. Turns, moves and uniform scales are lit rightly.
    std::vector<Mat4> places;

    int FrameCount() const { return static_cast<int>(places.size()) / partCount; }
    /// What moves the vertices of that part there, as the GPU mixes it, too.
    Mat4 MoveOf(int part, const ModelPose& pose) const;
};

/// One copy, as the GPU reads it. Colours have a byte each for red, green, blue and alpha, as PackColor gives them.
struct ModelInstance {
    Vec4 rows[3];                 ///< the upper rows of the matrix from the model's space to the world
    uint32_t team = ~0u;          ///< for vertices with Vertex::team
    uint32_t tint = 0x00ffffffu;  ///< covers the lit colour as far as its alpha says: flashes, frost, fire
    ModelPose pose;

    void SetPlace(const Mat4& world);
};

uint32_t PackColor(const Color& color);

}  // namespace engine
