/*
 * Reads the frame buffer back without holding up the drawing: the constructor has the GPU copy the
 * pixels into a buffer and puts a fence behind that, HasCome asks the fence, and Take maps the
 * buffer and copies it out.
 */
#include "engine/graphics/PendingImage.h"

#include "engine/graphics/Gl.h"

namespace engine {

PendingImage::PendingImage(IVec2 size) : size_(size) {
    glGenBuffers(1, &buffer_);
    glBindBuffer(GL_PIXEL_PACK_BUFFER, buffer_);
    glBufferData(GL_PIXEL_PACK_BUFFER, GLsizeiptr{4} * size.x * size.y, nullptr, GL_STREAM_READ);
    glPixelStorei(GL_PACK_ALIGNMENT, 1);
    // With a pack buffer bound, the null is an offset into it, so nothing has to wait for the
    // pixels here.
    glReadPixels(0, 0, size.x, size.y, GL_RGBA, GL_UNSIGNED_BYTE, nullptr);
    glBindBuffer(GL_PIXEL_PACK_BUFFER, 0);
    fence_ = glFenceSync(GL_SYNC_GPU_COMMANDS_COMPLETE, 0);
}

PendingImage::~PendingImage() {
    if (buffer_) glDeleteBuffers(1, &buffer_);
    if (fence_) glDeleteSync(static_cast<GLsync>(fence_));
}

bool PendingImage::HasCome() const {
    // A timeout of 0 only asks. The flush sends the fence on its way, or it might never be
    // reached.
    return glClientWaitSync(static_cast<GLsync>(fence_), GL_SYNC_FLUSH_COMMANDS_BIT, 0) != GL_TIMEOUT_EXPIRED;
}

Image PendingImage::Take() {
    Image image(size_);
    const auto bytes = static_cast<GLsizeiptr>(image.pixels.size());
    glBindBuffer(GL_PIXEL_PACK_BUFFER, buffer_);
    if (const void* pixels = glMapBufferRange(GL_PIXEL_PACK_BUFFER, 0, bytes, GL_MAP_READ_BIT)) {
        std::copy_n(static_cast<const uint8_t*>(pixels), bytes, image.pixels.data());
        glUnmapBuffer(GL_PIXEL_PACK_BUFFER);
    }
    glBindBuffer(GL_PIXEL_PACK_BUFFER, 0);
    return image;
}

}  // namespace engine
