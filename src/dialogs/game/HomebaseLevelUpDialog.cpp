/*
 * Sets a building beside its next level, with gain, price and build time, and asks to upgrade it
 * alone or with all of its like. What depends on the two levels is filled in once by the
 * constructor. Prices, buttons and the reason for a refusal change with the player's means, so
 * Refresh redoes them at every notice about the store or the economy. As the building can vanish
 * meanwhile, building_ is tested before use.
 */
#include "dialogs/game/HomebaseLevelUpDialog.h"

#include "core/events/FarrowgateFacade.h"
#include "core/events/Notices.h"
#include "core/scene/GameFacade.h"
#include "core/util/FGScreenUtil.h"
#include "data/meta/MetaI18N.h"
#include "data/meta/objects/OSOPropertyReader.h"
#include "data/meta/objects/Properties.h"
#include "data/meta/tables/ActorConfigTable.h"
#include "dialogs/game/LevelGains.h"
#include "engine/render/Camera.h"
#include "engine/ui/Picture.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/text/Texts.h"
#include "input/GameCameraManager.h"
#include "input/PointerRayData.h"
#include "play/construction/OwnBuildings.h"
#include "play/deeds/Deed.h"
#include "play/deeds/NetMsg_ClientRequest_LevelUp_Building.h"
#include "play/economy/ResourceAmountDisplay.h"
#include "ui/widget/FGButton.h"
#include "ui/widget/IconSpriteResolver.h"
#include "world/objects/OSOHost.h"
#include "world/objects/containers/Mono_OSO_Container_Core.h"

