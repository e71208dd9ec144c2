/*
 * Gives the camera a render target if it has none and shows that in the picture; an existing
 * target is kept, whatever `pixels` says.
 */
#include "ui/widget/LivePicture.h"

#include "engine/graphics/Window.h"
#include "engine/render/Camera.h"
#include "engine/ui/Picture.h"

namespace fg {

void ShowLive(Camera& camera, Picture& picture, IVec2 pixels) {
    constexpr int kSamples = 4;
    if (!camera.Target()) {
        if (!Window::Get().StartGraphics()) return;
        camera.SetTarget(std::make_shared<RenderTarget>(pixels, RenderTarget::Settings{.samples = kSamples}));
    }
    picture.SetTexture(RenderTarget::PictureOf(camera.Target()));
}

}  // namespace fg
