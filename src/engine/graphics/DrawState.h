#pragma once
#include <optional>

#include "engine/base/Math.h"

namespace engine {

/// How the following draws meet what has been drawn already. A new one is right for flat, see-through pictures.
struct DrawState {
    enum class Blend { None, Alpha, Premultiplied, Add, Multiply, Max };
    enum class Depth { Always, Nearer };

    Blend blend = Blend::Alpha;
    Depth depth = Depth::Always;
    bool writesDepth = false;
    bool writesColor = true;
    bool showsBackFaces = true;
    float depthBias = 0;  ///< positive pushes away from the camera, in steps of the depth buffer and of the slope
    std::optional<Rect> scissor = std::nullopt;  ///< pixels of the target; nothing is drawn outside

    /// Only with a GPU.
    void Apply() const;

    static void Clear(const Color& color);  ///< colour and depth of the whole target
    static void ClearDepth();
};

}  // namespace engine
