/*
 * Looks characters up in a list of FreeType faces, in the order of the files, and renders their
 * glyphs to coverage bitmaps. Find settles the face, index and advance of a character once and
 * keeps them; Draw takes such a glyph and renders it anew at each call. If no file could be read,
 * glyphs and bitmaps come out empty.
 */
#include "engine/ui/text/Font.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_GLYPH_H
#include FT_OUTLINE_H
#include FT_STROKER_H

namespace engine {

struct Font::Faces {
    Faces() { FT_Init_FreeType(&library); }
    ~Faces() {
        for (FT_Face face : all) FT_Done_Face(face);
        FT_Done_FreeType(library);
    }
    Faces(const Faces&) = delete;
    Faces& operator=(const Faces&) = delete;

    FT_Library library = nullptr;
    std::vector<FT_Face> all;
    // Runs parallel to `all`; Glyph::face is an index into both.
    std::vector<float> bolder;
};

Font::Font(const std::vector<File>& files) : faces_(std::make_unique<Faces>()) {
    for (const File& file : files) {
        FT_Face face = nullptr;
        // A face with bitmaps only opens without an error but can't be scaled, so it is closed
        // again.
        if (FT_New_Face(faces_->library, file.path.c_str(), 0, &face) != 0 || !FT_IS_SCALABLE(face)) {
            if (face) FT_Done_Face(face);
            Log::Error("can't read the font {}", file.path);
            continue;
        }
        faces_->all.push_back(face);
        faces_->bolder.push_back(file.bolder);
    }
    if (faces_->all.empty()) return;
    FT_Face first = faces_->all[0];
    ascent_ = static_cast<float>(first->ascender) / first->units_per_EM;
    // FreeType gives the descender as a negative number below the baseline, hence the sign.
    descent_ = static_cast<float>(-first->descender) / first->units_per_EM;
}

// Stands here because unique_ptr needs the complete Faces to delete it.
Font::~Font() = default;

const Font::Glyph& Font::Find(char32_t character) {
    // References into an unordered_map survive later insertions, so callers may keep the glyph,
    // and the nested call for tabs can't invalidate it.
    auto [place, isNew] = glyphs_.try_emplace(character);
    Glyph& glyph = place->second;
    if (!isNew || faces_->all.empty()) return glyph;
    if (character == '\t') {  // fonts have a box for it
        constexpr float kSpaces = 4;
        glyph = Find(' ');
        glyph.advance *= kSpaces;
        return glyph;
    }
    for (size_t i = 0; i < faces_->all.size() && glyph.index == 0; ++i) {
        glyph.face = static_cast<int>(i);
        glyph.index = FT_Get_Char_Index(faces_->all[i], character);
    }
    if (glyph.index == 0) glyph.face = 0;  // its box for unknown characters
    FT_Face face = faces_->all[glyph.face];
    // Unscaled metrics are in font units: 1024 of 2048 per em gives an advance of 0.5.
    if (FT_Load_Glyph(face, glyph.index, FT_LOAD_NO_SCALE) == 0)
        glyph.advance = static_cast<float>(face->glyph->metrics.horiAdvance) / face->units_per_EM;
    return glyph;
}

Font::Bitmap Font::Draw(const Glyph& glyph, float pixels, float shift, float outline) const {
    Bitmap bitmap;
    if (faces_->all.empty()) return bitmap;
    FT_Face face = faces_->all[glyph.face];
    // FreeType counts in 64ths, and at 72 dpi a point is a pixel: 18.5 pixels are passed as 1184.
    FT_Set_Char_Size(face, 0, std::lround(pixels * 64), 72, 72);
    if (FT_Load_Glyph(face, glyph.index, FT_LOAD_TARGET_LIGHT | FT_LOAD_NO_BITMAP) != 0) return bitmap;
    if (float bolder = faces_->bolder[glyph.face]; bolder > 0 && face->glyph->format == FT_GLYPH_FORMAT_OUTLINE) {
        FT_Pos strength = std::lround(bolder * pixels * 64);
        FT_Outline_Embolden(&face->glyph->outline, strength);
        // Emboldening grows the outline to the right and up; half of that back keeps the letter
        // centred.
        FT_Outline_Translate(&face->glyph->outline, -strength / 2, -strength / 2);
    }
    FT_Glyph drawn = nullptr;
    if (FT_Get_Glyph(face->glyph, &drawn) != 0) return bitmap;
    if (outline > 0) {
        FT_Stroker stroker = nullptr;
        FT_Stroker_New(faces_->library, &stroker);
        FT_Stroker_Set(stroker, std::lround(outline * 64), FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND, 0);
        // Replaces the glyph by its outer border, which renders as a filled, thicker letter.
        FT_Glyph_StrokeBorder(&drawn, stroker, 0, 1);
        FT_Stroker_Done(stroker);
    }
    FT_Vector origin{std::lround(shift * 64), 0};
    if (FT_Glyph_To_Bitmap(&drawn, FT_RENDER_MODE_NORMAL, &origin, 1) == 0) {
        auto* rendered = reinterpret_cast<FT_BitmapGlyph>(drawn);
        bitmap.width = static_cast<int>(rendered->bitmap.width);
        bitmap.height = static_cast<int>(rendered->bitmap.rows);
        bitmap.left = rendered->left;
        bitmap.bottom = rendered->top - bitmap.height;
        bitmap.coverage.resize(static_cast<size_t>(bitmap.width) * bitmap.height);
        // FreeType's rows come from the top down and may be padded to the pitch, so they are
        // copied one by one in reverse order.
        for (int y = 0; y < bitmap.height; ++y) {
            const uint8_t* row = rendered->bitmap.buffer + static_cast<ptrdiff_t>(y) * rendered->bitmap.pitch;
            std::copy_n(row, bitmap.width, &bitmap.coverage[static_cast<size_t>(bitmap.height - 1 - y) * bitmap.width]);
        }
    }
    FT_Done_Glyph(drawn);
    return bitmap;
}

}  // namespace engine
