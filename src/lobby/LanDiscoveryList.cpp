#include "lobby/LanDiscoveryList.h"

#include "engine/frame/Clock.h"
#include "engine/net/Net.h"
#include "engine/objects/ComponentType.h"
#include "engine/ui/text/Texts.h"
#include "ui/popups/CoreMessageDialog.h"

namespace fg {
namespace {

Ref<LanDiscoveryList> theSearch;

// Real seconds
constexpr float kSearchPatience = 5;
constexpr float kOthers = 0.5f;  // for further hosts to answer behind the first one

}  // namespace

void LanDiscoveryList::Begin(Callback<const Hosts&> onResult, Callback<> onCancel) {
    if (theSearch) theSearch->GetNode().DestroyNow();
    auto& search = Node::Make("LanDiscoveryList").Add<LanDiscoveryList>();
    theSearch = &search;
    search.onResult_ = std::move(onResult);
    search.onCancel_ = std::move(onCancel);
    search.notice_ =
        CoreMessageDialog::Show(Texts::Get().Find("Manual/JoinFlow/Searching"), {&search, &LanDiscoveryList::Cancel});
    StartRoutine(search, search.Search());
}

void LanDiscoveryList::OnDestroy() {
    Net::Get().Lan().StopSearching();
    if (notice_) notice_->Close();
}

Routine<> LanDiscoveryList::Search() {
    LanDiscovery& lan = Net::Get().Lan();
    lan.onFound.Add(this, [this](const LanHost& answer) {
        LanHostInfo host = LanHostInfo::FromAnswer(answer);
        if (host.isFound) hosts_.push_back(std::move(host));
    });
    lan.Search();
    const double end = Clock::Get().RealNow() + kSearchPatience;
    while (hosts_.empty() && Clock::Get().RealNow() < end) co_await NextFrame();
    if (!hosts_.empty()) co_await RealSeconds(kOthers);
    GetNode().DestroyNow();
    onResult_(hosts_);
}

void LanDiscoveryList::Cancel() {
    GetNode().DestroyNow();
    onCancel_();
}

}  // namespace fg
