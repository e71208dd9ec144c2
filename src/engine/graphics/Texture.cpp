/*
 * Keeps pictures on the CPU and brings them to the GPU when they are bound. SetPart and SetImage
 * only change image_ and note what is out of date: a range of rows, or everything with
 * mustRemake_. Bind then has Send upload just that and clear the notes; both are const, as they
 * touch only the mutable GPU side. Load lets all who ask for a path share one texture.
 */
#include "engine/graphics/Texture.h"

#include "engine/files/Assets.h"
#include "engine/graphics/Gl.h"

namespace engine {

Texture::Texture(Image image, Settings settings) : size_(image.size), image_(std::move(image)), settings_(settings) {}

Texture::Texture(IVec2 size, std::vector<Vec4> numbers) : size_(size), numbers_(std::move(numbers)) {
    // glTexImage2D reads as many as the size says, whatever the vector holds, so the two must
    // agree.
    numbers_.resize(static_cast<size_t>(size.x) * size.y);
}

Texture::~Texture() {
    if (handle_) glDeleteTextures(1, &handle_);
}

std::shared_ptr<Texture> Texture::Load(const std::string& path) {
    // Weak, so that a texture goes with its last user; the next Load of its path then reads the
    // file again.
    static std::unordered_map<std::string, std::weak_ptr<Texture>> known;
    std::weak_ptr<Texture>& entry = known[path];
    if (std::shared_ptr<Texture> texture = entry.lock()) return texture;

    std::optional<std::string> file = Assets::Read(path);
    std::optional<Image> image = file ? Image::Decode(*file, path) : std::nullopt;
    if (!image) return nullptr;
    auto texture = std::make_shared<Texture>(std::move(*image), Settings{.hasMipmaps = true});
    texture->SetName(path);
    entry = texture;
    return texture;
}

const Texture& Texture::White() {
    static const Texture& white = *new Texture(Image({1, 1}, Color{}));  // lives as long as the program
    return white;
}

void Texture::SetPart(IVec2 bottomLeft, const Image& part) {
    if (part.IsEmpty()) return;
    for (int y = 0; y < part.size.y; ++y) {
        std::memcpy(image_.At(bottomLeft.x, bottomLeft.y + y), part.At(0, y), static_cast<size_t>(part.size.x) * 4);
    }
    // A range whose last row lies before its first is empty, and its first row must not count, or
    // every range would begin at 0. Rows 5 to 8 and then 20 to 21 make 5 to 21, with those between
    // sent along.
    bool isFirst = lastChangedRow_ < firstChangedRow_;
    firstChangedRow_ = isFirst ? bottomLeft.y : std::min(firstChangedRow_, bottomLeft.y);
    lastChangedRow_ = std::max(lastChangedRow_, bottomLeft.y + part.size.y - 1);
}

void Texture::SetImage(Image image) {
    size_ = image.size;
    image_ = std::move(image);
    // The new size may differ, so the storage on the GPU must be made again, not just filled.
    mustRemake_ = true;
}

void Texture::Bind(int unit) const {
    glActiveTexture(GL_TEXTURE0 + static_cast<unsigned>(unit));
    if (!handle_) glGenTextures(1, &handle_);
    glBindTexture(GL_TEXTURE_2D, handle_);
    Send();
}

void Texture::Send() const {
    bool isWhole = mustRemake_;
    if (!isWhole && lastChangedRow_ < firstChangedRow_) return;
    mustRemake_ = false;
    if (isWhole) {
        if (numbers_.empty()) {
            // Without pixels this still sets storage aside.
            const void* data = image_.IsEmpty() ? nullptr : image_.pixels.data();
            glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, size_.x, size_.y, 0, GL_RGBA, GL_UNSIGNED_BYTE, data);
        } else {
            glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA32F, size_.x, size_.y, 0, GL_RGBA, GL_FLOAT, numbers_.data());
        }
        // ES 3 by itself can't blend 32-bit floats, so numbers are always read one by one.
        bool isSmooth = settings_.isSmooth && numbers_.empty();
        int wrap = settings_.isRepeated ? GL_REPEAT : GL_CLAMP_TO_EDGE;
        int larger = isSmooth ? GL_LINEAR : GL_NEAREST;
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, settings_.hasMipmaps ? GL_LINEAR_MIPMAP_LINEAR : larger);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, larger);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, wrap);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, wrap);
    } else {
        // Whole rows, as these lie one behind the other in image_: for rows 5 to 8 it is 4 rows
        // from the start of row 5.
        glTexSubImage2D(GL_TEXTURE_2D, 0, 0, firstChangedRow_, size_.x, lastChangedRow_ - firstChangedRow_ + 1, GL_RGBA,
                        GL_UNSIGNED_BYTE, image_.At(0, firstChangedRow_));
    }
    // The smaller levels are made from the largest, so they would show the old picture otherwise.
    if (settings_.hasMipmaps) glGenerateMipmap(GL_TEXTURE_2D);
    firstChangedRow_ = 0;
    lastChangedRow_ = -1;
}

bool ReadValue(std::string_view text, std::shared_ptr<const Texture>& out) {
    // What `out` held before is gone even when loading fails.
    out = Texture::Load(std::string(text));
    return out != nullptr;
}

}  // namespace engine
