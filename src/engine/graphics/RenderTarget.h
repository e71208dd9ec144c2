#pragma once
#include "engine/graphics/PendingImage.h"
#include "engine/graphics/Texture.h"

namespace engine {

/// A picture that the GPU draws into, with a depth buffer. Its GPU side comes with the first Begin.
class RenderTarget {
  public:
    struct Settings {
        int samples = 0;                 ///< for smooth edges; 0 for none, 4 is usual
        bool hasReadableDepth = false;   ///< Depth() can be sampled
        bool isDepthComparable = false;  ///< sampled as a shadow map: the share of the neighbourhood that is lit
        bool hasColor = true;
    };

    explicit RenderTarget(IVec2 size) : RenderTarget(size, Settings{}) {}
    RenderTarget(IVec2 size, Settings settings);
    ~RenderTarget();
    RenderTarget(const RenderTarget&) = delete;
    RenderTarget& operator=(const RenderTarget&) = delete;

    IVec2 Size() const { return size_; }
    void SetSize(IVec2 size);  ///< what was drawn is lost when it changes

    /// What is drawn from now on goes here, until the next target begins. The viewport is the whole target.
    void Begin();

    /// For the next Begin.
    void SetSamples(int samples);

    /// Ends drawing: makes what was drawn readable as a texture.
    void Resolve();
    /// The same for the depth alone; drawing goes on with the next Begin.
    void ResolveDepth();
    /// Onto one without samples, or onto the window for null.
    void CopyTo(RenderTarget* other);
    /// The same for one that may be much smaller.
    void ScaleTo(RenderTarget& other);
    const Texture& Picture() const { return color_; }  ///< after Resolve
    /// The same for whoever keeps it, with all that belongs to it: for materials, sprites, images of the interface.
    static std::shared_ptr<const Texture> PictureOf(const std::shared_ptr<RenderTarget>& target) {
        return {target, &target->color_};
    }
    const Texture& Depth() const { return depth_; }  ///< after Resolve
    /// What has been drawn so far; the target may change and go meanwhile.
    PendingImage StartReading();
    Image Read() { return StartReading().Take(); }  ///< waits for the GPU

  private:
    void Make();
    void Free();
    void Copy(unsigned from, unsigned to, IVec2 size, unsigned what) const;

    IVec2 size_;
    Settings settings_;
    Texture color_, depth_;
    unsigned frame_ = 0;        // what is sampled
    unsigned drawn_ = 0;        // what is drawn into: the same when nobody reads it meanwhile
    unsigned buffers_[2] = {};  // colour and depth of `drawn_` when it isn't the same
    unsigned plainDepth_ = 0;
};

}  // namespace engine
