/*
 * Lets a map maker switch the object in hand between the levels that share its build tag. The
 * buttons are wired when build mode begins; each preview then shows those whose level exists and
 * marks the current one. A tap looks the level up again and hands its MetaID to the
 * BuildModeController.
 */
#include "core/scene/GameFacade.h"
#include "data/meta/tables/ActorConfigTable.h"
#include "play/construction/BuildModeController.h"
#include "ui/widget/FGToggleButton.h"
#include "ui/widget/Widgets.h"

namespace fg {
namespace {

// The template needs one button for each of them, Btn_Lv1 to Btn_Lv3.
constexpr int kMostLevels = 3;

// Null when the object has no build tag, or when its tag has nothing at this level.
const IBuildLevelMeta* OfLevel(const std::string& metaID, int level) {
    const std::string& tag = ActorConfigTable::Get().BuildTagOf(metaID);
    return tag.empty() ? nullptr : ActorConfigTable::Get().Derived().buildTags.TryGetByLevel(tag, level);
}

int MostLevelsOf(const std::string& metaID) {
    return ActorConfigTable::Get().Derived().buildTags.GetMaxLevel(ActorConfigTable::Get().BuildTagOf(metaID));
}

/// Lets map makers choose which level of a building they place.
class LevelSwitchBar final : public PlacementHint {
    void OnBuildModeEnter(Node& root) override {
        bar_ = &NodeAt(root, "Safe/Choices/Levels");
        for (int level = 1; level <= kMostLevels; ++level)
            Toggle(level).AddOnClickListener(Callback<>(this, [this, level] { Switch(level); }));
    }
    bool IsRelevant(const BuildDragContext& context) const override {
        return context.plan.spot.isEdited && MostLevelsOf(context.plan.spot.metaID) > 1;
    }
    void OnPreviewBegin(BuildDragContext& context) override {
        if (!bar_) return;
        metaID_ = context.plan.spot.metaID;
        bar_->SetActive(true);
        for (int level = 1; level <= kMostLevels; ++level) {
            const IBuildLevelMeta* offered = OfLevel(metaID_, level);
            // The pointer serves as a flag: with levels 1 and 2 only, Btn_Lv3 is hidden.
            Toggle(level).GetNode().SetActive(offered);
            Toggle(level).SetIsSelected(offered && offered->MetaID() == metaID_);
        }
    }
    void OnPreviewEnd() override {
        if (bar_) bar_->SetActive(false);
    }

    FGToggleButton& Toggle(int level) { return Widget<FGToggleButton>(*bar_, "Btn_Lv" + std::to_string(level)); }
    void Switch(int level) {
        const IBuildLevelMeta* chosen = OfLevel(metaID_, level);
        // Relies on OnPreviewBegin having hidden the buttons without a level, so that something is
        // found here. A tap on the current level changes nothing.
        if (chosen->MetaID() != metaID_) GameFacade::Find<BuildModeController>()->SwitchMeta(chosen->MetaID());
    }

    Ref<Node> bar_;
    std::string metaID_;
};
REGISTER_KIND(PlacementHint, LevelSwitchBar, "Level");

}  // namespace
}  // namespace fg
