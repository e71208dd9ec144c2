#pragma once
#include "engine/frame/Routine.h"
#include "proto_egm_core.pb.h"
#include "ui/dialog/FGDialog.h"

namespace fg {

/// The market of maps that players have published, by the way they are played or by a text.
class MapBrowserDialog final : public FGDialog {
  public:
    /// Asks the backend first. What goes wrong is shown to the player. `onClosed` is also called when it can't open.
    static Routine<> Open(Callback<> onClosed);
    /// The same in the background, so that it opens at once later.
    static Routine<> Prefetch();

    ~MapBrowserDialog() override;
    void OnClose() override { onClosed_(); }

  private:
    static constexpr int kAnyType = 0;  ///< else MapProjectRecord::kDefence or kTowerDefence

    explicit MapBrowserDialog(Callback<> onClosed);
    void Choose(int mapType, const std::string& searchText);
    void AskSearch();
    bool IsWanted(const Proto_EGM_ModDesc& desc) const;
    void ShowItem(int index, Node& cell);
    void RefreshShown();

    Callback<> onClosed_;
    std::vector<Proto_EGM_ModDesc> items_;
    int mapType_ = kAnyType;
    std::string searchText_;
};

}  // namespace fg
