/*
 * Sends a few shots from above the caster to free tiles around him, each with the order to let a
 * unit be born where it lands. Start collects the tiles, OnSkillTrigger draws from them. His call
 * hangs on the animation instead and is heard as soon as the skill clip is played, before any fire
 * falls.
 */
#include "core/FGToolUtil.h"
#include "core/scene/GameFacade.h"
#include "data/meta/FGCommonUtil.h"
#include "engine/objects/Node.h"
#include "render/FxSpawner.h"
#include "world/combat/OSO_CP_AnAInfo.h"
#include "world/objects/OSOServices.h"
#include "world/objects/containers/Mono_OSO_Container_Core.h"
#include "world/projectiles/BulletSpawnNetSync.h"
#include "world/terrain/TerrainService.h"
#include "world/units/ActorAnimation.h"
#include "world/units/skills/FreeCells.h"
#include "world/units/skills/Mono_Unit_SkillAgent_Core.h"

namespace fg {

/// Fire falls from the sky around him, and from each fire somebody rises.
class Mono_Unit_SkillAgent_Boss_FireMaster final : public Mono_Unit_SkillAgent_InstanceAttack {
  public:
    struct Settings : Mono_Unit_SkillAgent_Core::Settings {
        std::string shot;
        std::string startSound;  ///< his call, before the fire falls
    };
    static void DescribeFields(SettingsOf<Mono_Unit_SkillAgent_Boss_FireMaster>& fields) {
        // The common fields must be described too, or the settings all skills share would not be
        // read.
        Mono_Unit_SkillAgent_Core::DescribeFields(fields);
        fields.Add("shot", &Settings::shot);
        fields.Add("startSound", &Settings::startSound);
    }
    explicit Mono_Unit_SkillAgent_Boss_FireMaster(const Settings& settings)
        : Mono_Unit_SkillAgent_InstanceAttack(settings), shot_(settings.shot), startSound_(settings.startSound) {}

    void OnBegin(const OSOInitContext& context) override {
        // First the base, which fetches the animation that the next line listens to.
        Mono_Unit_SkillAgent_InstanceAttack::OnBegin(context);
        Animation().played.Add(this, &Mono_Unit_SkillAgent_Boss_FireMaster::OnPlayed);
    }
    void Start() override {
        Mono_Unit_SkillAgent_InstanceAttack::Start();
        // Looked up once for each cast and replaced at the next. The fires thus fall round the
        // place where the cast began, though they start above where he stands at the trigger.
        cells_ = FreeCellsAround(Root().Position(), kReach);
    }

  protected:
    void OnSkillTrigger() override {
        // When nothing around him is free no fire falls, and the clip simply runs out.
        if (cells_.empty()) return;
        const Vec3 above = Root().Position() + Vec3(0, kHeight, 0);
        // One hit serves all the shots. Besides the damage it tells whom to let rise, with which
        // buff, and passes on his own attack level.
        const HitInfo hit{.damage = static_cast<int>(std::ceil(ActionValue())),
                          .attackerUniqueID = Container().UniqueID(),
                          .attackerInfluenceID = Container().ShiLi_String(),
                          .attackLevel = OSO_CP_AnAInfo::Of(Host()).attackLevel,
                          .bornTargetMetaID = ActionMetaID(),
                          .bornTargetCarryBuffMetaID = "Buff_Countdown_Tiny_FireMaster"};
        for (int i = 0; i < kFires; ++i) {
            // Each fire draws for itself, so two may fall on the same tile.
            const Vec3 goal = FGCommonUtil::CellCentre(FGToolUtil::RandomItem(cells_));
            GameFacade::Find<BulletSpawnNetSync>()->SendBulletInfo(
                {.resName = shot_, .start = above, .end = goal, .hit = hit});
        }
    }

  private:
    /// On every peer.
    void OnPlayed(ActorTrigger trigger) {
        // The other clips of the animation come through here as well.
        if (IsSkill(trigger)) FxSpawner::PlaySoundAt(startSound_, Root().Position());
    }

    static constexpr float kReach = 10, kHeight = 6.6f;
    static constexpr int kFires = 3;

    const std::string shot_, startSound_;
    std::vector<IVec2> cells_;
};
REGISTER_ABILITY(Mono_Unit_SkillAgent_Boss_FireMaster);

}  // namespace fg
