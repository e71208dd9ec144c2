#pragma once
#include "ui/dialog/FGDialog.h"
#include "ui/widget/Mono_TMP_IllegalDetection.h"

namespace fg {

/// Asks the player for one line, such as a name; the title, a key of the text table, says for what. The result has no
/// spaces at its ends, is never empty and differs from the first text.
class TextInputDialog : public FGDialog {
  public:
    using Result = Callback<const std::string&>;

    static void Show(const std::string& title, Result onResult, const std::string& text = "",
                     bool useIllegalDetection = true);

    void OnOpen() override;

  protected:
    TextInputDialog(const std::string& templateName, const std::string& title, Result onResult,
                    const std::string& text);

    virtual bool IsAcceptable(const std::string& text) const { return text != initialText_; }

  private:
    bool CanConfirm(const std::string& name) const { return !name.empty() && IsAcceptable(name); }
    void Refresh();
    void Confirm();

    std::string initialText_;
    Result onResult_;
    Mono_TMP_IllegalDetection& detection_;
};

/// The same, but the first text is a proposal and may be taken as it is.
class TextInputDialogV2 final : public TextInputDialog {
  public:
    static void Show(const std::string& title, Result onResult, const std::string& text = "");

  private:
    using TextInputDialog::TextInputDialog;
    bool IsAcceptable(const std::string&) const override { return true; }
};

}  // namespace fg
