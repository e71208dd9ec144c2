/*
 * Fits the camera on the same node to the screen once, at start, and then removes itself, even
 * when there was no camera to fit. ReadValue turns the written name of a fix type into its value,
 * and every type but FIX_HEIGHT leaves the camera as it is.
 */
#include "core/components/FGFixCamera.h"

#include "core/FGLog.h"
#include "core/util/FGScreenUtil.h"
#include "engine/base/Words.h"
#include "engine/objects/ComponentType.h"
#include "engine/render/Camera.h"

namespace fg {

bool ReadValue(std::string_view text, FGFixCamera::FixType& out) {
    using enum FGFixCamera::FixType;
    return ReadWord(
        text, out,
        {{"FIX_HEIGHT", FIX_HEIGHT}, {"FIX_WIDTH", FIX_WIDTH}, {"FIX_WIDTH_AND_HEIGHT", FIX_WIDTH_AND_HEIGHT}});
}

void FGFixCamera::DescribeFields(Fields& fields) {
    fields.Add("fixType", &FGFixCamera::fixType);
}
REGISTER_COMPONENT(FGFixCamera);

void FGFixCamera::OnStart() {
    DoFixCameraLogic(FGScreenUtil::GetScreenSize());
    Destroy();
}

void FGFixCamera::DoFixCameraLogic(IVec2 pixels) {
    auto* camera = GetNode().Get<Camera>();
    if (!camera) {
        FGLog::LogError("FGFixCamera should attach to an gameobject with camera");
        return;
    }
    if (fixType != FixType::FIX_HEIGHT) return;
    // A screen of 1920 x 1080 gives a size of 540 and the position (960, 540); the integer
    // division cuts off an odd pixel.
    const IVec2 middle = pixels / 2;
    camera->SetSize(static_cast<float>(middle.y));
    GetNode().SetPosition({middle, GetNode().Position().z});
}

}  // namespace fg
