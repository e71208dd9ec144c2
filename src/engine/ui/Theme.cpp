/*
 * Reads the colours, fonts, icons and sprites of the interface from two text files when the theme
 * is made, and hands them out by name. Sprites written out in the file are built at once. Model
 * pictures, single icons and image files are left to MakeSprite, which FindSprite calls when it is
 * first asked for such a name; it keeps the result for later calls.
 */
#include "engine/ui/Theme.h"

#include <charconv>

#include "engine/base/Outline.h"
#include "engine/files/Assets.h"
#include "engine/graphics/Texture.h"
#include "engine/model/ModelPictures.h"

namespace engine {
namespace {

constexpr std::string_view kIconPrefix = "icon/";
constexpr std::string_view kModelPrefix = "model/";
constexpr char kOwner = '@';
constexpr int kModelPixels = 256, kLargeModelPixels = 640;

// A file that can't be read gives no items, as an empty one does.
std::vector<OutlineItem> ReadAsset(const std::string& path) {
    std::vector<OutlineItem> items;
    if (std::optional<std::string> text = Assets::Read(path))
        Guarded("theme", [&] { items = ParseOutline(*text, path); });
    return items;
}

// An absent field leaves the value as it was, so the caller's defaults hold.
template <class Value>
void ReadField(const OutlineItem& item, std::string_view name, Value& out) {
    const std::string* text = item.FindField(name);
    if (text && !ReadValue(*text, out)) Log::Error("theme:{}: {}: can't read '{}'", item.line, name, *text);
}

std::unique_ptr<Font> ReadFont(const OutlineItem& item) {
    std::vector<Font::File> files;
    for (const OutlineItem& file : item.children) {
        files.push_back({file.word});
        ReadField(file, "bolder", files.back().bolder);
    }
    return std::make_unique<Font>(files);
}

Sprite::Layer ReadLayer(const OutlineItem& item) {
    Sprite::Layer layer;
    ThemeColor top, bottom, border;
    ReadField(item, "color", top);
    // So a layer with just a color is even, while top or bottom replaces only its own end.
    bottom = top;
    ReadField(item, "top", top);
    ReadField(item, "bottom", bottom);
    ReadField(item, "borderColor", border);
    ReadField(item, "inset", layer.inset);
    ReadField(item, "radius", layer.radius);
    ReadField(item, "border", layer.border);
    ReadField(item, "softness", layer.softness);
    layer.top = top;
    layer.bottom = bottom;
    layer.borderColor = border;
    return layer;
}

}  // namespace

bool ReadValue(std::string_view text, ThemeColor& out) {
    const Color* known = Theme::Exists() ? Theme::Get().FindColor(text) : nullptr;
    // The cast chooses the reader for plain colours; without it this function would call itself
    // without end.
    if (!known) return ReadValue(text, static_cast<Color&>(out));
    out = *known;
    return true;
}

Theme::Theme() {
    // Icons come first, because ReadSprite turns an icon's name into its character at once, not
    // when it is shown.
    ReadIcons();
    Read(ReadAsset("ui/theme.txt"));
    // FindFont relies on there being at least one font.
    if (fonts_.empty()) fonts_["regular"] = std::make_unique<Font>(std::vector<Font::File>());
}

Theme::~Theme() = default;

void Theme::ReadIcons() {
    for (const OutlineItem& item : ReadAsset("ui/icons.txt")) {
        // Zero is also what FindIcon returns for an unknown name. The value is hexadecimal, so 41
        // becomes 65, and one that can't be parsed leaves the zero.
        uint32_t character = 0;
        if (item.values.size() == 1)
            std::from_chars(item.values[0].data(), item.values[0].data() + item.values[0].size(), character, 16);
        icons_[item.word] = character;
    }
}

void Theme::Read(const std::vector<OutlineItem>& items) {
    for (const OutlineItem& item : items) {
        for (const OutlineItem& entry : item.children) {
            if (item.word == "Colors") {
                ThemeColor color;
                if (entry.values.size() != 1 || !ReadValue(entry.values[0], color))
                    Log::Error("theme:{}: no colour", entry.line);
                colors_[entry.word] = color;
            } else if (item.word == "Fonts") {
                fonts_[entry.word] = ReadFont(entry);
            } else if (item.word == "Sprites") {
                if (const std::string* model = entry.FindField("model")) {
                    // Only the model is noted. The name stays out of sprites_ here, so that
                    // FindSprite goes on to MakeSprite, which gets the picture.
                    models_[entry.word] = *model;
                } else {
                    sprites_[entry.word] = ReadSprite(entry);
                }
            } else {
                Log::Error("theme:{}: what is '{}'?", item.line, item.word);
            }
        }
    }
}

std::shared_ptr<Sprite> Theme::ReadSprite(const OutlineItem& item) {
    auto sprite = std::make_shared<Sprite>();
    sprite->name = item.word;
    if (const std::string* icon = item.FindField("icon")) sprite->symbol = FindIcon(*icon);
    for (const OutlineItem& child : item.children) {
        if (child.word == "Layer") {
            sprite->layers.push_back(ReadLayer(child));
        } else if (child.word == "hover") {
            // A state is written like a sprite of its own and read by the same function. Picture
            // looks one level deep, so states within a state aren't shown.
            sprite->hover = ReadSprite(child);
        } else if (child.word == "pressed") {
            sprite->pressed = ReadSprite(child);
        } else if (child.word == "disabled") {
            sprite->disabled = ReadSprite(child);
        } else {
            Log::Error("theme:{}: a sprite has no '{}'", child.line, child.word);
        }
    }
    return sprite;
}

const Color* Theme::FindColor(std::string_view name) const {
    auto found = colors_.find(name);
    return found == colors_.end() ? nullptr : &found->second;
}

Font& Theme::FindFont(std::string_view name) {
    auto found = fonts_.find(name);
    // First the name, then the regular font, then whichever there is, so that a caller gets a font
    // for any name.
    if (found == fonts_.end()) found = fonts_.find("regular");
    return found == fonts_.end() ? *fonts_.begin()->second : *found->second;
}

char32_t Theme::FindIcon(std::string_view name) const {
    auto found = icons_.find(std::string(name));
    return found == icons_.end() ? 0 : found->second;
}

SpritePtr Theme::FindSprite(const std::string& name) {
    auto known = sprites_.find(name);
    if (known != sprites_.end()) return known->second;
    SpritePtr sprite = MakeSprite(name);
    if (!sprite) Log::Error("no sprite '{}'", name);
    // A null is kept as well, so a wrong name is logged once and not at each use. A model's
    // picture must therefore be available at the first call.
    return sprites_[name] = sprite;
}

const std::string* Theme::FindModel(const std::string& name) const {
    const auto found = models_.find(name);
    return found == models_.end() ? nullptr : &found->second;
}

SpritePtr Theme::MakeSprite(const std::string& name) const {
    auto sprite = std::make_shared<Sprite>();
    sprite->name = name;
    if (name.starts_with(kIconPrefix)) {
        sprite->symbol = FindIcon(std::string_view(name).substr(kIconPrefix.size()));
        return sprite->symbol ? sprite : nullptr;
    }
    const std::string* model = FindModel(name);
    const Color* team = FindColor("team");
    if (model && ModelPictures::Exists())
        sprite->texture = Service<ModelPictures>::Get().Get(*model, team ? *team : Color(), kLargeModelPixels);
    if (name.starts_with(kModelPrefix) && ModelPictures::Exists()) {
        // In "model/tank@red" the sign is at 10, so the four characters from 6, "tank", are the
        // model and "red" is the colour to look up. Without the sign the model's name runs to the
        // end and the team's colour is taken. A colour that isn't known gives way to a default
        // one.
        const size_t end = std::min(name.find(kOwner), name.size());
        const Color* owner = end < name.size() ? FindColor(name.substr(end + 1)) : team;
        sprite->texture = Service<ModelPictures>::Get().Get(name.substr(kModelPrefix.size(), end - kModelPrefix.size()),
                                                            owner ? *owner : Color(), kModelPixels);
    }
    if (name.ends_with(".png") || name.ends_with(".jpg")) sprite->texture = Texture::Load(name);
    return sprite->texture ? sprite : nullptr;
}

}  // namespace engine
