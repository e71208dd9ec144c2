#pragma once
#include <memory>

#include "engine/graphics/GpuMesh.h"
#include "engine/graphics/MeshData.h"
#include "engine/graphics/Texture.h"
#include "engine/render/passes/ModelBatch.h"

namespace engine {

/// A shape that many renderers share. It lives on the CPU; the GPU gets it when it is first seen.
class Mesh {
  public:
    explicit Mesh(MeshData data = {}, std::shared_ptr<const PartFrames> frames = nullptr, MeshData coarse = {});
    ~Mesh();
    Mesh(const Mesh&) = delete;
    Mesh& operator=(const Mesh&) = delete;

    const MeshData& Data() const { return data_; }
    /// Null for a mesh that doesn't move.
    const PartFrames* Frames() const { return frames_.get(); }
    /// Around all of it in every frame, in the model's space.
    const Bounds& LocalBounds() const { return bounds_; }

    /// Terrain and whatever else changes: shown from the next frame on.
    void SetData(MeshData data);
    /// The same with far fewer triangles, for shadows and for copies that are far away. Moved by this one's frames.
    /// Null when there is none.
    Mesh* Coarse() const { return coarse_.get(); }

    /// To fill it anew in the same memory, and set it again before the next picture.
    MeshData TakeData() { return std::move(data_); }
    uint32_t Version() const { return version_; }  ///< another one after every SetData

    /// For the renderer, with a GPU: sent if it has changed.
    GpuMesh& OnGpu();
    /// Three columns a part, a row a frame; null for a mesh that doesn't move.
    const Texture* FrameTexture();

  private:
    void UpdateBounds();

    MeshData data_;
    std::shared_ptr<const PartFrames> frames_;
    Bounds bounds_;
    std::unique_ptr<Mesh> coarse_;
    std::unique_ptr<GpuMesh> gpu_;
    std::unique_ptr<Texture> frameTexture_;
    uint32_t version_ = 1;
    uint32_t sentVersion_ = 0;
};

}  // namespace engine
