#include "core/components/FGFixCamera.h"

#include "core/FGLog.h"
#include "core/util/FGScreenUtil.h"
#include "engine/objects/ComponentType.h"
#include "engine/render/Camera.h"

namespace fg {

bool ReadValue(std::string_view text, FGFixCamera::FixType& out) {
    using FixType = FGFixCamera::FixType;
    constexpr std::pair<std::string_view, FixType> kNames[] = {{"FIX_HEIGHT", FixType::FIX_HEIGHT},
                                                               {"FIX_WIDTH", FixType::FIX_WIDTH},
                                                               {"FIX_WIDTH_AND_HEIGHT", FixType::FIX_WIDTH_AND_HEIGHT}};
    for (const auto& [name, type] : kNames) {
        if (name != text) continue;
        out = type;
        return true;
    }
    return false;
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
    const IVec2 middle = pixels / 2;
    camera->SetSize(static_cast<float>(middle.y));
    GetNode().SetPosition({middle, GetNode().Position().z});
}

}  // namespace fg
