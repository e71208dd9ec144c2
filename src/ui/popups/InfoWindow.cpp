/*
 * Shows a heading and a long text from two entries below one key.
 */
#include "ui/popups/InfoWindow.h"

#include "engine/files/Storage.h"
#include "engine/files/UserFiles.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/text/Texts.h"
#include "ui/dialog/FGDialogManager.h"

namespace fg {

InfoWindow::InfoWindow(const std::string& key) : FGDialog("popups/Info") {
    Child<Text>("Core/Title").SetKey(key + "/Title");
    // Set as finished text, not by key as the heading is, because the folder name is filled in;
    // that happens once, when the window is built.
    Child<Text>("Core/List/Viewport/Content/MsgTF")
        .SetText(
            Texts::Fill(Texts::Get().Find(key + "/Text"), "#Folder#", UserFiles::ShortName(Storage::Get().Root())));
    OnClick("Core/CloseBtn", &InfoWindow::Close);
}

void InfoWindow::Show(const std::string& key) {
    FGDialogManager::Get().OpenWindow(std::unique_ptr<FGDialog>(new InfoWindow(key)));
}

}  // namespace fg
