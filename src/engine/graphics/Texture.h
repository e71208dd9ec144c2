#pragma once
#include <memory>
#include <string>
#include <string_view>

#include "engine/graphics/Image.h"

namespace engine {

/// A picture for the GPU. Its pixels stay on the CPU too, so it can be made and changed without any GPU; they are sent
/// when it is next drawn with. u and v begin at the bottom left.
class Texture {
  public:
    struct Settings {
        bool isSmooth = true;     ///< else pixels are square
        bool isRepeated = false;  ///< beyond 0 to 1; else the edge goes on
        bool hasMipmaps = false;  ///< for what is seen much smaller than it is
    };

    explicit Texture(Image image) : Texture(std::move(image), Settings{}) {}
    Texture(Image image, Settings settings);
    /// Numbers for shaders, `size.x * size.y` of them, read with texelFetch.
    Texture(IVec2 size, std::vector<Vec4> numbers);
    ~Texture();
    Texture(const Texture&) = delete;
    Texture& operator=(const Texture&) = delete;

    /// The shared texture of a PNG or JPEG in the assets: "ui/Coin.png"; null, and logged, when there is none.
    static std::shared_ptr<Texture> Load(const std::string& path);
    /// One white pixel, for what has no picture.
    static const Texture& White();

    IVec2 Size() const { return size_; }
    /// Empty for numbers and for what was drawn by the GPU.
    const Image& Pixels() const { return image_; }
    /// The path it was loaded from, or what it was called.
    const std::string& Name() const { return name_; }
    void SetName(std::string name) { name_ = std::move(name); }

    /// Replaces a part, as glyph atlases do; the image must lie inside.
    void SetPart(IVec2 bottomLeft, const Image& part);
    void SetImage(Image image);

    /// For shaders: only with a GPU.
    void Bind(int unit) const;

  private:
    friend class RenderTarget;
    Texture() = default;
    void Send() const;

    std::string name_;
    IVec2 size_{0};
    Image image_;
    std::vector<Vec4> numbers_;
    Settings settings_;
    mutable unsigned handle_ = 0;
    mutable int firstChangedRow_ = 0, lastChangedRow_ = -1;
    mutable bool mustRemake_ = true;
};

/// For templates: the path of a picture in the assets.
bool ReadValue(std::string_view text, std::shared_ptr<const Texture>& out);

}  // namespace engine
