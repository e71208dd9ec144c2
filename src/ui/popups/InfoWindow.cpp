#include "ui/popups/InfoWindow.h"

#include "engine/ui/text/Text.h"
#include "ui/dialog/FGDialogManager.h"

namespace fg {

InfoWindow::InfoWindow(const std::string& key) : FGDialog("popups/Info") {
    Child<Text>("Core/Title").SetKey(key + "/Title");
    Child<Text>("Core/List/Viewport/Content/MsgTF").SetKey(key + "/Text");
    OnClick("Core/CloseBtn", &InfoWindow::Close);
}

void InfoWindow::Show(const std::string& key) {
    FGDialogManager::Get().OpenWindow(std::unique_ptr<FGDialog>(new InfoWindow(key)));
}

}  // namespace fg
