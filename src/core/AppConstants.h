#pragma once
#include <array>
#include <cstdint>

#include "core/Common.h"
#include "engine/base/Math.h"

namespace fg {

/// What a physics query looks for.
enum class LayerKind { OSO, OSO_Fight, OSO_Fight_ThrowItem };

/// Values that several parts of the game share.
class AppConstants {
  public:
    /// The colours that players choose from, for their teams among others.
    static constexpr std::array<Color, 10> kPalette{{
        {1.0f, 0.1419f, 0.0f},
        {0.0f, 0.3944f, 0.0f},
        {1.0f, 0.8102f, 0.0f},
        {0.3638f, 1.0f, 0.0f},
        {0.0f, 1.0f, 0.8368f},
        {0.612f, 0.0f, 1.0f},
        {1.0f, 0.0f, 0.9014f},
        {0.8677f, 0.9177f, 0.9434f},
        {0.2691f, 0.2715f, 0.3019f},
        {1.0f, 0.4575f, 0.8149f},
    }};

    /// Of the players' side, on the maps that we make and in their pictures.
    static constexpr Color kPlayersColor{0.165f, 0.502f, 0.929f, 1};
    /// Of what belongs to no known side.
    static constexpr Color kNobodysColor{0.6f, 0.6f, 0.6f, 1};

    /// For the queries of engine::Physics. An unknown kind is logged and counts as OSO.
    static uint32_t GetLayerMask(LayerKind kind);
};

}  // namespace fg
