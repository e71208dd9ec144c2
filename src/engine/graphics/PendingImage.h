#pragma once
#include <utility>

#include "engine/graphics/Image.h"

namespace engine {

/// A picture on its way from the GPU, which goes on drawing meanwhile.
class PendingImage {
  public:
    /// Of the frame buffer that is being read.
    explicit PendingImage(IVec2 size);
    ~PendingImage();
    PendingImage(PendingImage&& other) noexcept
        : size_(other.size_), buffer_(std::exchange(other.buffer_, 0)), fence_(std::exchange(other.fence_, nullptr)) {}
    PendingImage& operator=(PendingImage&&) = delete;

    bool HasCome() const;
    /// Waits for the GPU unless it has come. Only once.
    Image Take();

  private:
    IVec2 size_;
    unsigned buffer_ = 0;
    void* fence_ = nullptr;
};

}  // namespace engine
