/*
 * Gives each part of the widget scene a small use: popups, a list of cells, and controls. OnStart
 * binds the three groups once, and the handlers belong to the component. Answers from dialogs come
 * back through ShowResult into one line of text. The pause switch changes the time of the whole
 * game, not just of this scene, which is why OnDestroy has work to do.
 */
#include "engine/frame/Clock.h"
#include "engine/frame/Delays.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/text/Texts.h"
#include "engine/ui/widget/Slider.h"
#include "engine/ui/widget/Toggle.h"
#include "ui/dialog/DropInTransitions.h"
#include "ui/dialog/FGDialogManager.h"
#include "ui/dialog/HUDPanelDialog.h"
#include "ui/help/TutorialPreviewDialog.h"
#include "ui/popups/ConfirmDialog.h"
#include "ui/popups/FloatingToast.h"
#include "ui/popups/TextEditDialog.h"
#include "ui/popups/TextInputDialog.h"
#include "ui/screen/TweenEffect_MoveShowHide.h"
#include "ui/widget/FGButton.h"
#include "ui/widget/FGProgress.h"
#include "ui/widget/FGScrollList.h"
#include "ui/widget/FGToggleGroup.h"

namespace fg {
namespace {

// The pattern comes from the texts and isn't known when compiling, hence fmt::runtime. A pattern
// "Row {}" with 7 gives "Row 7"; one that is malformed throws here.
std::string NumberedText(const std::string& key, int number) {
    return fmt::format(fmt::runtime(Texts::Get().Find(key)), number);
}

// A window that can open another like itself, one deeper, to show how windows stack. The depth is
// copied into the handler, so opening the next one doesn't rely on this window.
class ShowcaseWindow final : public FGDialog {
  public:
    static void Open(int depth, DialogStyle style = {}) {
        FGDialogManager::Get().OpenWindow(std::make_unique<ShowcaseWindow>(depth), std::move(style));
    }
    explicit ShowcaseWindow(int depth) : FGDialog("showcase/Window") {
        GoRoot()->SetName("Window" + std::to_string(depth));
        Child<Text>("Core/Depth").SetText(NumberedText("Showcase/Depth", depth));
        OnClick("Core/Btn_More", [depth] { Open(depth + 1); });
        // Only a yes closes this window; no callback is given for the other answer.
        OnClick("Core/Btn_Ask",
                [this] { ConfirmDialog::ShowLocalized("Showcase/Question", {this, &ShowcaseWindow::Close}); });
        OnClick("Core/OkBtn", &ShowcaseWindow::Close);
        OnClick("Core/CloseBtn", &ShowcaseWindow::Close);
    }
};

class ShowcaseCell final : public ListCell {
  public:
    ShowcaseCell(int number, FGScrollList& list) : ListCell("showcase/Cell"), number_(number) {
        root_.SetName("Cell" + std::to_string(number));
        // The cell keeps a reference to its list, which must therefore outlive it.
        ButtonAt(root_, "Btn_Remove").AddListener(this, [this, &list] { list.RemoveCellRender(*this); });
    }
    void Refresh() override { Widget<Text>(root_, "Label").SetText(NumberedText("Showcase/Row", number_)); }
    // Sorting goes by the number, so Btn_Sort undoes the mixed order in which AddRow hands them
    // out.
    int SortOrder() const override { return number_; }

  private:
    int number_;
};

}  // namespace

/// Gives the buttons of the scene showcase/Widgets something to do.
class WidgetShowcase final : public Component {
  public:
    void OnStart() override {
        BindPopups();
        BindList();
        BindControls();
    }
    // Without this, leaving while paused would keep the next scene at a standstill.
    void OnDestroy() override { Clock::Get().SetTimeScale(1); }

  private:
    void OnClick(const std::string& path, std::function<void()> function) {
        ButtonAt(GetNode(), "Safe/" + path).AddListener(this, std::move(function));
    }
    void ShowResult(const std::string& text) { Widget<Text>(GetNode(), "Safe/Controls/Rows/Result").SetText(text); }
    // Looks the text up when the answer comes, not when the button is bound, so it is in the
    // language of that moment.
    Callback<> Result(const std::string& key) {
        return {this, [this, key] { ShowResult(Texts::Get().Find(key)); }};
    }

