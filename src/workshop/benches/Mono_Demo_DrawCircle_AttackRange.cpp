#include "core/Common.h"
#include "engine/objects/ComponentType.h"
#include "engine/render/MeshRenderer.h"

namespace fg {

/// A disc or a ring as towers could show their range, made anew every frame: change it while it is seen.
class Mono_Demo_DrawCircle_AttackRange final : public Component {
  public:
    void OnStart() override {
        auto& renderer = GetNode().GetOrAdd<MeshRenderer>();
        renderer.SetMesh(mesh_);
        renderer.SetMaterial(Material::Load("GuideGrid"));
        renderer.SetCastsShadow(false);
    }

    void OnUpdate() override {
        MeshData data = mesh_->TakeData();
        data.vertices.clear();
        data.indices.clear();
        AddCircle(data, polygonRadius_);
        const auto sides = static_cast<uint32_t>(polygonSides_);
        if (isFilled_) {
            for (uint32_t k = 2; k < sides; ++k) Add(data, 0, k, k - 1);
        } else {
            AddCircle(data, centerRadius_);
            for (uint32_t k = 0; k < sides; ++k) {
                const uint32_t next = (k + 1) % sides, previous = (k + sides - 1) % sides;
                Add(data, k, sides + k, next);
                Add(data, k, sides + previous, sides + k);
            }
        }
        mesh_->SetData(std::move(data));
    }

    static void DescribeFields(Fields& fields) {
        fields.Add("isFilled", &Mono_Demo_DrawCircle_AttackRange::isFilled_);
        fields.Add("polygonSides", &Mono_Demo_DrawCircle_AttackRange::polygonSides_);
        fields.Add("polygonRadius", &Mono_Demo_DrawCircle_AttackRange::polygonRadius_);
        fields.Add("centerRadius", &Mono_Demo_DrawCircle_AttackRange::centerRadius_);
    }

  private:
    static void Add(MeshData& data, uint32_t a, uint32_t b, uint32_t c) {
        for (uint32_t index : {a, b, c}) data.indices.push_back(index);
    }

    /// In the node's own plane.
    void AddCircle(MeshData& data, float radius) const {
        for (int k = 0; k < polygonSides_; ++k) {
            const float angle = 2 * kPi * static_cast<float>(k) / static_cast<float>(polygonSides_);
            data.vertices.push_back({.position = radius * Vec3(std::cos(angle), std::sin(angle), 0)});
        }
    }

    std::shared_ptr<Mesh> mesh_ = std::make_shared<Mesh>();
    bool isFilled_ = false;
    int polygonSides_ = 48;
    float polygonRadius_ = 3, centerRadius_ = 2.6f;
};
REGISTER_COMPONENT(Mono_Demo_DrawCircle_AttackRange);

}  // namespace fg
