#include "core/Common.h"
#include "engine/objects/ComponentType.h"
#include "engine/objects/Scenes.h"
#include "engine/ui/widget/Button.h"

namespace fg {

/// Lets the button of its node lead to another scene.
class SceneLink final : public Component {
  public:
    void OnStart() override {
        if (Button* button = GetNode().Get<Button>()) {
            button->onClick.Add(this, [this] { Scenes::Get().Load(scene_); });
        }
    }
    static void DescribeFields(Fields& fields) { fields.Add("scene", &SceneLink::scene_); }

  private:
    std::string scene_;
};
REGISTER_COMPONENT(SceneLink);

}  // namespace fg
