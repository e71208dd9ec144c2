#pragma once
#include <string>
#include <vector>

#include "ui/dialog/FGDialog.h"

namespace fg {

/// The things on which another one acts: which they are, and others chosen on the map. In the world editor.
class EventTargetListDialog final : public FGDialog {
  public:
    /// `targets` are instance ids, changed in place; they have to live until `onClose` has been called.
    static void Show(std::vector<std::string>& targets, Callback<> onClose);

    void OnOpen() override { Rebuild(); }

  private:
    EventTargetListDialog(std::vector<std::string>& targets, Callback<> onClose);
    void Rebuild();
    void Add();
    void Edit(size_t index);
    void Delete(size_t index);

    std::vector<std::string>& targets_;
    Callback<> onClose_;
};

}  // namespace fg
