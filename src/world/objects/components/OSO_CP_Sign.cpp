#include "world/objects/components/OSO_CP_Sign.h"

#include "core/events/FarrowgateFacade.h"
#include "core/events/Notices.h"
#include "core/pool/FGObjectPool.h"
#include "core/scene/GameFacade.h"
#include "engine/ui/text/Text.h"
#include "input/GameCameraManager.h"
#include "world/combat/SideLevels.h"
#include "world/influence/InfluenceManager.h"
#include "world/objects/containers/Mono_OSO_Container_Core.h"

namespace fg {

void OSO_CP_Sign::OnBegin(const OSOInitContext&) {
    FarrowgateFacade::NOTIFY().AddListener(Notices::kEndlessGameBegins, this, [this] { Wake(); });
}

float OSO_CP_Sign::TickInterval() const {
    constexpr float kLook = 0.7f;
    return SideLevels::AreActive() ? kLook : kNever;
}

void OSO_CP_Sign::OnTick() {
    constexpr float kViewSize = 2;
    const InfluenceData* own = GameFacade::Find<InfluenceManager>()->GetSelfPlayerInfluence();
    const bool isOwn = own && own->id == Container().ShiLi_String();
    const std::string text = isOwn ? Text() : "";
    const Vec3 place = Place();
    if (text.empty() || !GameFacade::Find<GameCameraManager>()->IsCubeInView(place, kViewSize)) return Hide();
    if (!sign_) sign_ = FGObjectPool::Request("play/LevelSign", {.parent = &Root(), .position = place});
    if (sign_) sign_->Get<engine::Text>()->SetText(text);
}

Vec3 OSO_CP_Sign::Place() const {
    constexpr float kAbove = 1.3f;  // leaves room for a warning, see StatusFx_Cp
    const Node* top = Root().Find("TopPH");
    return (top ? *top : Root()).Position() + Vec3(0, kAbove, 0);
}

void OSO_CP_Sign::Hide() {
    if (sign_) FGObjectPool::Recycle(sign_.Get());
    sign_ = nullptr;
}

}  // namespace fg
