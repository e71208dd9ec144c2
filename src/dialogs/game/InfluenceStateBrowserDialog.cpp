#include "dialogs/game/InfluenceStateBrowserDialog.h"

#include "core/events/FarrowgateFacade.h"
#include "core/events/Notices.h"
#include "core/scene/GameFacade.h"
#include "data/meta/MetaI18N.h"
#include "engine/ui/Picture.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/text/Texts.h"
#include "play/economy/AnALevelDisplay.h"
#include "ui/widget/FGButton.h"
#include "ui/widget/FGScrollList.h"
#include "ui/widget/IconSpriteResolver.h"
#include "world/combat/OSO_CP_AnAInfo.h"
#include "world/combat/OSO_CP_SceneIcon.h"
#include "world/combat/SideLevels.h"
#include "world/influence/InfluenceManager.h"
#include "world/objects/OSOHost.h"
#include "world/objects/OSOServices.h"
#include "world/objects/containers/Mono_OSO_Container_Core.h"

namespace fg {
namespace {

/// A group of a side's people or buildings, or a single portal.
class SideLevelsRow final : public ListCell {
  public:
    SideLevelsRow(std::string name, const SpritePtr& icon, const Struct_AnA_Info& levels)
        : ListCell("play/SideLevelsRow"), name_(std::move(name)), levels_(levels) {
        Widget<Picture>(root_, "Icon").SetSprite(icon);
    }

    void Refresh() override {
        Widget<Text>(root_, "NameTF").SetText(name_);
        Show("Group/Attack", OSO_CP_SceneIcon::kAttack, levels_.attackLevel);
        Show("Group/Defence", OSO_CP_SceneIcon::kArmour, levels_.defenceLevel);
        Show("Group/Blood", "<color=good><icon=heart></color>", static_cast<float>(levels_.extraBlood));
        if (!levels_.HasAnyValue()) NodeAt(root_, "Group/Defence").SetActive(true);
    }

  private:
    void Show(const std::string& path, const std::string& symbol, float value) {
        NodeAt(root_, path).SetActive(value != 0);
        Widget<Text>(root_, path + "/NumTF").SetText(symbol + " " + AnALevelDisplay::Plus(value));
    }

    const std::string name_;
    const Struct_AnA_Info levels_;
};

}  // namespace

InfluenceStateBrowserDialog::InfluenceStateBrowserDialog() : SideSheet("play/SideLevels") {
    const std::vector<InfluenceData>& all = GameFacade::Find<InfluenceManager>()->All();
    const auto goblins = std::ranges::find(all, InfluenceData::kBadGuy, &InfluenceData::id);
    if (goblins != all.end()) selected_ = static_cast<size_t>(goblins - all.begin());
    OnClick("Core/Panel/ShiLi_Bar/Btn_Prev", [this] { Turn(-1); });
    OnClick("Core/Panel/ShiLi_Bar/Btn_Next", [this] { Turn(1); });
    FarrowgateFacade::NOTIFY().AddListener(Notices::kAnAChanged, this, &InfluenceStateBrowserDialog::FillList);
}

void InfluenceStateBrowserDialog::Show() {
    OpenSheet(std::unique_ptr<SideSheet>(new InfluenceStateBrowserDialog));
}

const InfluenceData& InfluenceStateBrowserDialog::Selected() const {
    return GameFacade::Find<InfluenceManager>()->All().at(selected_);
}

void InfluenceStateBrowserDialog::Turn(int steps) {
    selected_ += static_cast<size_t>(steps);
    OnOpen();
    Child<FGScrollList>("Core/Panel/List").ScrollToStart();
}

void InfluenceStateBrowserDialog::OnOpen() {
    Node& bar = ChildNode("Core/Panel/ShiLi_Bar");
    Widget<Picture>(bar, "Img_ShiLi_Color").SetColor(Selected().color);
    Widget<Text>(bar, "TF_ShiLi_Name").SetText(Selected().DisplayName());
    ButtonAt(bar, "Btn_Prev").SetInteractable(selected_ > 0);
    ButtonAt(bar, "Btn_Next").SetInteractable(selected_ + 1 < GameFacade::Find<InfluenceManager>()->All().size());
    ChildNode("Core/Panel/BossTF").SetActive(Selected().id == InfluenceData::kBadGuy);
    FillList();
}

void InfluenceStateBrowserDialog::FillList() {
    auto& list = Child<FGScrollList>("Core/Panel/List");
    list.CleanAll();
    const auto add = [&](int group, const Struct_AnA_Info& levels) {
        list.AddCellRender(
            std::make_unique<SideLevelsRow>(Texts::Get().Find(fmt::format("AnA/Group/{}", group)),
                                            IconSpriteResolver::GetIcon(fmt::format("AnA_SubType_{}", group)), levels));
    };
    const auto& objects = *GameFacade::Find<OSOServices>();
    for (const OSOHost* host : objects.hosts.All()) {
        const Mono_OSO_Container_Core& container = host->Container();
        if (container.MetaID() != "Goblin_Portal" || container.ShiLi_String() != Selected().id) continue;
        const Struct_AnA_Info own = OSO_CP_AnAInfo::RawOf(*host);
        if (!own.HasAnyValue()) continue;
        list.AddCellRender(std::make_unique<SideLevelsRow>(MetaI18N::GetName(container.MetaID()),
                                                           IconSpriteResolver::GetSmallIcon(container.MetaID()), own));
    }
    const AnAInfo levels = SideLevels::Current()->Of(Selected().HashID());
    const bool hasHomebase = !objects.index.GetHomebases(Selected().id).empty();
    if (levels.shiLi.HasAnyValue() || !hasHomebase) add(AnAInfo::kAll, levels.shiLi);
    for (const Struct_AnA_Info& group : levels.subTypeList) {
        if (group.HasAnyValue() && group.subTypeIndex != SideLevels::kBuildings) add(group.subTypeIndex, group);
    }
    const Struct_AnA_Info buildings = levels.GetLevelEntry(SideLevels::kBuildings);
    if (hasHomebase || buildings.HasAnyValue()) add(SideLevels::kBuildings, buildings);
    list.Refresh();
}

}  // namespace fg
