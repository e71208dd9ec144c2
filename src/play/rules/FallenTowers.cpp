#include "core/FGCommonUtil.h"
#include "core/events/FarrowgateFacade.h"
#include "core/events/Notices.h"
#include "core/scene/GameSystem.h"
#include "data/meta/tables/ActorConfigTable.h"
#include "proto_main_game_gameplay.pb.h"
#include "services/maps/saves/SaveCoordinator.h"
#include "world/combat/OSO_CP_AnAInfo.h"
#include "world/objects/DeadReason.h"
#include "world/objects/OSOHost.h"
#include "world/objects/OSOServices.h"
#include "world/objects/containers/Mono_OSO_Container_Core.h"

namespace fg {

/// Whoever builds a tower again where it has fallen gets it back with the levels of attack that were bought for it.
class FallenTowers final : public GameSystem {
  public:
    static constexpr Runs kRuns{.where = On::Host};

    FallenTowers() {
        SaveCoordinator::Get().ReadState(kFallenFile, fallen_);
        SaveCoordinator::Get().Keep(kFallenFile, this, &FallenTowers::ToMessage);
        FarrowgateFacade::NOTIFY().AddListener(Notices::kDied, this, &FallenTowers::OnDied);
        FarrowgateFacade::NOTIFY().AddListener(Notices::kBuilt, this, &FallenTowers::OnBuilt);
    }

  private:
    static constexpr const char* kFallenFile = "FallenTowers.init";

    Proto_GamePlay_Rebuild_SaveRoot ToMessage() const { return fallen_; }

    void OnDied(const Struct_DeadNotifyInfo& dead) {
        const OSOHost* tower =
            IsKill(dead.deadReason) ? GameFacade::Find<OSOServices>()->hosts.GetHost(dead.uniqueID) : nullptr;
        const bool isBuilding = dead.type.category == Struct_OSO_Type::Category::Build;
        const float level = tower && isBuilding ? OSO_CP_AnAInfo::RawOf(*tower).attackLevel : 0;
        if (level <= 0) return;
        Proto_GamePlay_Rebuild_SaveInfo record = Describe(*tower);
        record.set_attacklevel(level);
        *fallen_.add_list() = record;
    }

    void OnBuilt(OSOHost* tower) {
        const Proto_GamePlay_Rebuild_SaveInfo wanted = Describe(*tower);
        for (int i = fallen_.list_size() - 1; i >= 0; --i) {
            const Proto_GamePlay_Rebuild_SaveInfo& old = fallen_.list(i);
            if (old.anchortilex() != wanted.anchortilex() || old.anchortiley() != wanted.anchortiley()) continue;
            auto* levels = tower->TryGetComponent<OSO_CP_AnAInfo>();
            if (levels && old.metaid() == wanted.metaid() && old.shili_hash() == wanted.shili_hash()) {
                Struct_AnA_Info own = levels->RawAnAInfo();
                own.attackLevel = std::max(own.attackLevel, old.attacklevel());
                levels->SetRawAnAInfo(own);
            }
            fallen_.mutable_list()->DeleteSubrange(i, 1);  // whatever stands there now
        }
    }

    /// All levels of a building are of one kind.
    static Proto_GamePlay_Rebuild_SaveInfo Describe(const OSOHost& tower) {
        const Mono_OSO_Container_Core& container = tower.Container();
        const IVec2 tile = FGCommonUtil::CellKey(container.GetNode().Position());
        const std::string* kind = ActorConfigTable::Get().BuildTagOf(container.MetaID());
        Proto_GamePlay_Rebuild_SaveInfo record;
        record.set_shili_hash(container.ShiLi_Int());
        record.set_anchortilex(tile.x);
        record.set_anchortiley(tile.y);
        record.set_metaid(kind ? *kind : container.MetaID());
        return record;
    }

    Proto_GamePlay_Rebuild_SaveRoot fallen_;
};
REGISTER_SYSTEM(FallenTowers);

}  // namespace fg
