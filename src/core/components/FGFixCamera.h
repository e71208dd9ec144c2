#pragma once
#include "core/Common.h"
#include "engine/base/Math.h"
#include "engine/base/Outline.h"
#include "engine/objects/Component.h"

namespace engine {
class Fields;
}

namespace fg {

/// Makes one unit of the world one pixel of the screen, with the origin at its bottom left. Goes when that is done.
class FGFixCamera final : public Component {
  public:
    enum class FixType { FIX_HEIGHT, FIX_WIDTH, FIX_WIDTH_AND_HEIGHT };  ///< only the first changes the camera

    static void DescribeFields(Fields& fields);
    void OnStart() override;
    /// For a screen of this size.
    void DoFixCameraLogic(IVec2 pixels);

    FixType fixType = FixType::FIX_HEIGHT;
};

// Otherwise the declaration below would hide those for other types.
using engine::ReadValue;
bool ReadValue(std::string_view text, FGFixCamera::FixType& out);

}  // namespace fg
