#pragma once
#include <memory>
#include <unordered_map>

#include "engine/graphics/Texture.h"
#include "engine/ui/text/Font.h"

namespace engine {

/// One texture with every glyph that has been shown, drawn at the very size at which it is seen. It grows as needed.
class GlyphAtlas {
  public:
    struct Entry {
        IVec2 corner{0};  ///< texels
        IVec2 size{0};    ///< texels and pixels; zero for a blank
        IVec2 offset{0};  ///< pixels from the pen to the bottom left corner
    };

    GlyphAtlas();

    /// `pen` is a place in pixels, of which the part behind the point counts.
    Entry Find(Font& font, const Font::Glyph& glyph, float pixels, float pen, float outline);
    const std::shared_ptr<Texture>& Picture() const { return texture_; }

    /// Counts how often it ran full and began anew: entries of before are worth nothing then.
    int Generation() const { return generation_; }

  private:
    struct Key {
        const Font* font;
        uint32_t face, index, pixels, shift, outline;
        bool operator==(const Key&) const = default;
    };
    struct KeyHash {
        size_t operator()(const Key& key) const;
    };

    bool Reserve(IVec2 size, IVec2& corner);
    void Grow();
    void Clear();

    std::shared_ptr<Texture> texture_;
    std::unordered_map<Key, Entry, KeyHash> entries_;
    IVec2 size_;
    int rowStart_ = 0, rowHeight_ = 0, rowEnd_ = 0;  // the shelf that is being filled
    int generation_ = 0;
};

}  // namespace engine