namespace fg {
namespace {

/// Not below the sheet, which takes the right third of the picture.
void KeepInSight(const OSOHost& building) {
    // On a picture of 1920 by 1080 this leaves x from about 154 to 1114 and y from 270 to 810.
    constexpr Vec2 kFrom(0.08f, 0.25f), kTo(0.58f, 0.75f);  // of the picture
    constexpr float kSeconds = 0.3f;
    auto& camera = *GameFacade::Find<GameCameraManager>();
    const Vec2 screen(FGScreenUtil::GetScreenSize()), pixel(camera.MainCamera()->ToScreen(building.Root().Position()));
    // Clamping gives the nearest allowed point and returns a pixel inside the zone unchanged, so
    // the exact comparison below is enough to tell that no flight is needed.
    const Vec2 wanted = glm::clamp(pixel, kFrom * screen, kTo * screen);
    if (wanted == pixel) return;
    // Both points are projected to the ground, and the focus moves by the difference. A building
    // at x 1500 that should be at 1114 sends the camera to the right by the ground between the
    // two, which slides the building left in the picture. The zoom is passed on unchanged.
    const Vec3 way = PointerRayData::ScreenToGround(pixel) - PointerRayData::ScreenToGround(wanted);
    camera.FlyTo(camera.FocusPosition() + way, camera.GetOrthographicSize(), kSeconds);
}

/// How long it stands there under construction and is of no use.
std::string TimeFor(const std::string& metaID) {
    // A type without a build time shows 0 seconds.
    const int seconds = GameFacade::Find<OSOPropertyReader>()->TryGet(Properties::kBuildTime, "", metaID).value_or(0);
    return fmt::format("<color=muted><icon=timer></color>{} {}", seconds, Texts::Get().Find("Choice/Seconds"));
}

}  // namespace

void HomebaseLevelUpDialog::Open(OSOHost& building) {
    KeepInSight(building);
    OpenSheet(std::unique_ptr<SideSheet>(new HomebaseLevelUpDialog(building)));
}

HomebaseLevelUpDialog::HomebaseLevelUpDialog(OSOHost& building)
    : SideSheet("play/LevelUp"),
      building_(&building),
      nextMetaID_(NetMsg_ClientRequest_LevelUp_Building::NextLevelOf(building.Container().MetaID())) {
    const std::string& metaID = building.Container().MetaID();
    building.onLost.Add(this, &HomebaseLevelUpDialog::Close);
    OnClick("Core/Panel/BtnGroup/Btn_LevelUp_One", [this] { Ask(false); });
    OnClick("Core/Panel/BtnGroup/Btn_LevelUp_All", [this] { Ask(true); });
    Child<Text>("Core/Panel/Title").SetText(MetaI18N::GetMetaDisplayName(metaID, false));
    ShowLevel("Core/Panel/Items/Item_Now", metaID);
    ShowLevel("Core/Panel/Items/Item_Next", nextMetaID_);
    Child<Text>("Core/Panel/GainTF").SetText(LevelGains::Describe(metaID, nextMetaID_, &building));
    for (const Notice<>* notice : {&Notices::kOwnStoreChanged, &Notices::kEconomyCounted})
        FarrowgateFacade::NOTIFY().AddListener(*notice, this, &HomebaseLevelUpDialog::Refresh);
}

void HomebaseLevelUpDialog::ShowLevel(const std::string& path, const std::string& metaID) {
    const auto* record = ActorConfigTable::Get().TryGet<IBuildLevelMeta>(metaID);
    Child<Picture>(path + "/Icon").SetSprite(IconSpriteResolver::GetSmallIcon(metaID));
    // The level stays blank when the table has no level record for this ID.
    Child<Text>(path + "/LevelTF").SetText(record ? fmt::format("Lv.{}", record->Level()) : "");
}

void HomebaseLevelUpDialog::Refresh() {
    if (!building_) return;
    const Mono_OSO_Container_Core& container = building_->Container();
    const NetMsg_ClientRequest_LevelUp_Building one{.uniqueID = container.UniqueID()};
    const char* refusal = Deeds::Refusal(one);
    // Counted without this building, which is why one is added for the total below. With 3 others
    // and a price of 100, the line for all names 4 buildings and a price of 400.
    const size_t others = OwnBuildings::AllLike(*building_).size();
    // When refused, the buttons stay in view but can't be pressed, and the reason is shown below.
    // Both follow the refusal of the request for the single building.
    ButtonAt(*GoRoot(), "Core/Panel/BtnGroup/Btn_LevelUp_One").SetInteractable(!refusal);
    ButtonAt(*GoRoot(), "Core/Panel/BtnGroup/Btn_LevelUp_All").SetInteractable(!refusal);
    ChildNode("Core/Panel/BtnGroup/Btn_LevelUp_All").SetActive(others > 0);
    // The price is asked for the side that owns the building, named by the container's own ID.
    const ResourceAmounts price = one.Price({.influenceID = container.ShiLi_String()});
    const size_t all = others + 1;
    Child<Text>("Core/Panel/ResGroup/PriceTF")
        .SetText(ResourceAmountDisplay::Price(price) + "  " + TimeFor(nextMetaID_));
    Child<Text>("Core/Panel/ResGroup/AllTF")
        .SetText(Texts::Fill(Texts::Get().Find("LevelUp/PriceOfAll"), "#Num#", std::to_string(all)) + " " +
                 ResourceAmountDisplay::Price(price * static_cast<float>(all)));
    // Without others of its kind, the total would repeat the single price, so it is hidden along
    // with its button.
    ChildNode("Core/Panel/ResGroup/AllTF").SetActive(others > 0);
    ChildNode("Core/Panel/ResGroup/ReasonTF").SetActive(refusal);
    // Translated only when there is a refusal, as the pointer is null otherwise.
    if (refusal) Child<Text>("Core/Panel/ResGroup/ReasonTF").SetText(MetaI18N::Translate(refusal));
}

void HomebaseLevelUpDialog::Ask(bool isLevelUpAll) {
    // If the building is gone nothing is asked, but the sheet closes either way.
    if (building_)
        Deeds::Ask(NetMsg_ClientRequest_LevelUp_Building{.uniqueID = building_->Container().UniqueID(),
                                                         .isLevelUpAll = isLevelUpAll});
    Close();
}

}  // namespace fg
