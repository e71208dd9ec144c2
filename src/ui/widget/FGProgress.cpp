/*
 * Shows a value's share of its maximum as the fill of a picture, if there is one: 30 of 120 fills
 * 0.25.
 */
#include "ui/widget/FGProgress.h"

namespace fg {

void FGProgress::DescribeFields(Fields& fields) {
    fields.Add("progress", &FGProgress::progress_);
}
REGISTER_COMPONENT(FGProgress);

void FGProgress::Refresh(float value, float maxValue) {
    value_ = value;
    maxValue_ = maxValue;
    if (progress_) progress_->SetFillAmount(maxValue > 0 ? value / maxValue : 0);
}

}  // namespace fg
