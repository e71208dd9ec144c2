#pragma once
#include "core/Common.h"
#include "engine/ui/Picture.h"

namespace fg {

/// A bar that shows how much of something there is, as the fill of a picture: `progress=Fill` in templates.
class FGProgress : public Component {
  public:
    static void DescribeFields(Fields& fields);

    void Refresh(float value, float maxValue);  ///< empty when there is no maximum
    float Value() const { return value_; }

  private:
    Part<Picture> progress_;
    float value_ = 0;
    float maxValue_ = 0;
};

}  // namespace fg
