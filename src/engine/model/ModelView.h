#pragma once
#include <string>

#include "engine/model/ModelData.h"
#include "engine/render/MeshRenderer.h"

namespace engine {

/// Shows a model of assets/models/ at its node's place: `+ ModelView model=House_Lv1`. Models look to +z.
/// To move its parts, put an Animator on the same node or above.
class ModelView : public MeshRenderer {
  public:
    const std::string& Model() const { return model_; }
    void SetModel(std::string name);
    /// Null when there is no such model.
    const ModelData* Data();

    void OnEnable() override;
    static void DescribeFields(Fields& fields);

  private:
    std::string model_;
    const ModelData* data_ = nullptr;
    bool isLoaded_ = false;
};

}  // namespace engine
