#include "render/FowTexture.h"

#include "engine/objects/ComponentType.h"
#include "engine/objects/Node.h"
#include "engine/render/Camera.h"
#include "engine/render/Renderer.h"

namespace fg {
namespace {

constexpr int kPixelsPerTile = 2;
constexpr int kMargin = 1;  // tiles around the map: the picture's border goes on without end, and nobody knows the sea
constexpr float kHeight = 10;

}  // namespace

void FowTexture::Start(Node& parent, IVec2 mapSize) {
    const uint32_t layer = Layers::Mask({kLayer});
    const IVec2 tiles = mapSize + 2 * kMargin;
    auto picture = std::make_shared<RenderTarget>(tiles * kPixelsPerTile);

    Node& node = Node::Make("FOW Camera", &parent);
    node.SetPosition({static_cast<float>(mapSize.x) / 2, kHeight, static_cast<float>(mapSize.y) / 2});
    node.SetLocalEuler({90, 0, 0});
    Camera& camera = node.Add<Camera>();
    camera.SetTarget(picture);
    camera.SetSize(static_cast<float>(tiles.y) / 2);
    camera.SetLayerMask(layer);
    camera.SetBackground({0, 0, 0, 1});
    camera.SetPlain(true);
    if (Camera* main = Camera::Main()) main->SetLayerMask(main->LayerMask() & ~layer);

    Renderer& renderer = Renderer::Get();
    renderer.SetGlobal("_FOW_RT", RenderTarget::PictureOf(picture));
    renderer.SetGlobal("_FOW_RT_SIZE", static_cast<float>(tiles.y));
    renderer.SetGlobal("_FOW_RT_OFFSET", Vec4(kMargin, 0, kMargin, 0));
}

}  // namespace fg
