#pragma once
#include <string>

#include "core/pool/FG_Recyclable_Mono.h"
#include "data/schema/ResourceAmounts.h"
#include "play/session/WaveAlertInfo.h"

namespace fg {

/// Tells of one wave who comes, how many, from where and when, on the template "play/WaveAlert".
class Mono_WaveAlertBar_Basic final : public FG_Recyclable_Mono {
  public:
    void InitAndShow(const WaveAlertInfo& alert);
    /// Slides out, and goes back to its pool.
    void HideAndDispose();

    void OnStart() override;
    void OnUpdate() override;

  private:
    void CallNow();
    void PointThere();
    void ShowPay(float secondsLeft);

    std::string callable_;  ///< its uid; empty when a tap doesn't call it
    ResourceAmounts paysEachSecond_;
    Vec3 way_{0};  ///< from their goal to where they come from
    float endTime_ = 0, duration_ = 1;
    float shownDegrees_ = 0;
};

}  // namespace fg
