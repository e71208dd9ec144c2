#pragma once
#include <string>

#include "ui/framework/dialog/FGDialog.h"

namespace fg {

class OSOHost;

/// Shows what the next level of a building brings and costs, and has this one or all of its kind raised to it. It
/// stands beside the battle, which goes on and can be touched.
class HomebaseLevelUpDialog final : public FGDialog {
  public:
    static void Open(OSOHost& building);

    void OnOpen() override;

  private:
    explicit HomebaseLevelUpDialog(OSOHost& building);

    void Refresh();
    void ShowLevel(const std::string& path, const std::string& metaID);
    void Ask(bool isLevelUpAll);
    void CloseWhenBusy();

    Ref<OSOHost> building_;
    std::string nextMetaID_;
};

}  // namespace fg
