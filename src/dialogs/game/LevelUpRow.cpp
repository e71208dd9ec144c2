#include "dialogs/game/LevelUpRow.h"

#include "core/GameSoundManager.h"
#include "core/scene/GameFacade.h"
#include "data/meta/MetaI18N.h"
#include "data/meta/objects/Properties.h"
#include "data/meta/tables/ActorConfigTable.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Theme.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/text/Texts.h"
#include "input/GameCameraManager.h"
#include "play/deeds/Deed.h"
#include "play/economy/AnALevelDisplay.h"
#include "play/heroes/HeroNetControl.h"
#include "render/Mono_SUI_Icon_TF.h"
#include "ui/widget/FGButton.h"
#include "ui/widget/IconSpriteResolver.h"
#include "ui/widget/Widgets.h"
#include "world/influence/GamePlayers.h"
#include "world/objects/OSOHost.h"
#include "world/objects/containers/Mono_OSO_Container_Core.h"

namespace fg {

LevelUpRow::LevelUpRow(OSOHost* building)
    : ListCell("play/AnALevelUpRow"),
      building_(building),
      what_(building ? LevelUp::At(*building) : LevelUp{.type = LevelUp::kHero}) {
    const auto* record = ActorConfigTable::Get().TryGet<ISortOrderMeta>(MetaID());
    const int level = what_.Level(GamePlayers::Self());
    const bool isFirst = what_.type == LevelUp::kHomebase;
    order_ = isFirst ? std::numeric_limits<int>::min() : 2000 * level - (record ? record->SortOrder() : 0);
    Widget<Picture>(root_, "Btn_Show/Icon").SetSprite(IconSpriteResolver::GetSmallIcon(MetaID()));
    Widget<Text>(root_, "NameTF").SetText(Name());
    ButtonAt(root_, "Btn_Show").AddListener(this, &LevelUpRow::ShowPlace);
    ButtonAt(root_, "Btn_LevelUp").AddListener(this, &LevelUpRow::Buy);
    GameFacade::Find<Deeds>()->onRefused.Add(this, [this](const std::string&) { wishedLevel_ = 0; });
    if (what_.type == LevelUp::kHost)
        Watch(building->OwnProperties().GetOrCreate(Properties::kRawAnAInfo).onChanged);
    else if (what_.type == LevelUp::kHero && HeroNetControl::Current())
        Watch(HeroNetControl::Current()->heroes.onChanged);
}

void LevelUpRow::Watch(Event<>& level) {
    level.Add(this, [this] { onLevelChanged(); });
}

std::string LevelUpRow::MetaID() const {
    if (what_.type != LevelUp::kHero) return building_->Container().MetaID();
    const HeroVo* hero = HeroNetControl::SelfHeroVo();
    return hero ? hero->heroMetaID : "";
}

std::string LevelUpRow::Name() const {
    if (what_.type == LevelUp::kHomebase) return Texts::Get().Find("AnA/AllBuildings");
    return MetaI18N::GetMetaDisplayName(MetaID(), what_.type == LevelUp::kHost);
}

OSOHost* LevelUpRow::Object() const {
    if (what_.type == LevelUp::kHero) return HeroNetControl::SelfHero();
    return building_ && !building_->IsDead() ? building_.Get() : nullptr;
}

void LevelUpRow::Refresh() {
    const bool isThere = Object();
    ButtonAt(root_, "Btn_Show").SetInteractable(isThere);
    const bool canBuy = !Deeds::Refusal(what_);
    ButtonAt(root_, "Btn_LevelUp").SetInteractable(canBuy);
    Widget<Text>(root_, "Btn_LevelUp/Label").SetColor(*Theme::Get().FindColor(canBuy ? "dark" : "text"));
    if (!isThere && what_.type != LevelUp::kHero) return;
    Widget<Text>(root_, "StepTF").SetText(AnALevelDisplay::Symbol(what_.type) + AnALevelDisplay::Step(what_));
    Widget<Text>(root_, "Num/TF").SetText(AnALevelDisplay::Price(what_));
}

void LevelUpRow::ShowPlace() {
    const OSOHost* object = Object();
    if (!object) return;
    const Vec3 place = object->Root().Position();
    GameFacade::Find<GameCameraManager>()->SetFocusPosition(place);
    Mono_SUI_Icon_TF::FlyUp(place, "<color=accent><icon=arrow-down-bold></color>", "", 0);
}

/// Each tap is for one more level, also while the host's answer to the one before is on its way.
void LevelUpRow::Buy() {
    if (Deeds::Refusal(what_)) return;
    LevelUp wish = what_;
    wish.seenLevel = std::max(what_.Level(GamePlayers::Self()), wishedLevel_);
    wishedLevel_ = wish.seenLevel + 1;
    Deeds::Ask(wish);
    GameSoundManager::Get().PlaySound("Audio_Hero_LevelUp");
    if (const OSOHost* object = Object())
        Mono_SUI_Icon_TF::FlyUp(object->Root().Position(), AnALevelDisplay::Symbol(what_.type), "+1", 0);
    onBought();
}

}  // namespace fg
