/*
 * Draws into textures, with several samples for each pixel where that is wanted. The GL objects
 * are made when frame_ is 0, and Free sets it back to 0 after a change of size or samples, so that
 * the next Begin builds them anew. There are one or two frame buffers: frame_ holds what is
 * sampled, drawn_ takes the drawing. Where they differ, Resolve and ResolveDepth copy from drawn_
 * to frame_; CopyTo, ScaleTo and StartReading do so for the colour by themselves.
 */
#include "engine/graphics/RenderTarget.h"

#include "engine/graphics/Gl.h"
#include "engine/graphics/Window.h"

namespace engine {
namespace {

void MakeTexture(unsigned& handle, unsigned kind, IVec2 size, unsigned format, unsigned type, int filter) {
    // A handle that exists only gets new storage, so whoever holds the texture keeps the same one
    // after a change of size.
    if (!handle) glGenTextures(1, &handle);
    glActiveTexture(GL_TEXTURE0);
    glBindTexture(GL_TEXTURE_2D, handle);
    glTexImage2D(GL_TEXTURE_2D, 0, static_cast<int>(kind), size.x, size.y, 0, format, type, nullptr);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, filter);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, filter);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
}

/// As many as are wanted and the GPU has.
int SamplesFor(int wanted) {
#ifdef __aarch64__
    // There the software GPU of Debian 12 crashes when it draws several with depth; the one of Debian 13 doesn't.
    std::string_view name = reinterpret_cast<const char*>(glGetString(GL_RENDERER));
    if (name.starts_with("llvmpipe")) return 0;
#endif
    int most = 0;
    glGetIntegerv(GL_MAX_SAMPLES, &most);
    return std::min(most, wanted);
}

void MakeBuffer(unsigned& handle, unsigned kind, IVec2 size, int samples, unsigned attachment) {
    if (!handle) glGenRenderbuffers(1, &handle);
    glBindRenderbuffer(GL_RENDERBUFFER, handle);
    glRenderbufferStorageMultisample(GL_RENDERBUFFER, samples, kind, size.x, size.y);
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, attachment, GL_RENDERBUFFER, handle);
}

}  // namespace

RenderTarget::RenderTarget(IVec2 size, Settings settings) : size_(glm::max(size, IVec2(1))), settings_(settings) {
    color_.size_ = depth_.size_ = size_;
}

RenderTarget::~RenderTarget() {
    Free();
}

// Leaves the textures alone: color_ and depth_ own their handles, and Make gives them new storage.
void RenderTarget::Free() {
    // They are equal when there is just one frame buffer, or none; then frame_ alone is deleted
    // below.
    if (drawn_ != frame_) glDeleteFramebuffers(1, &drawn_);
    if (frame_) glDeleteFramebuffers(1, &frame_);
    for (unsigned buffer : {buffers_[0], buffers_[1], plainDepth_}) {
        if (buffer) glDeleteRenderbuffers(1, &buffer);
    }
    frame_ = drawn_ = buffers_[0] = buffers_[1] = plainDepth_ = 0;
}

void RenderTarget::SetSize(IVec2 size) {
    // Done before the comparison, so that asking for 0 x 0 again and again doesn't free a target
    // of 1 x 1.
    size = glm::max(size, IVec2(1));
    if (size == size_) return;
    Free();
    size_ = color_.size_ = depth_.size_ = size;
}

void RenderTarget::SetSamples(int samples) {
    if (samples == settings_.samples) return;
    Free();
    settings_.samples = samples;
}

