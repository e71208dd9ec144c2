#pragma once
#include <string>
#include <vector>

#include "world/objects/components/OSO_CP_BuildState.h"

namespace engine {
class ModelView;
}

namespace fg {

/// How the object looks: its models, in the colour of its faction, and pale while it is being built.
class OSO_CP_Display final : public OSOComponent, public IBuildStateListener {
  public:
    void OnBegin(const OSOInitContext&) override;
    void OnSceneStarted() override;
    void OnInfluenceChanged() override;
    void OnBuildStateChanged(int state) override;

    /// Instead of the one in its template, turned to `yaw` in the world. Who wants that says so in every life.
    void ShowModel(const std::string& model, float yaw);

  private:
    void OnColorChanged(const std::string& influenceID);
    void SetTint(const Color& tint);

    std::vector<ModelView*> models_;
};

}  // namespace fg
