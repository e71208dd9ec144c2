#include "core/Common.h"
#include "engine/base/Random.h"
#include "engine/model/Models.h"
#include "engine/objects/ComponentType.h"
#include "render/InstancedMeshBatchBuilder.h"
#include "ui/widget/FGButton.h"
#include "ui/widget/Widgets.h"

namespace fg {

/// A hundred copies of a piece of land, drawn at once, in other places at each press of its button.
class Mono_TestGPUInstance final : public Component {
  public:
    void OnStart() override { ButtonAt(GetNode(), "Btn_Run").AddListener(this, &Mono_TestGPUInstance::Scatter); }
    void OnUpdate() override { copies_.Tick(); }

  private:
    void Scatter() {
        constexpr int kCount = 100;
        constexpr float kReach = 15;
        const std::shared_ptr<Mesh>& block = Models::Get().FindMesh("Terrain_Block_30_0");
        if (!block) return;
        std::vector<StillPiece> pieces;
        while (pieces.size() < kCount) {
            const Vec3 place =
                kReach * Vec3{Random::Get().Range(-1, 1), Random::Get().Range(-1, 1), Random::Get().Range(-1, 1)};
            if (glm::length(place) > kReach) continue;
            pieces.push_back({block, glm::translate(Mat4(1), GetNode().Position() + place)});
        }
        copies_.Refresh(pieces);
    }

    InstancedMeshBatchBuilder copies_{Material::Default()};
};
REGISTER_COMPONENT(Mono_TestGPUInstance);

}  // namespace fg
