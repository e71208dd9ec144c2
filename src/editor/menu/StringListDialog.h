#pragma once
#include <string>
#include <vector>

#include "ui/dialog/FGDialog.h"

namespace fg {

/// Lets the player write a list of short texts, such as the marks by which scripts find something.
class StringListDialog final : public FGDialog {
  public:
    using Done = Callback<const std::vector<std::string>&>;
    /// `onDone` always comes, with what is left without the empty ones.
    static void Show(const std::vector<std::string>& texts, Done onDone);

    void OnOpen() override;
    void KeepWritten() override;

  private:
    StringListDialog(std::vector<std::string> texts, Done onDone);
    void OnceChecked(const Callback<>& next);
    void Add();
    void Delete(size_t index);
    void Finish();

    std::vector<std::string> texts_;
    Done onDone_;
};

}  // namespace fg
