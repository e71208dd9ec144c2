#include "core/events/FarrowgateFacade.h"
#include "core/events/Notices.h"
#include "core/scene/GameFacade.h"
#include "data/meta/tables/ActorConfigTable.h"
#include "editor/brushes/EditHistory.h"
#include "editor/brushes/FGEnumKeyHolder.h"
#include "editor/objects/EditorChoiceListDialog.h"
#include "editor/sides/InfluenceChooserDialog.h"
#include "engine/input/Actions.h"
#include "engine/objects/ComponentType.h"
#include "play/construction/BuildModeController.h"
#include "ui/dialog/FGDialogManager.h"
#include "ui/popups/MessageDialog.h"
#include "ui/scene/SceneFlowState.h"
#include "ui/screen/TweenEffect_MoveShowHide.h"
#include "ui/widget/FGToggleButton.h"
#include "ui/widget/Widgets.h"
#include "world/objects/OSOFacade.h"

namespace fg {
namespace {

/// A castle of the goblins or a portal of the players makes no sense, but whoever wants it has it.
bool IsOddOwner(const std::string& side, const std::string& metaID) {
    const std::string& tag = ActorConfigTable::Get().BuildTagOf(metaID);
    if (side == InfluenceData::kGoodGuy) return tag == "Goblin_Portal";
    return side == InfluenceData::kBadGuy &&
           (tag == "Homebase_Defence" || tag == "Homebase_TD" || tag == "TowerFoundation");
}

}  // namespace

/// What the player's finger does to the map: with the brush it paints what is chosen here, else it moves the view.
class EditorBrushBar final : public Component {
  public:
    void OnStart() override {
        Offer("Layers/Btn_Ground", &BrushKey::layer, BrushLayer::Floor);
        Offer("Layers/Btn_Hill", &BrushKey::layer, BrushLayer::Hill);
        Offer("Layers/Btn_Tree", &BrushKey::layer, BrushLayer::Tree);
        Offer("Layers/Btn_Rock", &BrushKey::layer, BrushLayer::Rock);
        Offer("Layers/Btn_OSO", &BrushKey::layer, BrushLayer::OSO);
        Offer("Layers/Btn_Unit", &BrushKey::layer, BrushLayer::Unit);
        Offer("Btn_Draw", &BrushKey::op, BrushOp::Add);
        Offer("Btn_Delete", &BrushKey::op, BrushOp::Delete);
        Offer("Btn_Size_S", &BrushKey::size, BrushSize::Small);
        Offer("Btn_Size_M", &BrushKey::size, BrushSize::Middle);
        Offer("Btn_Size_L", &BrushKey::size, BrushSize::Big);
        ButtonAt(GetNode(), "Safe/Mode/Btn_Undo").AddListener(this, &EditorBrushBar::Undo);
        keys_.Find("Editor", "Undo")->onStarted.Add(this, [this](Vec2) {
            const bool isFree = SceneFlowState::Get().notifyFlags.IsAllClear();
            if (isFree && !FGDialogManager::Get().HasOpenDialog()) Undo();
        });
        ButtonAt(GetNode(), "Safe/Mode/Btn_Place").AddListener(this, [this] {
            InfluenceChooserDialog::Show({this, &EditorBrushBar::ChooseThingOf});
        });
        Offer("Safe/Mode/Btn_Brush", EditorToolMode::Brush);
        Offer("Safe/Mode/Btn_Move", EditorToolMode::Move);

        mode_ = &Widget<TweenEffect_MoveShowHide>(GetNode(), "Safe/Mode");
        brush_ = &Widget<TweenEffect_MoveShowHide>(GetNode(), "Safe/Brush");
        mode_->Initialize();
        brush_->Initialize();
        FarrowgateFacade::NOTIFY().AddListener(Notices::kBrushChanged, this, &EditorBrushBar::Refresh);
        FarrowgateFacade::NOTIFY().AddListener(Notices::kUiModeChanged, this, &EditorBrushBar::Refresh);
        Refresh();
    }

  private:
    static FGEnumKeyHolder& Tool() { return *GameFacade::Find<FGEnumKeyHolder>(); }
    void ChooseThingOf(const InfluenceData& side) {
        EditorChoiceListDialog::Show({this, [id = side.id](const std::string& metaID) { Place(metaID, id); }});
    }
    static void Place(const std::string& metaID, const std::string& side) {
        GameFacade::Find<BuildModeController>()->BeginPlace(OSOFacade::kFree, metaID, side);
        if (IsOddOwner(side, metaID)) MessageDialog::ShowLocalized("Manual/Hint/EGM_WrongBuildInfluence");
    }
    void Undo() { GameFacade::Find<EditHistory>()->Undo(); }

    /// A tap on the button makes this a part of the brush.
    template <class Value>
    void Offer(const std::string& button, Value BrushKey::* part, Value value) {
        auto& toggle = Widget<FGToggleButton>(GetNode(), "Safe/Brush/" + button);
        toggle.AddOnClickListener(Callback<>(this, [part, value] {
            BrushKey key = Tool().Key();
            key.*part = value;
            Tool().Set(key);
        }));
        refresh_.push_back([&toggle, part, value] { toggle.SetIsSelected(Tool().Key().*part == value); });
    }
    void Offer(const std::string& path, EditorToolMode mode) {
        auto& toggle = Widget<FGToggleButton>(GetNode(), path);
        toggle.AddOnClickListener(Callback<>(this, [mode] { Tool().SetMode(mode); }));
        refresh_.push_back([&toggle, mode] { toggle.SetIsSelected(Tool().Mode() == mode); });
    }

    void Refresh() {
        for (const auto& refresh : refresh_) refresh();
        // Things are placed one by one, but removed by the brush too.
        const bool removes = Tool().Key().op == BrushOp::Delete;
        for (const char* button : {"Layers/Btn_OSO", "Layers/Btn_Unit"})
            NodeAt(GetNode(), fmt::format("Safe/Brush/{}", button)).SetActive(removes);
        const bool isFree = SceneFlowState::Get().notifyFlags.IsAllClear();
        isFree ? mode_->Show() : mode_->Hide();
        const bool isPainting = isFree && Tool().Mode() == EditorToolMode::Brush;
        isPainting ? brush_->Show() : brush_->Hide();
    }

    ActionMaps keys_{"Editor\n    Undo\n        Key Z\n", "EditorBrushBar"};
    TweenEffect_MoveShowHide *mode_ = nullptr, *brush_ = nullptr;
    std::vector<std::function<void()>> refresh_;
};
REGISTER_COMPONENT(EditorBrushBar);

}  // namespace fg
