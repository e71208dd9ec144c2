#include "ui/popups/ImageOkDialog.h"

#include "engine/ui/Picture.h"
#include "engine/ui/Theme.h"
#include "ui/dialog/FGDialogManager.h"

namespace fg {

ImageOkDialog::ImageOkDialog(const std::string& sprite, WebPage page) : FGDialog("popups/ImageOk") {
    Child<Picture>("Core/Img").SetSprite(Theme::Get().FindSprite(sprite));
    OnClick("Core/CloseBtn", &ImageOkDialog::Close);
    OnClick("Core/OkBtn", [this, page] {
        Close();
        ShowWebPage(page);
    });
}

void ImageOkDialog::Show(const std::string& sprite, WebPage page) {
    FGDialogManager::Get().OpenPopup(std::unique_ptr<FGDialog>(new ImageOkDialog(sprite, page)));
}

}  // namespace fg
