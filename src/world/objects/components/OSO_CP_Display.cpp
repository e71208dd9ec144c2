#include "world/objects/components/OSO_CP_Display.h"

#include "core/FGLog.h"
#include "core/events/FarrowgateFacade.h"
#include "core/events/Notices.h"
#include "core/scene/GameFacade.h"
#include "engine/model/ModelView.h"
#include "engine/objects/Node.h"
#include "world/influence/InfluenceManager.h"
#include "world/objects/Mono_OSO_Container_Core.h"
#include "world/objects/OSOHost.h"

namespace fg {
namespace {
constexpr Color kNobodys{0.6f, 0.6f, 0.6f, 1}, kAsItIs{0, 0, 0, 0}, kBuildingSite{0.72f, 0.8f, 0.88f, 0.6f};
}

void OSO_CP_Display::OnBegin(const OSOInitContext&) {
    Root().Collect(models_);
    if (models_.empty()) FGLog::LogError("当前Host " + Container().MetaID() + " 下面没有 Model节点");
    FarrowgateFacade::NOTIFY().AddListener(Notices::kFactionColorChanged, this, &OSO_CP_Display::OnColorChanged);
    SetTint(kAsItIs);
    OnInfluenceChanged();
}

void OSO_CP_Display::OnSceneStarted() {
    const auto* building = Host().TryGetComponent<OSO_CP_BuildState>();
    SetTint(building && building->IsUnderConstruction() ? kBuildingSite : kAsItIs);
}

void OSO_CP_Display::OnBuildStateChanged(int state) {
    SetTint(state == OSO_CP_BuildState::kBuilt ? kAsItIs : kBuildingSite);
}

void OSO_CP_Display::SetTint(const Color& tint) {
    for (ModelView* model : models_) model->SetTint(tint);
}

void OSO_CP_Display::OnInfluenceChanged() {
    const auto* influences = GameFacade::Find<InfluenceManager>();
    const InfluenceData* owner = influences ? influences->Find(Container().ShiLi_String()) : nullptr;
    for (ModelView* model : models_) model->SetTeamColor(owner ? owner->color : kNobodys);
}

void OSO_CP_Display::OnColorChanged(const std::string& influenceID) {
    if (influenceID == Container().ShiLi_String()) OnInfluenceChanged();
}

void OSO_CP_Display::ShowModel(const std::string& model, float yaw) {
    if (models_.empty()) return;
    models_[0]->SetModel(model);
    models_[0]->GetNode().SetYaw(yaw);
}

}  // namespace fg
