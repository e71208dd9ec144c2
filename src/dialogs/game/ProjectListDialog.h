#pragma once
#include <string>
#include <vector>

#include "ui/dialog/FGDialog.h"

namespace fg {

struct RankEntry;

/// The best scores of all players on one map, the player's own in a gold frame.
class ProjectListDialog final : public FGDialog {
  public:
    static void Show(const std::string& mapId);
    /// What the player has reached there so far, here or on another device; 0 for nothing.
    static int OwnBest(const std::string& mapId);

    void OnOpen() override;

  private:
    explicit ProjectListDialog(std::string mapId);

    const std::vector<RankEntry>& Ranks() const;  ///< the highest first
    void FillRow(int index, Node& row);

    const std::string mapId_;
};

}  // namespace fg
