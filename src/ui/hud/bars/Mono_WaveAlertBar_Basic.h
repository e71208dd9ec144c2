#pragma once
#include <string>

#include "core/pool/FG_Recyclable_Mono.h"
#include "play/session/WaveAlertInfo.h"

namespace fg {

/// Tells of one wave who comes and when, on the template "play/WaveAlert".
class Mono_WaveAlertBar_Basic final : public FG_Recyclable_Mono {
  public:
    void InitAndShow(const WaveAlertInfo& alert);
    /// Slides out, and goes back to its pool.
    void HideAndDispose();

    void OnStart() override;
    void OnUpdate() override;

  private:
    void OnBgClick();

    std::string uid_;
    float endTime_ = 0, duration_ = 1;
};

}  // namespace fg
