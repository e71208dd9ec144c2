/*
 * Connects to a host and follows it into its room or game. Run and ComeBack both go through Begin,
 * which replaces an attempt under way, shows the notice and starts Join. Join asks the host
 * through Ask and, while its time lasts, connects anew after each failure. Success, failure and
 * Cancel all destroy the node, and OnDestroy closes the notice with it.
 */
#include "lobby/JoinHostFlow.h"

#include "engine/frame/Clock.h"
#include "engine/net/Net.h"
#include "engine/objects/ComponentType.h"
#include "lobby/LanJoinCheck.h"
#include "ui/popups/CoreMessageDialog.h"
#include "ui/popups/MessageDialog.h"

namespace fg {
namespace {

Ref<JoinHostFlow> theAttempt;
LanHostInfo theLastHost;

// Real seconds
constexpr float kConnectPatience = 5;
constexpr float kAnswerPatience = 10;
constexpr double kReturnPatience = 120;  // a host may have closed its lid
constexpr float kBetweenReturns = 1;

}  // namespace

void JoinHostFlow::Run(LanHostInfo host, Callback<> onFail) {
    Begin(std::move(host), "Manual/JoinFlow/Joining", 0, std::move(onFail));
}

void JoinHostFlow::ComeBack() {
    Begin(theLastHost, "Manual/JoinFlow/ComingBack", kReturnPatience, {});
}

void JoinHostFlow::Begin(LanHostInfo host, const std::string& notice, double patience, Callback<> onFail) {
    if (theAttempt) theAttempt->GetNode().DestroyNow();
    auto& attempt = Node::Make("JoinHostFlow").Add<JoinHostFlow>();
    theAttempt = &attempt;
    // Copied before the next line moves the host away; ComeBack starts from it.
    theLastHost = host;
    attempt.host_ = std::move(host);
    // Run passes 0, so the time is already up when the first Ask returns and there is one try
    // only. ComeBack goes on for 120 seconds.
    attempt.end_ = Clock::Get().RealNow() + patience;
    attempt.onFail_ = std::move(onFail);
    attempt.notice_ = CoreMessageDialog::Show(attempt.host_.InText(notice), {&attempt, &JoinHostFlow::Cancel});
    Net::Get().onDisconnected.Add(&attempt, [lost = &attempt.isLost_] { *lost = true; });
    StartRoutine(attempt, attempt.Join());
}

bool JoinHostFlow::IsRunning() {
    return static_cast<bool>(theAttempt);
}

void JoinHostFlow::OnDestroy() {
    if (notice_) notice_->Close();
}

Routine<> JoinHostFlow::Join() {
    std::optional<LanJoinCheck::Answer> answer = co_await Ask();
    // Whoever comes back may still count as there, for the host hears later that the line broke.
    while (!(answer && answer->isCanJoin) && Clock::Get().RealNow() < end_) {
        Net::Get().Stop();
        co_await RealSeconds(kBetweenReturns);
        answer = co_await Ask();
    }
    // The later lines win: any answer means that the host was reached, so it counts as a refusal
    // even if the line has broken since.
    const char* problem = "Manual/JoinFlow/JoinHost_TimeOut";
    if (isLost_ && Net::Get().IsOtherProtocol()) problem = "Manual/JoinFlow/JoinHost_OtherVersion";
    if (answer) problem = "Manual/JoinFlow/JoinHost_Refuse";
    GetNode().DestroyNow();
    if (answer && LanJoinCheck::FollowHost(*answer)) co_return;
    Net::Get().Stop();
    MessageDialog::Show(host_.InText(problem), onFail_);
}

Routine<std::optional<LanJoinCheck::Answer>> JoinHostFlow::Ask() {
    Net& net = Net::Get();
    isLost_ = false;
    net.StartClient(host_.host, host_.port);
    const double end = Clock::Get().RealNow() + kConnectPatience;
    while (!net.IsConnected() && !isLost_ && Clock::Get().RealNow() < end) co_await NextFrame();
    // Returns nothing at once when no connection came about, since AskHost waits only while
    // connected.
    co_return co_await LanJoinCheck::Get().AskHost(kAnswerPatience);
}

void JoinHostFlow::Cancel() {
    GetNode().DestroyNow();
    Net::Get().Stop();
    onFail_();
}

}  // namespace fg
