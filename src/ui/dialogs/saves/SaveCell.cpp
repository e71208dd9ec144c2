#include "ui/dialogs/saves/SaveCell.h"

#include <ctime>

#include "core/pool/FGObjectPool.h"
#include "engine/graphics/Image.h"
#include "engine/graphics/Texture.h"
#include "engine/ui/Picture.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/text/Texts.h"
#include "ui/framework/widget/FGButton.h"
#include "ui/framework/widget/Widgets.h"

namespace fg {
namespace {

std::string LocalTime(std::chrono::system_clock::time_point time) {
    const std::time_t seconds = std::chrono::system_clock::to_time_t(time);
    std::tm parts{};
    localtime_r(&seconds, &parts);
    char text[64];
    return {text, std::strftime(text, sizeof text, Texts::Get().Find("Saves/Date").c_str(), &parts)};
}

}  // namespace

SaveCell::SaveCell(const std::string& templateName, SaveRecord save)
    : save_(std::move(save)), root_(*FGObjectPool::Request(templateName)) {
    root_.SetName(save_.name);
}

void SaveCell::OnClick(std::string_view path, Callback<const SaveRecord&> listener) {
    ButtonAt(root_, path).AddListener(this, [this, listener = std::move(listener)] { listener(save_); });
}

void SaveCell::Refresh() {
    Widget<Text>(root_, "NameTF").SetText(save_.DisplayName());
    Widget<Text>(root_, "DateTF").SetText(LocalTime(save_.date));
    std::optional<Image> screenshot = save_.Screenshot();
    if (screenshot) Widget<Picture>(root_, "Img_Preview").SetTexture(std::make_shared<Texture>(std::move(*screenshot)));
}

}  // namespace fg
