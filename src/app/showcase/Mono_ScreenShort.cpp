#include <cmath>

#include "core/Common.h"
#include "engine/files/Storage.h"
#include "engine/graphics/Image.h"
#include "engine/objects/ComponentType.h"
#include "engine/render/Camera.h"
#include "engine/ui/widget/Button.h"
#include "ui/framework/popups/FloatingToast.h"

namespace fg {
namespace {

constexpr const char* kFile = "/Test.jpg";
constexpr int kWidth = 640;  // pixels

}  // namespace

/// Lets the button of its node keep a small picture of the scene, without the interface, in place of the last one.
class Mono_ScreenShort final : public Component {
  public:
    void OnStart() override {
        if (Button* button = GetNode().Get<Button>()) button->onClick.Add(this, &Mono_ScreenShort::CaptureImage2);
    }

  private:
    void CaptureImage2() {
        Camera* camera = Camera::Main();
        if (!camera) return;
        int height = static_cast<int>(std::lrint(kWidth / camera->Aspect()));
        std::optional<Image> picture = camera->TakePicture({kWidth, height});
        if (!picture || !Storage::Get().Write(kFile, picture->EncodeJpeg())) return;
        FloatingToast::Show(Storage::Get().Locate(kFile)->string(), Color());
    }
};
REGISTER_COMPONENT(Mono_ScreenShort);

}  // namespace fg
