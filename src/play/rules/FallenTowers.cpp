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

/// The levels of attack that were bought for a tower outlast its fall, also when its player has pulled it down: the
/// next one of its kind has them, wherever its side builds it.
class FallenTowers final : public GameSystem {
  public:
    static constexpr Runs kRuns{.where = On::Host};

    FallenTowers() {
        SaveCoordinator::Get().ReadState(kFallenFile, fallen_);
        SaveCoordinator::Get().Keep(kFallenFile, this, &FallenTowers::ToMessage);
        FarrowgateFacade::NOTIFY().AddListener(Notices::kDied, this, &FallenTowers::OnDied);
        FarrowgateFacade::NOTIFY().AddListener(Notices::kPlaced, this, &FallenTowers::OnPlaced);
    }

  private:
    static constexpr const char* kFallenFile = "FallenTowers.init";

    Proto_GamePlay_Rebuild_SaveRoot ToMessage() const { return fallen_; }

    void OnDied(const Struct_DeadNotifyInfo& dead) {
        const bool isOver = IsKill(dead.deadReason) || dead.deadReason == DeadReason::Demolished;
        const OSOHost* tower = isOver ? GameFacade::Find<OSOServices>()->hosts.GetHost(dead.uniqueID) : nullptr;
        const BuildType type = dead.type.Quick_BuildType();
        const bool isBought = dead.type.category == Struct_OSO_Type::Category::Build && type != BuildType::Summon;
        const float level = tower && isBought ? OSO_CP_AnAInfo::RawOf(*tower).attackLevel : 0;
        if (level <= 0) return;
        auto& record = *fallen_.add_list();
        record.set_shili_hash(tower->Container().ShiLi_Int());
        record.set_metaid(KindOf(*tower));
        record.set_attacklevel(level);
    }

    /// The best levels first. It has them while it is built, so that nobody buys the same again.
    void OnPlaced(OSOHost* tower) {
        auto* levels = fallen_.list().empty() ? nullptr : tower->TryGetComponent<OSO_CP_AnAInfo>();
        if (!levels) return;
        const std::string& kind = KindOf(*tower);
        int best = -1;
        for (int i = 0; i < fallen_.list_size(); ++i) {
            const auto& old = fallen_.list(i);
            if (old.metaid() != kind || old.shili_hash() != tower->Container().ShiLi_Int()) continue;
            if (best < 0 || old.attacklevel() > fallen_.list(best).attacklevel()) best = i;
        }
        if (best < 0) return;
        Struct_AnA_Info own = levels->RawAnAInfo();
        own.attackLevel = fallen_.list(best).attacklevel();
        levels->SetRawAnAInfo(own);
        fallen_.mutable_list()->DeleteSubrange(best, 1);
    }

    /// The same for all levels of a building.
    static const std::string& KindOf(const OSOHost& tower) {
        const std::string& metaID = tower.Container().MetaID();
        const std::string& kind = ActorConfigTable::Get().BuildTagOf(metaID);
        return kind.empty() ? metaID : kind;
    }

    Proto_GamePlay_Rebuild_SaveRoot fallen_;
};
REGISTER_SYSTEM(FallenTowers);

}  // namespace fg
