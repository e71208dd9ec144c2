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

SaveCell::SaveCell(const std::string& templateName, SaveRecord save) : ListCell(templateName), save_(std::move(save)) {
    root_.SetName(save_.name);
}

void SaveCell::OnClick(std::string_view path, Callback<const SaveRecord&> listener) {
    ButtonAt(root_, path).AddListener(this, [this, listener = std::move(listener)] { listener(save_); });
}

void SaveCell::Refresh() {
    Widget<Text>(root_, "NameTF").SetText(save_.DisplayName());
    Widget<Text>(root_, "DateTF").SetText(FGToolUtil::FormatTime(save_.date, "Saves/Date"));
    std::optional<Image> screenshot = save_.Screenshot();
    Widget<Picture>(root_, "Img_Preview")
        .SetSprite(screenshot ? MakeSprite(std::make_shared<Texture>(std::move(*screenshot)))
                              : Theme::Get().FindSprite("icon/map"));
}

}  // namespace fg
