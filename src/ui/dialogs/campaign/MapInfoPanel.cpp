#include "ui/dialogs/campaign/MapInfoPanel.h"

#include "core/FGCommonUtil.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Theme.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/text/Texts.h"
#include "services/MapProjectRecord.h"
#include "ui/dialogs/files/MapPicture.h"
#include "ui/framework/widget/Widgets.h"

namespace fg {
namespace {

/// Texts of the game's own maps are keys of the text table.
std::string InPlayersLanguage(const std::string& text) {
    return Texts::Get().Has(text) ? Texts::Get().Find(text) : text;
}

}  // namespace

void MapInfoPanel::Show(Node& panel, const MapProjectRecord& map) {
    SpritePtr picture = ReadMapPicture(map);
    Widget<Picture>(panel, "Data/Preview/Map").SetSprite(picture ? picture : Theme::Get().FindSprite("icon/map"));
    Widget<Text>(panel, "Data/Title/TF").SetText(map.DisplayName());
    Widget<Text>(panel, "Data/Desc/TF").SetText(FGCommonUtil::NameOrDefault(InPlayersLanguage(map.desc.desc())));
}

}  // namespace fg
