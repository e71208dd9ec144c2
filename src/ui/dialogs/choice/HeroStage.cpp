#include "ui/dialogs/choice/HeroStage.h"

#include "data/meta/objects/ObjectTemplates.h"
#include "engine/graphics/Window.h"
#include "engine/model/Animator.h"
#include "engine/model/ModelView.h"
#include "engine/render/Camera.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Theme.h"
#include "ui/framework/widget/Widgets.h"

namespace fg {
namespace {

constexpr IVec2 kPixels{640};
constexpr int kSamples = 4;

}  // namespace

REGISTER_COMPONENT(HeroStage);

void HeroStage::ShowIn(Picture& picture, const std::string& metaID) {
    auto& camera = Widget<Camera>(GetNode(), "Eye/Camera");
    if (!camera.Target()) {
        if (!Window::Get().StartGraphics()) return;
        camera.SetTarget(std::make_shared<RenderTarget>(kPixels, RenderTarget::Settings{.samples = kSamples}));
    }
    auto& hero = Widget<ModelView>(GetNode(), "Hero");
    hero.SetModel(ModelOfMeta(metaID));
    if (const Color* team = Theme::Get().FindColor("team")) hero.SetTeamColor(*team);
    Moves().Play("Idle");
    picture.SetTexture(RenderTarget::PictureOf(camera.Target()));
}

void HeroStage::Strike() {
    Moves().Play("Attack");
}

void HeroStage::OnUpdate() {
    if (Moves().IsFinished()) Moves().Play("Idle");
}

Animator& HeroStage::Moves() const {
    return Widget<Animator>(GetNode(), "Hero");
}

}  // namespace fg
