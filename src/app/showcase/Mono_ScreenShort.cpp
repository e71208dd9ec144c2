#include "core/Common.h"
#include "core/FGToolUtil.h"
#include "engine/files/Storage.h"
#include "engine/objects/ComponentType.h"
#include "engine/ui/widget/Button.h"
#include "ui/popups/FloatingToast.h"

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
        const std::string picture = FGToolUtil::CaptureMainCameraJpg(kWidth);
        if (picture.empty() || !Storage::Get().Write(kFile, picture)) return;
        FloatingToast::Show(Storage::Get().Locate(kFile)->string(), Color());
    }
};
REGISTER_COMPONENT(Mono_ScreenShort);

}  // namespace fg
