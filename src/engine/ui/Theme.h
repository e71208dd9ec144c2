#pragma once
#include <map>
#include <string>
#include <unordered_map>

#include "engine/base/Service.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/text/Font.h"

namespace engine {

struct OutlineItem;

/// A colour that is written as #rrggbb, #rrggbbaa or as a name of the theme.
struct ThemeColor : Color {
    ThemeColor() = default;
    ThemeColor(const Color& color) : Color(color) {}
};
bool ReadValue(std::string_view text, ThemeColor& out);

/// How the whole interface looks: colours, fonts and sprites by name, from assets/ui/theme.txt.
class Theme : public Service<Theme> {
  public:
    Theme();
    ~Theme();

    const Color* FindColor(std::string_view name) const;
    /// The regular one for an unknown name.
    Font& FindFont(std::string_view name);
    /// "sword", "heart": the character that the symbol has in every font; 0 when there is none.
    char32_t FindIcon(std::string_view name) const;

    /// A name of the theme, "icon/NAME", "model/NAME" for a picture of that model, "model/NAME@COLOUR" when its owner
    /// isn't of the colour "team", or the path of a picture in the assets ("ui/Map.png"). Null, and logged once, when
    /// there is none.
    SpritePtr FindSprite(const std::string& name);
    /// The model that such a picture of the theme shows (`Img_Bank model=tutorial/Bank`); null when it shows none.
    const std::string* FindModel(const std::string& name) const;

  private:
    void Read(const std::vector<OutlineItem>& items);
    void ReadIcons();
    std::shared_ptr<Sprite> ReadSprite(const OutlineItem& item);
    SpritePtr MakeSprite(const std::string& name) const;

    std::map<std::string, Color, std::less<>> colors_;
    std::map<std::string, std::unique_ptr<Font>, std::less<>> fonts_;
    std::unordered_map<std::string, char32_t> icons_;
    std::unordered_map<std::string, SpritePtr> sprites_;
    std::unordered_map<std::string, std::string> models_;  ///< of the sprites that are painted when they are asked for
};

}  // namespace engine
