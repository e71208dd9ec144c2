#pragma once
#include <string>
#include <vector>

#include "services/backend/RankScoreCache.h"
#include "ui/dialog/FGDialog.h"

namespace fg {

/// The best scores of all players on one map, the player's own in a gold frame.
class ProjectListDialog final : public FGDialog {
  public:
    static void Show(const std::string& mapId);
    /// What the player has reached there so far, here or on another device; 0 for nothing.
    static int OwnBest(const std::string& mapId);

    void OnOpen() override;

  private:
    explicit ProjectListDialog(const std::string& mapId);

    void FillRow(int index, Node& row);

    const std::vector<RankEntry> ranks_;  ///< as they were when it opened: those of the service may come later
};

}  // namespace fg
