#pragma once
#include "dialogs/files/UserFileDialog.h"

namespace fg {

/// Lets the player choose a Lua file that they have written.
class ScriptFilePicker final : public UserFileDialog {
  public:
    using Result = Callback<const std::filesystem::path&, const std::string& /*text*/>;
    /// Not called when the player leaves without one. One that can be no script is refused, and the player told why.
    static void Show(Result onChosen);

  private:
    explicit ScriptFilePicker(Result onChosen);
    void Choose(const std::filesystem::path& file) override;

    Result onChosen_;
};

}  // namespace fg
