/*
 * Shows one save as a row and passes it to whoever listens to the row's buttons. The cell owns its
 * SaveRecord; Refresh() fills the name, times and picture from it, and OnClick() hands it to
 * listeners by reference. A listener that needs the save after the cell may be gone has to copy
 * it.
 */
#include "dialogs/saves/SaveCell.h"

#include "core/FGToolUtil.h"
#include "engine/graphics/Image.h"
#include "engine/graphics/Texture.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Theme.h"
#include "engine/ui/text/Text.h"
#include "ui/widget/FGButton.h"
#include "ui/widget/Widgets.h"

namespace fg {
namespace {

/// When it was saved, and how far a game had come by then.
std::string TimesOf(const SaveRecord& save) {
    const std::string date = FGToolUtil::FormatTime(save.date, "Saves/Date");
    const float time = save.desc.save_gametime();
    // A save without game time, such as 0, shows the date alone.
    return time > 0 ? date + "     <icon=clock> " + FGToolUtil::FormatMinSec(time) : date;
}

}  // namespace

SaveCell::SaveCell(const std::string& templateName, SaveRecord save) : ListCell(templateName), save_(std::move(save)) {
    // Reads the member, because the parameter `save` has been moved from by now.
    root_.SetName(save_.name);
}

void SaveCell::OnClick(std::string_view path, Callback<const SaveRecord&> listener) {
    ButtonAt(root_, path).AddListener(this, [this, listener = std::move(listener)] { listener(save_); });
}

void SaveCell::Refresh() {
    Widget<Text>(root_, "NameTF").SetText(save_.DisplayName());
    Widget<Text>(root_, "DateTF").SetText(TimesOf(save_));
    std::optional<Image> screenshot = save_.Screenshot();
    // The image is moved into the texture, which avoids a copy of its pixels. A save without a
    // screenshot gets the map icon.
    Widget<Picture>(root_, "Img_Preview")
        .SetSprite(screenshot ? MakeSprite(std::make_shared<Texture>(std::move(*screenshot),
                                                                     Texture::Settings{.hasMipmaps = true}))
                              : Theme::Get().FindSprite("icon/map"));
}

}  // namespace fg
