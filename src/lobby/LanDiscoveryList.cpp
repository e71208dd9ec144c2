/*
 * Searches the local network for a game behind a notice that can be cancelled. Begin replaces a
 * search under way and starts Search, which waits frame by frame until host_ is found or 5 seconds
 * are over.
 */
#include "lobby/LanDiscoveryList.h"

#include "engine/frame/Clock.h"
#include "engine/net/Net.h"
#include "engine/objects/ComponentType.h"
#include "engine/ui/text/Texts.h"
#include "ui/popups/CoreMessageDialog.h"

namespace fg {
namespace {

Ref<LanDiscoveryList> theSearch;

constexpr float kSearchPatience = 5;  // real seconds

}  // namespace

void LanDiscoveryList::Begin(Callback<const LanHostInfo&> onResult, Callback<> onCancel) {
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
        // A game meant for others comes back with isFound false, so a later answer can still
        // replace it; the first fitting one stays.
        if (!host_.isFound) host_ = LanHostInfo::FromAnswer(answer);
    });
    lan.Search();
    const double end = Clock::Get().RealNow() + kSearchPatience;
    while (!host_.isFound && Clock::Get().RealNow() < end) co_await NextFrame();
    GetNode().DestroyNow();
    onResult_(host_);
}

void LanDiscoveryList::Cancel() {
    GetNode().DestroyNow();
    onCancel_();
}

}  // namespace fg
