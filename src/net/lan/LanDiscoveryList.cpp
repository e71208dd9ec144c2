#include "net/lan/LanDiscoveryList.h"

#include "engine/frame/Clock.h"
#include "engine/net/Net.h"
#include "engine/objects/ComponentType.h"
#include "engine/ui/text/Texts.h"
#include "ui/dialogs/popups/CoreMessageDialog.h"

namespace fg {
namespace {

Ref<LanDiscoveryList> theSearch;

// Real seconds
constexpr float kPatience = 5;
constexpr float kOthers = 0.5f;  // for further hosts to answer behind the first one

}  // namespace

void LanDiscoveryList::Begin(Callback<const Hosts&> onResult) {
    if (theSearch) theSearch->GetNode().DestroyNow();
    theSearch = &Node::Make("LanDiscoveryList").Add<LanDiscoveryList>();
    theSearch->onResult_ = std::move(onResult);
}

void LanDiscoveryList::OnCreate() {
    notice_ = CoreMessageDialog::Show(Texts::Get().Find("Manual/JoinFlow/Searching"));
    LanDiscovery& lan = Net::Get().Lan();
    lan.onFound.Add(this, [this](const LanHost& answer) {
        LanHostInfo host = LanHostInfo::FromAnswer(answer);
        if (host.isFound) hosts_.push_back(std::move(host));
    });
    lan.Search();
    StartRoutine(this, Search());
}

void LanDiscoveryList::OnDestroy() {
    Net::Get().Lan().StopSearching();
    if (notice_) notice_->Close();
}

Routine<> LanDiscoveryList::Search() {
    const double end = Clock::Get().RealNow() + kPatience;
    while (hosts_.empty() && Clock::Get().RealNow() < end) co_await NextFrame();
    if (!hosts_.empty()) co_await RealSeconds(kOthers);
    GetNode().DestroyNow();
    onResult_(hosts_);
}

}  // namespace fg
