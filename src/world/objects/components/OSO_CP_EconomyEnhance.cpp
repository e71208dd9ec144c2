#include "world/objects/components/OSO_CP_EconomyEnhance.h"

#include "data/meta/tables/ActorConfigTable.h"
#include "proto_game_core.pb.h"
#include "world/combat/SideLevels.h"
#include "world/objects/OSOHost.h"
#include "world/objects/OSOServices.h"
#include "world/objects/containers/Mono_OSO_Container_Core.h"

namespace fg {

bool OSO_CP_EconomyEnhance::IsNeededBy(const OSOHost& host) {
    const auto* record = ActorConfigTable::Get().TryGet<IHonorPriceMeta>(host.Container().MetaID());
    return record && record->HasHonorIcon();
}

bool OSO_CP_EconomyEnhance::Counts(const OSOHost& host) {
    const auto* own = SideLevels::AreActive() ? host.TryGetComponent<OSO_CP_EconomyEnhance>() : nullptr;
    return own && own->IsEnhanced();
}

void OSO_CP_EconomyEnhance::OnBegin(const OSOInitContext& context) {
    OSO_CP_Sign::OnBegin(context);
    const std::string* data = context.SavedData(SaveKey());
    Proto_OSO_CP_Save_AnA_Economy_Enhance saved;
    if (data && saved.ParseFromString(*data) && saved.isalreadyenhance()) Enhance();
}

std::string OSO_CP_EconomyEnhance::SaveData() const {
    Proto_OSO_CP_Save_AnA_Economy_Enhance saved;
    saved.set_isalreadyenhance(isEnhanced_);
    return saved.SerializeAsString();
}

void OSO_CP_EconomyEnhance::OnEnhanced(bool, bool) {
    Services().onBuildingEffectsChanged(Container().ShiLi_Side());
}

std::string OSO_CP_EconomyEnhance::Text() const {
    return isEnhanced_ ? "<color=good><icon=plus-circle></color>" : "";
}

}  // namespace fg
