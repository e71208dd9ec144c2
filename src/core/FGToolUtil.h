#pragma once
#include <string>
#include <vector>

#include "core/Common.h"
#include "engine/base/Math.h"
#include "engine/base/Random.h"

namespace engine {
class Camera;
}

namespace fg {

/// Small things that many need.
class FGToolUtil {
  public:
    /// "02:05"; a part of a second counts as a whole one.
    static std::string FormatMinSec(float seconds);

    /// What the camera sees, without the interface, as a JPEG of this width; empty without a GPU.
    static std::string CaptureCameraJpg(Camera& camera, int width);

    /// So many of A to Z and 0 to 9.
    static std::string RandomText(int length);
    /// Bright enough to be told from others.
    static Color RandomColor();
    /// An id that no other object, map or player has, on this machine or another: lower-case hexadecimal.
    static std::string NewId();

    /// What a default item is when there are none.
    template <class Item>
    static Item RandomItem(const std::vector<Item>& items) {
        return items.empty() ? Item() : items[Random::Get().Index(static_cast<int>(items.size()))];
    }
    template <class Item>
    static void Shuffle(std::vector<Item>& items) {
        for (size_t i = items.size(); i > 1; --i)
            std::swap(items[i - 1], items[Random::Get().Index(static_cast<int>(i))]);
    }
    /// 0 to count - 1 in an order that changes now and then: for looking at things at random, every frame. Read it at
    /// once; the next call may change it.
    static const std::vector<int>& GetShuffled(int count);
};

}  // namespace fg
