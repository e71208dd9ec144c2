#include "engine/ui/text/GlyphAtlas.h"

namespace engine {
namespace {

constexpr int kFirstSize = 1024;  // and the width for good
constexpr int kLargestSize = 4096;
constexpr int kGap = 1;        // keeps neighbours out of smoothed edges
constexpr int kShifts = 4;     // drawn at quarters of a pixel, so that letters keep their distances
constexpr int kSizeSteps = 4;  // a pixel

}  // namespace

size_t GlyphAtlas::KeyHash::operator()(const Key& key) const {
    size_t hash = reinterpret_cast<size_t>(key.font);
    for (uint32_t part : {key.face, key.index, key.pixels, key.shift, key.outline}) hash = hash * 1000003 ^ part;
    return hash;
}

GlyphAtlas::GlyphAtlas()
    : texture_(std::make_shared<Texture>(Image({kFirstSize, kFirstSize}, {1, 1, 1, 0}))),
      size_(kFirstSize, kFirstSize) {}

GlyphAtlas::Entry GlyphAtlas::Find(Font& font, const Font::Glyph& glyph, float pixels, float pen, float outline) {
    float part = pen - std::floor(pen);
    Key key{&font,
            static_cast<uint32_t>(glyph.face),
            glyph.index,
            static_cast<uint32_t>(std::lround(pixels * kSizeSteps)),
            static_cast<uint32_t>(part * kShifts),
            static_cast<uint32_t>(std::lround(outline * kSizeSteps))};
    auto known = entries_.find(key);
    if (known != entries_.end()) return known->second;

    Font::Bitmap bitmap =
        font.Draw(glyph, static_cast<float>(key.pixels) / kSizeSteps, static_cast<float>(key.shift) / kShifts,
                  static_cast<float>(key.outline) / kSizeSteps);
    Entry entry;
    entry.size = {bitmap.width, bitmap.height};
    entry.offset = {bitmap.left, bitmap.bottom};
    if (bitmap.coverage.empty() || !Reserve(entry.size, entry.corner)) return entries_[key] = Entry();

    Image image(entry.size, {1, 1, 1, 0});
    for (size_t i = 0; i < bitmap.coverage.size(); ++i) image.pixels[4 * i + 3] = bitmap.coverage[i];
    texture_->SetPart(entry.corner, image);
    return entries_[key] = entry;
}

/// Shelves from the bottom up: a glyph goes to the end of the last one, or starts a new one above it.
bool GlyphAtlas::Reserve(IVec2 size, IVec2& corner) {
    if (size.x + kGap > kFirstSize || size.y + kGap > kFirstSize) return false;
    if (rowEnd_ + size.x + kGap > size_.x) {
        rowStart_ += rowHeight_;
        rowEnd_ = rowHeight_ = 0;
    }
    while (rowStart_ + size.y + kGap > size_.y) Grow();
    corner = {rowEnd_, rowStart_};
    rowEnd_ += size.x + kGap;
    rowHeight_ = std::max(rowHeight_, size.y + kGap);
    return true;
}

void GlyphAtlas::Grow() {
    if (size_.y >= kLargestSize) {
        Clear();
        return;
    }
    size_.y *= 2;
    Image larger(size_, {1, 1, 1, 0});
    const Image& old = texture_->Pixels();
    std::copy(old.pixels.begin(), old.pixels.end(), larger.pixels.begin());  // the same width, so the rows stay whole
    texture_->SetImage(std::move(larger));
}

void GlyphAtlas::Clear() {
    entries_.clear();
    rowStart_ = rowEnd_ = rowHeight_ = 0;
    ++generation_;
    texture_->SetImage(Image(size_, {1, 1, 1, 0}));
}

}  // namespace engine
