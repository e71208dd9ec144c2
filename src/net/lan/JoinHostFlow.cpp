#include "net/lan/JoinHostFlow.h"

#include "engine/frame/Clock.h"
#include "engine/net/Net.h"
#include "engine/objects/ComponentType.h"
#include "net/lan/LanJoinCheck.h"
#include "ui/framework/popups/CoreMessageDialog.h"
#include "ui/framework/popups/MessageDialog.h"

namespace fg {
namespace {

Ref<JoinHostFlow> theAttempt;

// Real seconds
constexpr float kConnectPatience = 5;
constexpr float kAnswerPatience = 10;

}  // namespace

void JoinHostFlow::Run(LanHostInfo host, Callback<> onFail) {
    if (theAttempt) theAttempt->GetNode().DestroyNow();
    auto& attempt = Node::Make("JoinHostFlow").Add<JoinHostFlow>();
    theAttempt = &attempt;
    attempt.host_ = std::move(host);
    attempt.onFail_ = std::move(onFail);
    attempt.notice_ =
        CoreMessageDialog::Show(attempt.host_.InText("Manual/JoinFlow/Joining"), {&attempt, &JoinHostFlow::Cancel});
    StartRoutine(attempt, attempt.Join());
}

bool JoinHostFlow::IsRunning() {
    return static_cast<bool>(theAttempt);
}

void JoinHostFlow::OnDestroy() {
    if (notice_) notice_->Close();
}

Routine<> JoinHostFlow::Join() {
    co_await Connect();
    const std::optional<LanJoinCheck::Answer> answer = co_await LanJoinCheck::Get().AskHost(kAnswerPatience);
    GetNode().DestroyNow();
    if (answer && LanJoinCheck::FollowHost(*answer)) co_return;
    Net::Get().Stop();
    MessageDialog::Show(host_.InText(answer ? "Manual/JoinFlow/JoinHost_Refuse" : "Manual/JoinFlow/JoinHost_TimeOut"),
                        onFail_);
}

Routine<> JoinHostFlow::Connect() {
    Net& net = Net::Get();
    net.onDisconnected.Add(this, [this] { isLost_ = true; });
    net.StartClient(host_.host, host_.port);
    const double end = Clock::Get().RealNow() + kConnectPatience;
    while (!net.IsConnected() && !isLost_ && Clock::Get().RealNow() < end) co_await NextFrame();
}

void JoinHostFlow::Cancel() {
    GetNode().DestroyNow();
    Net::Get().Stop();
    onFail_();
}

}  // namespace fg
