#include "dialogs/campaign/MapInfoPanel.h"

#include "data/meta/FGCommonUtil.h"
#include "dialogs/files/MapPicture.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Theme.h"
#include "engine/ui/text/Text.h"
#include "services/maps/MapProjectRecord.h"
#include "ui/widget/Widgets.h"

namespace fg {

void MapInfoPanel::Show(Node& panel, const MapProjectRecord& map, const std::string& author) {
    SpritePtr picture = ReadMapPicture(map);
    Widget<Picture>(panel, "Data/Preview/Map").SetSprite(picture ? picture : Theme::Get().FindSprite("icon/map"));
    Widget<Text>(panel, "Data/Title/TF").SetText(map.DisplayName());
    const std::string kind = map.DisplayKind() + "   " + map.DisplaySize();
    Widget<Text>(panel, "Data/FactsTF").SetText(author.empty() ? kind : kind + "   " + author);
    Widget<Text>(panel, "Data/Desc/Viewport/Content/TF").SetText(FGCommonUtil::NameOrDefault(map.DisplayDesc()));
}

}  // namespace fg
