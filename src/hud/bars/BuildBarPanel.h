#pragma once
#include "core/Common.h"
#include "engine/objects/ComponentType.h"

namespace fg {

class TweenEffect_MoveShowHide;

/// Offers what the player can build: buildings, towers and what lies in their storage. A card that is tapped or
/// dragged onto the land begins to be placed.
class BuildBarPanel final : public Component {
  public:
    /// What is chosen begins there, if a place is given.
    void Open(std::optional<Vec3> place = {});
    void HideThenClose();
    /// What the player taps next to build this, in the open bar: its card, or the tab where it lies. Null when they
    /// can't have it now.
    Node* WayTo(const std::string& metaID) const;

    /// For its cards.
    void BeginPlacement(const std::string& metaID);
    /// The same where a card was dropped; nothing over the bar.
    void Drop(const std::string& metaID, Vec2 pixel);

    void OnStart() override;

  private:
    enum class BuildBarTab { None, Build, Tower, Storage };

    static BuildBarTab DefaultTab();
    static BuildBarTab TabOf(const std::string& metaID);
    void SelectTab(BuildBarTab tab);
    void ShowTabs();
    std::vector<std::string> FindOffer() const;
    void Fill();
    void Refresh();
    void Place();
    void Close();
    void CloseForTalk();

    TweenEffect_MoveShowHide* slide_ = nullptr;
    BuildBarTab tab_ = BuildBarTab::None;
    std::vector<std::string> offer_;  ///< what its cards show
    std::optional<Vec3> place_;
};

}  // namespace fg
