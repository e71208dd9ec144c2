#include "app/scenes/LoadingErrorSceneHandler.h"

#include "ui/dialogs/popups/ErrorMessageDialog.h"

namespace fg {

Routine<> LoadingErrorSceneHandler::InitScene(SceneEnterArgs args) {
    ErrorMessageDialog::Show(args.errorText);
    co_return;
}

}  // namespace fg
