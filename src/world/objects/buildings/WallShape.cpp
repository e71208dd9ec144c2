#include "world/objects/buildings/WallShape.h"

namespace fg {

WallShape WallShape::Join(uint32_t sides) {
    constexpr uint32_t kSidesOfPiece[] = {0b1010, 0b1000, 0b1011, 0b1111, 0b1001};
    for (int turns = 0; turns < 4; ++turns) {
        for (int piece = 0; piece < 5; ++piece) {
            const uint32_t turned = kSidesOfPiece[piece] << turns;
            if (((turned | turned >> 4) & 0b1111) == sides) return {piece + 1, turns * 90.0f};
        }
    }
    return {1, 0};  // alone
}

}  // namespace fg