    void BindPopups() {
        const std::string grid = "Popups/Grid/";
        TextInputDialog::Result onText{this, &WidgetShowcase::ShowResult};
        OnClick(grid + "Btn_Window", [] { ShowcaseWindow::Open(1); });
        OnClick(grid + "Btn_DropIn",
                [] { ShowcaseWindow::Open(1, {.transition = std::make_unique<DropInCoreTransition>()}); });
        OnClick(grid + "Btn_Confirm", [this] {
            ConfirmDialog::ShowLocalized("Showcase/Question", Result("Showcase/Yes"), Result("Showcase/No"));
        });
        // Copies onText, a local that is gone by the time of the click.
        OnClick(grid + "Btn_Name", [=] { TextInputDialog::Show("Tour/Name", onText); });
        OnClick(grid + "Btn_Rename", [=] { TextInputDialogV2::Show("Tour/Name", onText, "Old map 旧地图"); });
        OnClick(grid + "Btn_Text",
                [=] { TextEditDialog::Show(Texts::Get().Find("Showcase/WindowText"), true, false, onText); });
        OnClick(grid + "Btn_Picture", [] { TutorialPreviewDialog::Show("icon/castle"); });
        OnClick(grid + "Btn_Toast", [] { FloatingToast::ShowLocalized("Showcase/Saved"); });
        OnClick(grid + "Btn_Wait", [] {
            Ref<HUDPanelDialog> block = HUDPanelDialog::OpenWithInfo();
            // Counts real time, as the pause switch may have set the time scale to 0 and the block
            // would then stay up. The handler holds its own reference to the block.
            Delays::Get().Call(2, block.Get(), [block] { block->Close(); }, TimeKind::Real);
        });
        bar_ = &Widget<TweenEffect_MoveShowHide>(GetNode(), "Bar");
        // Comes before the button is bound, so that a click finds the bar ready to be asked
        // whether it is shown.
        bar_->Initialize();
        OnClick(grid + "Btn_Bar", [this] { bar_->IsShow() ? bar_->Hide() : bar_->Show(); });
    }

    void BindList() {
        list_ = &Widget<FGScrollList>(GetNode(), "Safe/List/Cells");
        for (int i = 0; i < 12; ++i) AddRow();
        OnClick("List/Btn_Add", [this] { AddRow(); });
        OnClick("List/Btn_Sort", [this] { list_->SortAllCell(); });
    }
    // 7 and 100 have no common divisor, so 100 rows pass before a number returns. The first twelve
    // still rise, from 7 to 84; the fifteenth is the first to fall back, from 98 to 5.
    void AddRow() {
        constexpr int kStep = 7, kCount = 100;  // gives every number once, and not in their order
        lastRow_ = (lastRow_ + kStep) % kCount;
        list_->AddCellRender(std::make_unique<ShowcaseCell>(lastRow_, *list_));
    }

    void BindControls() {
        const std::string rows = "Safe/Controls/Rows/";
        Widget<FGToggleGroup>(GetNode(), rows + "Tabs").SetSelectBtn("Tab_Normal");
        auto& slider = Widget<Slider>(GetNode(), rows + "Slider");
        slider.onChanged.Add(this, &WidgetShowcase::ShowProgress);
        // Brings the progress bar in line with the slider before anyone has moved it.
        ShowProgress(slider.Value());
        Widget<Toggle>(GetNode(), rows + "Pause/Switch").onChanged.Add(this, [](bool isPaused) {
            Clock::Get().SetTimeScale(isPaused ? 0.0f : 1.0f);
        });
    }
    // The slider's value is shown as a part of 1, so 0.25 fills a quarter.
    void ShowProgress(float value) { Widget<FGProgress>(GetNode(), "Safe/Controls/Rows/Progress").Refresh(value, 1); }

    TweenEffect_MoveShowHide* bar_ = nullptr;
    FGScrollList* list_ = nullptr;
    int lastRow_ = 0;
};
REGISTER_COMPONENT(WidgetShowcase);

}  // namespace fg
