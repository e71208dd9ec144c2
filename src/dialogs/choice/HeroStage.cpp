/*
 * Lets an animated hero appear in a picture, seen through the stage's own camera. ShowIn must come
 * first, as it gives the stage its model and picture.
 */
#include "dialogs/choice/HeroStage.h"

#include "data/meta/objects/ObjectTemplates.h"
#include "engine/model/Animator.h"
#include "engine/model/ModelView.h"
#include "engine/render/Camera.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Theme.h"
#include "ui/widget/LivePicture.h"
#include "ui/widget/Widgets.h"

namespace fg {
namespace {

constexpr IVec2 kPixels{640};

}  // namespace

REGISTER_COMPONENT(HeroStage);

void HeroStage::ShowIn(Picture& picture, const std::string& metaID) {
    ShowLive(Widget<Camera>(GetNode(), "Eye/Camera"), picture, kPixels);
    auto& hero = Widget<ModelView>(GetNode(), "Hero");
    hero.SetModel(ModelOfMeta(metaID));
    // Without such a colour in the theme the model's colour isn't touched.
    if (const Color* team = Theme::Get().FindColor("team")) hero.SetTeamColor(*team);
    Moves().Play("Idle");
}

void HeroStage::Strike() {
    Moves().Play("Attack");
}

void HeroStage::OnUpdate() {
    // This ends a Strike without a timer, and an Idle that runs out begins again.
    if (Moves().IsFinished()) Moves().Play("Idle");
}

Animator& HeroStage::Moves() const {
    return Widget<Animator>(GetNode(), "Hero");
}

}  // namespace fg
