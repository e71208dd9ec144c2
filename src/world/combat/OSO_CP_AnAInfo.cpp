#include "world/combat/OSO_CP_AnAInfo.h"

#include "core/FGLog.h"
#include "core/events/FarrowgateFacade.h"
#include "core/events/Notices.h"
#include "data/meta/objects/Properties.h"
#include "engine/net/NetSession.h"
#include "world/combat/OSO_CP_Blood.h"
#include "world/combat/SideLevels.h"
#include "world/objects/OSOHost.h"
#include "world/objects/OSOServices.h"
#include "world/objects/containers/Mono_OSO_Container_Core.h"

namespace fg {

Struct_AnA_Info OSO_CP_AnAInfo::Of(const OSOHost& host) {
    const auto* levels = SideLevels::AreActive() ? host.TryGetComponent<OSO_CP_AnAInfo>() : nullptr;
    return levels ? levels->EffectiveAnAInfo() : Struct_AnA_Info();
}

Struct_AnA_Info OSO_CP_AnAInfo::RawOf(const OSOHost& host) {
    const auto* levels = host.TryGetComponent<OSO_CP_AnAInfo>();
    return levels ? levels->RawAnAInfo() : Struct_AnA_Info();
}

void OSO_CP_AnAInfo::OnBegin(const OSOInitContext& context) {
    FarrowgateFacade::NOTIFY().AddListener(Notices::kAnAChanged, this, &OSO_CP_AnAInfo::Recompute);
    if (context.isMasterClient && !context.saveData && context.dto.rawAnAInfo.HasAnyValue())
        SetRawAnAInfo(context.dto.rawAnAInfo);
    Recompute();
}

Struct_AnA_Info OSO_CP_AnAInfo::RawAnAInfo() const {
    return Host().Property(Properties::kRawAnAInfo).value_or(Struct_AnA_Info());
}

void OSO_CP_AnAInfo::SetRawAnAInfo(const Struct_AnA_Info& info) {
    if (!Services().net.IsServer()) return FGLog::LogError(Container().MetaID() + ": only the host gives levels");
    Host().OwnProperties().GetOrCreate(Properties::kRawAnAInfo).SetValue(info);
    Recompute();
}

void OSO_CP_AnAInfo::Recompute() {
    if (!SideLevels::AreActive()) return;
    if (!raw_) {
        raw_ = &Host().OwnProperties().GetOrCreate(Properties::kRawAnAInfo);
        raw_->onChanged.Add(this, &OSO_CP_AnAInfo::Recompute);
    }
    const AnAInfo faction = SideLevels::Current()->Of(Container().ShiLi_Int());
    const Struct_OSO_Type& type = Container().Quick_OSO_Type();
    const int lifeBefore = effective_.extraBlood;
    effective_ = raw_->Value() + faction.GetLevelEntry(AnAInfo::kAll) +
                 faction.GetLevelEntry(static_cast<int>(type.attackType)) +
                 faction.GetLevelEntry(static_cast<int>(type.defenceType));
    if (auto* blood = Host().TryGetComponent<OSO_CP_Blood>()) blood->AddMost(effective_.extraBlood - lifeBefore);
}

}  // namespace fg
