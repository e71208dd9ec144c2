#pragma once
#include "ui/dialog/FGDialog.h"
#include "ui/widget/TextCheckClient.h"

namespace fg {

class Mono_TMP_IllegalDetection;

/// Shows a longer text, to be read, copied and, unless it is read-only, edited; where there is none yet, one writes at
/// once. What has changed is saved on closing, when the player says so: only then there is a result.
class TextEditDialog final : public FGDialog {
  public:
    using Result = Callback<const std::string&>;

    TextEditDialog(const std::string& text, bool useIllegalDetection, bool readOnly, Result onResult,
                   const Callback<>& onHelp = {}, const Callback<>& onBlocks = {});
    /// With `onHelp` it offers help with the writing, and with `onBlocks` to put blocks together instead.
    static void Show(const std::string& text, bool useIllegalDetection, bool readOnly, Result onResult = {},
                     const Callback<>& onHelp = {}, const Callback<>& onBlocks = {});

    void OnOpen() override;
    void KeepWritten() override;

  private:
    void ShowViewMode();
    void ShowEditMode();
    void OnTextSubmitted(const std::string& text);
    void OnCopy();
    void OnPaste();
    void AskToSave();  ///< if there is anything to save, and closes
    void SaveAndClose();

    std::string initialText_, currentText_;
    bool useDetection_;
    Result onResult_;
    Mono_TMP_IllegalDetection& detection_;
    TextCheckClient pasteCheck_;
};

}  // namespace fg
