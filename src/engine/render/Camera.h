#pragma once
#include <memory>
#include <optional>
#include <string_view>

#include "engine/graphics/RenderTarget.h"
#include "engine/objects/Component.h"
#include "engine/objects/Layers.h"
#include "engine/render/passes/View.h"

namespace engine {

class Fields;

/// An eye in the scene, looking along its node's z. Those without a target are drawn onto the screen each frame, the
/// lowest order first.
class Camera : public Component {
  public:
    /// The one on the node "Main Camera", else the first that is drawn onto the screen; null when there is none.
    static Camera* Main();

    void SetOrthographic(bool isOrthographic);
    /// Orthographic: half the height of what is seen, in tiles.
    float Size() const { return size_; }
    void SetSize(float halfHeight);
    uint32_t LayerMask() const { return layers_; }
    const Color& Background() const { return background_; }
    void SetBackground(const Color& color) { background_ = color; }
    int Order() const { return order_; }
    void SetOrder(int order) { order_ = order; }
    /// Plain pictures (maps, fog, portraits) have neither shadows nor the passes that belong to the player's view.
    bool IsPlain() const { return isPlain_; }
    void SetPlain(bool isPlain) { isPlain_ = isPlain; }

    /// Draws into this picture each frame instead of onto the screen; null for the screen.
    void SetTarget(std::shared_ptr<RenderTarget> target);
    const std::shared_ptr<RenderTarget>& Target() const { return target_; }
    /// Of the target or the screen, in pixels.
    IVec2 PictureSize() const;
    float Aspect() const;

    /// As it stands at this moment. Cheap while nothing changes.
    const View& GetView() const;
    bool IsBoxInView(const Bounds& box) const { return GetView().IsBoxInView(box); }
    /// Screen points are pixels from the bottom left.
    Ray RayThrough(Vec2 pixel) const { return GetView().RayThrough(pixel); }
    Vec3 ToScreen(Vec3 point) const { return GetView().ToPixel(point); }

    /// Draws the scene as it is now, without the interface, and waits for the picture; works while disabled too.
    /// Nothing when the machine can't draw.
    std::optional<Image> TakePicture(IVec2 pixels);

    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnMoved() override { isStale_ = true; }
    static void DescribeFields(Fields& fields);

  private:
    bool isOrthographic_ = true;
    float size_ = 10;
    float fieldOfView_ = 50;  ///< perspective: from bottom to top, in degrees
    float near_ = 0.3f;
    float far_ = 200;
    uint32_t layers_ = Layers::kAll;
    std::vector<std::string> onlyLayers_;  ///< as templates write it; none for all
    Color background_{0.55f, 0.78f, 0.91f, 1};
    int order_ = 0;
    bool isPlain_ = false;
    std::shared_ptr<RenderTarget> target_;

    mutable View view_;
    mutable bool isStale_ = true;
};

}  // namespace engine
