#include "core/events/FarrowgateFacade.h"
#include "core/events/Notices.h"
#include "core/scene/GameFacade.h"
#include "core/scene/MapMode.h"
#include "engine/objects/ComponentType.h"
#include "engine/ui/text/Text.h"
#include "play/economy/EconomyManager.h"
#include "play/economy/ResourceAmountDisplay.h"
#include "play/session/Mono_GamePlay_GlobalData.h"
#include "ui/popups/ImageOkDialog.h"
#include "ui/screen/TweenEffect_MoveShowHide.h"
#include "ui/widget/FGButton.h"
#include "ui/widget/Widgets.h"
#include "world/influence/InfluenceManager.h"
#include "world/objects/OSOHost.h"
#include "world/objects/OSOServices.h"

namespace fg {
namespace {

struct LeastIncome {
    ResourceKind kind;
    int perDay;
};

constexpr LeastIncome kLeastIncomes[] = {
    {ResourceKind::Gold, 100}, {ResourceKind::Wood, 8}, {ResourceKind::Stone, 8}, {ResourceKind::Iron, 5}};

}  // namespace

/// Warns of days that bring little or cost something, on defence maps: of what, as the stock bar tells how much. A tap
/// explains what to do.
class LowResourceAlert final : public Component {
  public:
    void OnStart() override {
        slide_ = &Widget<TweenEffect_MoveShowHide>(GetNode(), "Wrap");
        slide_->Initialize();
        ButtonAt(GetNode(), "Wrap").AddListener(this, [] {
            ImageOkDialog::Show("Img_Tutorial_LowRes", WebPage::Income, true);
        });
        if (CurrentMapMode() != MapMode::Defence) return;
        FarrowgateFacade::NOTIFY().AddListener(Notices::kOwnStoreChanged, this, &LowResourceAlert::Refresh);
        FarrowgateFacade::NOTIFY().AddListener(Notices::kHomebasesChanged, this, &LowResourceAlert::Refresh);
        Refresh();
    }

  private:
    void Refresh() {
        const std::string text = SymbolsOfLow();
        if (text.empty()) return slide_->Hide();
        Widget<Text>(GetNode(), "Wrap/KindsTF").SetText(text);
        slide_->Show();
    }

    /// What is nothing at all isn't low: perhaps nobody needs it yet. Nor can anybody build more without a castle.
    static std::string SymbolsOfLow() {
        const auto homebases = GameFacade::Find<OSOServices>()->index.GetOwnHomebases();
        if (!Mono_GamePlay_GlobalData::Current() || std::ranges::all_of(homebases, &OSOHost::IsDead)) return "";
        const Side self = GameFacade::Find<InfluenceManager>()->SelfSide();
        const ResourceAmounts& daily = GameFacade::Find<EconomyManager>()->GetMaintain(self);
        std::string text;
        for (const LeastIncome& least : kLeastIncomes) {
            const int income = daily.GetRoundedAmount(least.kind);
            if (income != 0 && income < least.perDay) text += ResourceAmountDisplay::Symbol(least.kind) + " ";
        }
        return text;
    }

    TweenEffect_MoveShowHide* slide_ = nullptr;
};
REGISTER_COMPONENT(LowResourceAlert);

}  // namespace fg
