#pragma once
#include <array>

#include "data/blackboard/PropertyKey.h"
#include "data/blackboard/ShareBB_Value.h"

namespace fg {

/// The properties that things have (see OSOPropertyReader), with the kinds of their values. A new one is one line here:
///
///     std::optional<int> seconds = Host().Property(Properties::kBuildTime);
///
/// Ranges are in tiles, times in seconds. Maps, saves and scripts know the properties by their names.
namespace Properties {
// Not aligned, so that a new line leaves its neighbours as they are
// clang-format off

// Life
inline const PropertyKey<ShareBB_Int> kMaxBlood{"Property_MaxBlood"};
inline const PropertyKey<ShareBB_Int> kMaxBloodAnA{"Property_MaxBlood_AnA"};  ///< in the endless game
inline const PropertyKey<ShareBB_Int> kNowBlood{"Property_NowBlood"};
inline const PropertyKey<ShareBB_Bool> kIsInvincible{"Property_IsInvincible"};
inline const PropertyKey<BBValue_Struct> kRawAnAInfo{"Property_OSO_Raw_AnA_Info"};  ///< its own levels

// Attacks
inline const PropertyKey<ShareBB_Vector2> kAttackRange{"Property_AttackRange"};  ///< the nearest and the farthest
inline const PropertyKey<ShareBB_Float> kViewRange{"Property_ViewRange"};  ///< how far it looks for targets
inline const PropertyKey<ShareBB_Float> kCooldown{"Property_Cooldown"};
inline const PropertyKey<ShareBB_Float> kAttackDuration{"Property_AttackDuration"};
inline const PropertyKey<ShareBB_Int> kDamage{"Property_Damage"};
inline const PropertyKey<ShareBB_Int> kDamageAnA{"Property_Damage_AnA"};  ///< in the endless game
inline const PropertyKey<ShareBB_String> kCarryBuff{"Property_CarryBuff"};
inline const PropertyKey<ShareBB_Float> kFireTowerDuration{"Property_FireTower_Duration"};
inline const PropertyKey<ShareBB_Float> kFireTowerBurnGap{"Property_FireTower_BurnGap"};

// Units
inline const PropertyKey<ShareBB_Float> kMoveSpeed{"Property_MoveSpeed"};  ///< tiles a second
inline const PropertyKey<ShareBB_Float> kPhysicWeight{"Property_PhysicWeight"};
inline const PropertyKey<ShareBB_Int> kPhysicType{"Property_PhysicType"};  ///< UnitMeta::PhysicType
inline const PropertyKey<ShareBB_Float> kPhysicForcePower{"Property_PhysicForcePower"};  ///< of what pushes others
inline const PropertyKey<ShareBB_Float> kLoseLifeTD{"Property_TD_LoseLife"};  ///< what it costs when it gets home
inline const PropertyKey<ShareBB_Resource> kDeadReward{"Property_Economy_UnitDeadReward"};
inline const PropertyKey<ShareBB_Int> kDeadRewardExp{"Property_Exp_UnitDeadReward"};
inline const PropertyKey<ShareBB_Int> kDeadDropUnitNum{"Property_DeadDropUnitNum"};
inline const PropertyKey<ShareBB_String> kDeadDropUnitMetaID{"Property_DeadDropUnitMetaID"};  ///< with commas between
inline const PropertyKey<ShareBB_Int> kLuaGenUnitType{"Property_LuaGenUnitType"};
inline const PropertyKey<ShareBB_Int> kLuaGenUnityValue{"Property_LuaGenUnityValue"};
/// Of a train: it stops at stations. Of a station, where scripts have set it: trains stop there.
inline const PropertyKey<ShareBB_Bool> kTrainEntersStation{"Property_Train_IsEnterStation"};

// Buildings
inline const PropertyKey<ShareBB_Int> kBuildTime{"Property_BuildTime"};
inline const PropertyKey<ShareBB_Float> kFowRange{"Property_FOW_Range"};  ///< how far the fog lifts; units too
inline const PropertyKey<ShareBB_Bool> kNeedsEnergy{"Property_IsNeed_InsideEnergyRange"};
inline const PropertyKey<ShareBB_Int> kNeedHomebaseLevel{"Property_NeedHomebaseLevel"};
inline const PropertyKey<ShareBB_Bool> kIsCanDelete{"IsCanDelete"};
inline const PropertyKey<ShareBB_Int> kIsCanRotate{"IsCanRotate_Int_v2"};
inline const PropertyKey<ShareBB_Int> kSetFlagRange{"Property_SetFlagRange"};  ///< how far soldiers can be sent
inline const PropertyKey<ShareBB_Vector3Int> kSetFlagIndex{"Property_SetFlagIndex"};  ///< tile x, y; 1 when it is set
inline const PropertyKey<ShareBB_Int> kSummonUnitNum{"Property_SummonUnitNum"};
inline const PropertyKey<ShareBB_Float> kSummonUnitGap{"Property_SummonUnitGap"};
inline const PropertyKey<ShareBB_String> kSummonUnitMetaID{"Property_SummonUnitMetaID"};
inline const PropertyKey<ShareBB_Int> kRepairState{"Internal_IsDuringRepair"};  ///< see OSO_CP_RepairState
inline const PropertyKey<BBValue_StringList> kCustomTags{"CustomTagList"};
inline const PropertyKey<BBValue_Bytes> kEmbeddedScripts{"Key_TargetEmbedScript_V1"};  ///< see EmbedScriptSettings
inline const PropertyKey<ShareBB_CustomBtnList> kCustomButtons{"Property_CustomBtn"};

// Economy
inline const PropertyKey<ShareBB_Resource> kCost{"Property_Economy_Cost"};
inline const PropertyKey<ShareBB_Resource> kMaintain{"Property_Economy_Maintain"};  ///< each day; below 0 it costs
inline const PropertyKey<ShareBB_Resource> kExtra{"Property_Economy_Extra"};
inline const PropertyKey<ShareBB_Resource> kMaxStored{"Property_Economy_Max"};  ///< room for so much
inline const PropertyKey<ShareBB_Resource> kMaintainEnhance{"Property_Economy_Maintain_AnA_Enhance"};
inline const PropertyKey<ShareBB_Resource> kMaxStoredEnhance{"Property_Economy_Max_Ana_Enhance"};
inline const PropertyKey<ShareBB_Int> kEnergyRange{"Property_EnergyRange"};
inline const PropertyKey<ShareBB_Int> kWoodCollectRange{"Property_WoodCollectRange"};
inline const PropertyKey<ShareBB_Float> kWoodNumEachTree{"Property_WoodNumEachTree"};
inline const PropertyKey<ShareBB_Int> kStoneCollectRange{"Property_StoneCollectRange"};
inline const PropertyKey<ShareBB_Float> kStoneNumEachRock{"Property_StoneNumEachRock"};
inline const PropertyKey<ShareBB_Int> kStorageBuffRange{"Property_StorageBuffRange"};
inline const PropertyKey<ShareBB_Float> kStorageBuffRate{"Property_StorageBuffRate"};
inline const PropertyKey<ShareBB_Float> kStorageBuffRateEnhance{"Property_StorageBuffRate_Enhance"};
inline const PropertyKey<ShareBB_Int> kBankBuffRange{"Proerty_BankBuffRange"};  ///< spelt so in maps and scripts
inline const PropertyKey<ShareBB_Float> kBankBuffRate{"Property_BankBuffRate"};
inline const PropertyKey<ShareBB_Float> kBankBuffRateEnhance{"Property_BankBuffRate_Enhance"};

// Buffs
inline const PropertyKey<ShareBB_String> kBuffType{"Buff_Type"};
inline const PropertyKey<ShareBB_Int> kBuffPRI{"Buff_PRI"};
inline const PropertyKey<ShareBB_Float> kBuffDuration{"Buff_Duration"};
inline const PropertyKey<ShareBB_Float> kBuffActionGap{"Buff_ActionGap"};
inline const PropertyKey<ShareBB_Float> kBuffActionValue{"Buff_ActionValue"};
inline const PropertyKey<ShareBB_String> kBuffActionMetaID{"Buff_ActionMetaID"};

// Skills of units
inline const PropertyKey<ShareBB_Vector2> kSkillCooldown{"Skill_CD_v1"};  ///< the shortest and the longest
inline const PropertyKey<ShareBB_Vector2> kSkillRange{"Skill_Range"};
inline const PropertyKey<ShareBB_Float> kSkillDuration{"Skill_Duration"};
inline const PropertyKey<ShareBB_Float> kSkillActionGap{"Skill_ActionGap"};
inline const PropertyKey<ShareBB_Float> kSkillActionValue{"Skill_ActionValue"};
inline const PropertyKey<ShareBB_String> kSkillActionMetaID{"Skill_ActionMetaID"};

// Skills of heroes: of the skill's name, or of its name with "_Lv2"
inline const PropertyKey<BBValue_StringList> kCarrySkillList{"HeroSkill_CarrySkillList"};  ///< of the hero
inline const PropertyKey<ShareBB_Int> kHeroSkillMaxLevel{"Property_HeroSkill_MaxLevel"};
inline const PropertyKey<ShareBB_Int> kHeroSkillMinHeroLevel{"Property_HeroSkill_MinHeroLevel"};
inline const PropertyKey<ShareBB_Int> kHeroSkillAnimationID{"Property_HeroSkill_AnimationID"};
inline const PropertyKey<ShareBB_Float> kHeroSkillCooldown{"Property_HeroSkill_CD"};
inline const PropertyKey<ShareBB_Float> kHeroSkillRange{"Property_HeroSkill_Range"};
inline const PropertyKey<ShareBB_Float> kHeroSkillDuration{"Property_HeroSkill_Duration"};
/// What else the skill needs, see the comments of its table; `number` begins with 1.
inline PropertyKey<ShareBB_Float> HeroSkillExtFloat(size_t number) {
    return PropertyKey<ShareBB_Float>("Property_HeroSkill_Ext_Float_" + std::to_string(number));
}
inline PropertyKey<ShareBB_String> HeroSkillExtString(size_t number) {
    return PropertyKey<ShareBB_String>("Property_HeroSkill_Ext_String_" + std::to_string(number));
}

// The whole game
/// What a faction has in its store.
inline PropertyKey<ShareBB_Resource> StoreOf(const std::string& factionID) {
    return PropertyKey<ShareBB_Resource>("Economy_Dynamic_" + factionID);
}
inline const PropertyKey<ShareBB_Float> kExpRate{"Property_Exp_Rate"};
inline const PropertyKey<ShareBB_Bool> kGivesDeadReward{"Property_Economy_IsGainReward_WhenUnitDead"};
inline const PropertyKey<ShareBB_Float> kDayLength{"Key_GameDay_Per_GameTime"};
inline const PropertyKey<ShareBB_Bool> kHasNoEndlessGame{"Internal_HasNoEndlessGame"};  ///< a victory ends it
inline const PropertyKey<ShareBB_Int> kWinLoseBossKillNum{"Key_WinLose_BossKill_Num"};
inline const PropertyKey<ShareBB_Int> kWinLoseBossHitHomebaseNum{"Key_WinLose_BossHitHomebase_Num"};
// clang-format on

// What scripts may say of a single thing; of a building, it also holds for its next levels
inline const std::array kOwnSwitches{kIsInvincible, kNeedsEnergy, kIsCanDelete, kTrainEntersStation};
inline const std::array kOwnAmounts{kMaintain,        kMaxStored,       kCost, kExtra, kDeadReward,
                                    kMaintainEnhance, kMaxStoredEnhance};

}  // namespace Properties
}  // namespace fg
