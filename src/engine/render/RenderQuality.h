#pragma once
#include <cstddef>
#include <iterator>

namespace engine {

/// What is asked of the GPU.
struct RenderQuality {
    int samples = 4;          ///< a pixel, for smooth edges; 0 for none
    int shadowPixels = 2048;  ///< of the shadow map, a side; 0 for no shadows
    float coarseBelow = 50;   ///< pixels: lower figures are shown by their coarse form
    float sharpness = 1;      ///< pixels of the scene for one of the screen, a side
};

/// As good as the machine can: goes a level down while pictures take too long, and tries the better one again after a
/// calm while, each time after a longer one.
class QualityChoice {
  public:
    static constexpr RenderQuality kLevels[] = {
        {4, 2048, 50}, {4, 1024, 100}, {0, 1024, 100}, {0, 1024, 100, 0.7f}};  ///< the best first

    const RenderQuality& Now() const { return kLevels[level_]; }
    /// For a processor that does the work of a GPU; only there the last level is for.
    void BeginLow() { level_ = lowest_ = std::size(kLevels) - 1; }
    /// Real seconds from the beginning of a picture until the screen has taken it.
    void OnPicture(float seconds);

  private:
    size_t level_ = 0, lowest_ = std::size(kLevels) - 2;
    float slow_ = 0;    // seconds, lately
    float calm_ = 0;    // seconds since the last slow picture or change
    float pause_ = 15;  // doubled before it is used
};

}  // namespace engine
