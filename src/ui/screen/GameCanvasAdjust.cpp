/*
 * Scales canvases by one interface size that they all share. Setting the size raises an event, on
 * which each enabled component scales its own canvas again; one enabled later catches up in
 * OnEnable.
 */
#include "ui/screen/GameCanvasAdjust.h"

#include "core/FGLog.h"
#include "engine/objects/Callback.h"
#include "engine/ui/Canvas.h"

namespace fg {
namespace {

constexpr Vec2 kDesignSize{1920, 1080};
constexpr float kDesignUIScale = 1.24f;
constexpr float kMinUIScale = 1.0f;
constexpr float kMaxUIScale = 2.5f;

float uiScale = kDesignUIScale;

Event<>& OnUIScaleChanged() {
    static Event<> event;
    return event;
}

}  // namespace

REGISTER_COMPONENT(GameCanvasAdjust);

float GameCanvasAdjust::GetUIScaleProgress() {
    // Turned round, as the slider's 0 is the largest size: 1.24 gives 1 - 0.24 / 1.5 = 0.84.
    return 1 - (uiScale - kMinUIScale) / (kMaxUIScale - kMinUIScale);
}

void GameCanvasAdjust::SetUIScaleProgress(float progress) {
    uiScale = glm::mix(kMinUIScale, kMaxUIScale, std::clamp(1 - progress, 0.0f, 1.0f));
    OnUIScaleChanged()();
}

void GameCanvasAdjust::OnEnable() {
    OnUIScaleChanged().Add(this, &GameCanvasAdjust::ApplyCanvasScaling);
    ApplyCanvasScaling();
}

void GameCanvasAdjust::OnDisable() {
    OnUIScaleChanged().Remove(this, &GameCanvasAdjust::ApplyCanvasScaling);
}

void GameCanvasAdjust::ApplyCanvasScaling() {
    auto* canvas = GetNode().Get<Canvas>();
    if (!canvas) {
        FGLog::LogError("Error_69295: {} has no canvas to adjust", GetNode().Path());
        return;
    }
    // A larger reference size makes everything smaller. Size 1 gives a factor of 1.24, about 2381
    // × 1339; from 1.24 upwards the factor stays 1.
    canvas->SetScaling(kDesignSize * std::max(1.0f, kDesignUIScale / uiScale), Canvas::Match::Auto);
}

}  // namespace fg
