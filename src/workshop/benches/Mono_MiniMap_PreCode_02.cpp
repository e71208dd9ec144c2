#include "core/Common.h"
#include "engine/objects/ComponentType.h"
#include "engine/render/Camera.h"
#include "engine/ui/Picture.h"
#include "ui/widget/Widgets.h"

namespace fg {

/// The scene from straight above, in the picture "Map" below its node.
class Mono_MiniMap_PreCode_02 final : public Component {
  public:
    void OnStart() override {
        constexpr float kHeight = 30;
        const auto target = std::make_shared<RenderTarget>(IVec2(512));
        Node& eye = Node::Make("MapCamera", &GetNode());
        eye.SetPosition({middle_.x, kHeight, middle_.y});
        eye.SetLocalEuler({90, 0, 0});
        auto& camera = eye.Add<Camera>();
        camera.SetTarget(target);
        camera.SetSize(virtualCameraSize_);
        camera.SetBackground({0.17f, 0.58f, 0.79f, 1});
        camera.SetPlain(true);
        Widget<Picture>(GetNode(), "Map").SetTexture(RenderTarget::PictureOf(target));
    }

    static void DescribeFields(Fields& fields) {
        fields.Add("middle", &Mono_MiniMap_PreCode_02::middle_);
        fields.Add("virtualCameraSize", &Mono_MiniMap_PreCode_02::virtualCameraSize_);
    }

  private:
    Vec2 middle_{0};
    float virtualCameraSize_ = 15;  ///< tiles from the middle to the edge
};
REGISTER_COMPONENT(Mono_MiniMap_PreCode_02);

}  // namespace fg
