#pragma once
#include <string>

#include "ui/dialog/SideSheet.h"

namespace fg {

class OSOHost;

/// Shows what the next level of a building brings and costs, and has this one or all of its kind raised to it.
class HomebaseLevelUpDialog final : public SideSheet {
  public:
    static void Open(OSOHost& building);

    void OnOpen() override { Refresh(); }

  private:
    explicit HomebaseLevelUpDialog(OSOHost& building);

    void Refresh();
    void ShowLevel(const std::string& path, const std::string& metaID);
    void Ask(bool isLevelUpAll);

    Ref<OSOHost> building_;
    std::string nextMetaID_;
};

}  // namespace fg