void RenderTarget::Make() {
    glGenFramebuffers(1, &frame_);
    glBindFramebuffer(GL_FRAMEBUFFER, frame_);
    if (settings_.hasColor) {
        MakeTexture(color_.handle_, GL_RGBA8, size_, GL_RGBA, GL_UNSIGNED_BYTE, GL_LINEAR);
        glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, color_.handle_, 0);
    }
    if (settings_.hasReadableDepth) {
        // ES 3 samples depth without a comparison only with GL_NEAREST. With one, GL_LINEAR can
        // blend the results of neighbouring comparisons into a share.
        int filter = settings_.isDepthComparable ? GL_LINEAR : GL_NEAREST;
        MakeTexture(depth_.handle_, GL_DEPTH_COMPONENT24, size_, GL_DEPTH_COMPONENT, GL_UNSIGNED_INT, filter);
        if (settings_.isDepthComparable) {
            glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_COMPARE_MODE, GL_COMPARE_REF_TO_TEXTURE);
            glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_COMPARE_FUNC, GL_LEQUAL);
        }
        glFramebufferTexture2D(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_TEXTURE_2D, depth_.handle_, 0);
    } else {
        MakeBuffer(plainDepth_, GL_DEPTH_COMPONENT24, size_, 0, GL_DEPTH_ATTACHMENT);
    }
    // Else Texture::Send would send its empty image at the next Bind and so throw away what was
    // drawn.
    color_.mustRemake_ = depth_.mustRemake_ = false;
    drawn_ = frame_;
    // Readable depth beside colour takes a second frame buffer even with 0 samples: after
    // ResolveDepth the copy can be sampled while drawing goes on into drawn_.
    if (settings_.samples || (settings_.hasReadableDepth && settings_.hasColor)) {
        const int samples = SamplesFor(settings_.samples);
        glGenFramebuffers(1, &drawn_);
        glBindFramebuffer(GL_FRAMEBUFFER, drawn_);
        // Both formats are those that frame_ has, as GL demands for resolving samples and for
        // copying depth.
        MakeBuffer(buffers_[0], GL_RGBA8, size_, samples, GL_COLOR_ATTACHMENT0);
        MakeBuffer(buffers_[1], GL_DEPTH_COMPONENT24, size_, samples, GL_DEPTH_ATTACHMENT);
    }
    if (glCheckFramebufferStatus(GL_FRAMEBUFFER) != GL_FRAMEBUFFER_COMPLETE) {
        Log::Error("the GPU can't draw into a target of {} x {} pixels", size_.x, size_.y);
    }
}

void RenderTarget::Begin() {
    if (!frame_) Make();
    glBindFramebuffer(GL_FRAMEBUFFER, drawn_);
    glViewport(0, 0, size_.x, size_.y);
}

void RenderTarget::Copy(unsigned from, unsigned to, IVec2 size, unsigned what) const {
    // The scissor would cut the copy as well. It stays off afterwards.
    glDisable(GL_SCISSOR_TEST);
    glBindFramebuffer(GL_READ_FRAMEBUFFER, from);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, to);
    // Depth can only be copied with GL_NEAREST; ResolveDepth gets that, as its sizes are equal.
    glBlitFramebuffer(0, 0, size_.x, size_.y, 0, 0, size.x, size.y, what, size == size_ ? GL_NEAREST : GL_LINEAR);
    // So after a Resolve between two frame buffers frame_ is bound, and drawing on takes another
    // Begin.
    glBindFramebuffer(GL_FRAMEBUFFER, to);
    glViewport(0, 0, size.x, size.y);
}

void RenderTarget::Resolve() {
    if (drawn_ != frame_) Copy(drawn_, frame_, size_, GL_COLOR_BUFFER_BIT);
}

void RenderTarget::ResolveDepth() {
    if (drawn_ != frame_) Copy(drawn_, frame_, size_, GL_DEPTH_BUFFER_BIT);
}

void RenderTarget::CopyTo(RenderTarget* other) {
    Resolve();
    if (other && !other->frame_) other->Make();
    // For the window it is GL's frame buffer 0.
    Copy(frame_, other ? other->frame_ : 0, other ? other->size_ : Window::Get().Size(), GL_COLOR_BUFFER_BIT);
}

void RenderTarget::ScaleTo(RenderTarget& other) {
    if (size_.x > 2 * other.size_.x) {  // in steps, so that each pixel counts
        // A linear copy blends only four pixels, so steps beyond a half would skip some: 1000 to
        // 200 goes by 500 and 250. Rounding up ends the recursion: 1001 gives 501, and 1001 isn't
        // more than twice that; with 500 it would be, and the inner call would halve without end.
        RenderTarget half((size_ + 1) / 2);
        ScaleTo(half);
        return half.ScaleTo(other);
    }
    if (!frame_) Make();
    Resolve();
    if (!other.frame_) other.Make();
    Copy(frame_, other.frame_, other.size_, GL_COLOR_BUFFER_BIT);
}

PendingImage RenderTarget::StartReading() {
    if (!frame_) Make();
    Resolve();
    // PendingImage reads whatever is bound, and Resolve binds nothing when there is just one frame
    // buffer.
    glBindFramebuffer(GL_FRAMEBUFFER, frame_);
    return PendingImage(size_);
}

}  // namespace engine
