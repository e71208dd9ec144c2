#pragma once
#include <algorithm>
#include <chrono>
#include <string>
#include <string_view>
#include <vector>

#include "core/Common.h"
#include "engine/base/Math.h"
#include "engine/base/Random.h"

namespace engine {
class Camera;
class Node;
class Tween;
}  // namespace engine

namespace fg {

/// Small things that many need.
class FGToolUtil {
  public:
    // The bounds may come in either order.
    static float ClampFloat(float value, float a, float b) { return std::clamp(value, std::min(a, b), std::max(a, b)); }
    static int ClampInt(int value, int a, int b) { return std::clamp(value, std::min(a, b), std::max(a, b)); }

    /// "02:05"; a part of a second counts as a whole one.
    static std::string FormatMinSec(float seconds);
    /// In local time, as an entry of the text table says.
    static std::string FormatTime(std::chrono::system_clock::time_point time, const std::string& formatKey);
    /// Texts of web services may have characters written as \u4f60.
    static std::string UnescapeUnicode(std::string_view text);

    /// Where its parent is, unturned, in its own size.
    static void ResetLocalTransform(Node& node);
    /// Of all that is active below `root` and itself: pictures, texts, sprites and meshes. A null root does nothing.
    static void SetAlphaAll(Node* root, float alpha);
    static std::vector<Tween> FadeAllGraphics(Node* root, float seconds, float alpha);

    /// What the camera sees, without the interface, as a JPEG of this width; empty without a GPU.
    static std::string CaptureCameraJpg(Camera& camera, int width);
    static std::string CaptureMainCameraJpg(int width);  ///< empty without a camera too

    /// So many of A to Z and 0 to 9.
    static std::string RandomText(int length);
    /// Bright enough to be told from others.
    static Color RandomColor();

    /// One of them by chance; a default one when there are none.
    template <class Item>
    static Item RandomItem(const std::vector<Item>& items) {
        return items.empty() ? Item() : items[Random::Get().Index(static_cast<int>(items.size()))];
    }
    template <class Item>
    static void Shuffle(std::vector<Item>& items) {
        for (size_t i = items.size(); i > 1; --i)
            std::swap(items[i - 1], items[Random::Get().Index(static_cast<int>(i))]);
    }
    template <class Item>
    static void ClearArray(std::vector<Item>& items) {
        std::fill(items.begin(), items.end(), Item());
    }
};

}  // namespace fg
