/*
 * Fills a picture dialog with the texts of a web page and offers to go on to that page.
 */
#include "ui/popups/ImageOkDialog.h"

#include "engine/ui/Picture.h"
#include "engine/ui/Theme.h"
#include "engine/ui/text/Text.h"
#include "ui/dialog/FGDialogManager.h"

namespace fg {

ImageOkDialog::ImageOkDialog(const std::string& sprite, WebPage page, bool isAskedFor)
    : FGDialog("popups/ImageOk"), isAskedFor_(isAskedFor) {
    Child<Picture>("Core/Img").SetSprite(Theme::Get().FindSprite(sprite));
    const std::string texts = TextsOfWebPage(page);
    // Both keys share the prefix that TextsOfWebPage gives, so a page needs a Title and a New
    // entry there.
    Child<Text>("Core/NameTF").SetKey(texts + "/Title");
    Child<Text>("Core/TF").SetKey(texts + "/New");
    OnClick("Core/CloseBtn", &ImageOkDialog::Close);
    // Closes first, so the popup has been told to go before the page opens.
    OnClick("Core/OkBtn", [this, page] {
        Close();
        ShowWebPage(page);
    });
}

void ImageOkDialog::Show(const std::string& sprite, WebPage page, bool isAskedFor) {
    FGDialogManager::Get().OpenPopup(std::unique_ptr<FGDialog>(new ImageOkDialog(sprite, page, isAskedFor)));
}

}  // namespace fg
