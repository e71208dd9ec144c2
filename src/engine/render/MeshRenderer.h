#pragma once
#include <memory>

#include "engine/objects/Component.h"
#include "engine/render/Material.h"
#include "engine/render/Mesh.h"

namespace engine {

class Fields;
struct MeshBatch;

/// Shows a mesh at its node's place. All that share mesh and material are drawn in one call.
class MeshRenderer : public Component {
  public:
    const std::shared_ptr<Mesh>& GetMesh() const { return mesh_; }
    void SetMesh(std::shared_ptr<Mesh> mesh);
    /// Null for the default one.
    const std::shared_ptr<Material>& GetMaterial() const { return material_; }
    void SetMaterial(std::shared_ptr<Material> material);
    /// A material of its own, a copy made at the first call. It costs a draw call of its own.
    Material& OwnMaterial();

    // What differs between copies costs nothing.
    void SetPose(const ModelPose& pose);
    const ModelPose& Pose() const { return instance_.pose; }
    void SetTeamColor(const Color& color);
    /// Covers the lit colour as far as its alpha says.
    void SetTint(const Color& color);

    /// Bits that passes choose by. Bit 2 (value 4) outlines the object while "OutlineSelectTarget" is on.
    static constexpr uint32_t kOutlined = 4;
    /// What stands in front of it doesn't hide it wholly, while "FGOutline" is on; `showsThrough` in templates.
    static constexpr uint32_t kShowsThrough = 8;
    uint32_t RenderingLayers() const { return renderingLayers_; }
    void SetRenderingLayers(uint32_t layers);
    void SetOutlined(bool isOutlined);

    void SetCastsShadow(bool casts);

    /// Around it in the world, whatever it is doing.
    Bounds WorldBounds() const;

    void OnEnable() override;
    void OnDisable() override;
    void OnMoved() override;
    static void DescribeFields(Fields& fields);

  private:
    friend class MeshBatches;

    void ChangeBatch();

    std::shared_ptr<Mesh> mesh_;
    std::shared_ptr<Material> material_;
    bool hasOwnMaterial_ = false;
    bool castsShadow_ = true;
    bool receivesShadow_ = true;
    bool showsThrough_ = false;
    uint32_t renderingLayers_ = 1;
    Color teamColor_;
    ModelInstance instance_;  ///< but for its place, which only the batch has

    MeshBatch* batch_ = nullptr;
    uint32_t slot_ = 0;
};

}  // namespace engine
