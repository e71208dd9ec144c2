#pragma once
#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

namespace engine {

/// A typeface with others that help out for characters it lacks. Measures are fractions of the font size, so a text has
/// the same layout at any scale.
class Font {
  public:
    struct Glyph {
        int face = 0;
        unsigned index = 0;
        float advance = 0;
    };
    /// How much of each pixel a glyph covers, rows from the bottom up.
    struct Bitmap {
        int width = 0, height = 0;
        int left = 0, bottom = 0;  ///< pixels from the pen to the corner
        std::vector<uint8_t> coverage;
    };

    struct File {
        std::string path;
        float bolder = 0;  ///< makes its strokes thicker by this part of the font size, to go with the others
    };

    /// Files that are missing are logged and left out.
    explicit Font(const std::vector<File>& files);
    ~Font();
    Font(const Font&) = delete;
    Font& operator=(const Font&) = delete;

    /// The same for the life of the font.
    const Glyph& Find(char32_t character);
    float Ascent() const { return ascent_; }
    float Descent() const { return descent_; }  ///< positive
    float LineHeight() const { return ascent_ + descent_; }

    /// `shift` moves it right by a part of a pixel; `outline` makes it thicker all around, in pixels.
    Bitmap Draw(const Glyph& glyph, float pixels, float shift, float outline) const;

  private:
    struct Faces;

    std::unique_ptr<Faces> faces_;
    std::unordered_map<char32_t, Glyph> glyphs_;
    float ascent_ = 0.95f;
    float descent_ = 0.25f;
};

}  // namespace engine
