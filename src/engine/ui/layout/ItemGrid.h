#pragma once
#include "engine/objects/Callback.h"
#include "engine/ui/widget/ScrollView.h"

namespace engine {

/// Thousands of equal cells in a scroll view of which only those in sight exist. They are made from the template `item`
/// and used again as the view scrolls.
class ItemGrid final : public UiComponent {
  public:
    static void DescribeFields(Fields& fields);

    /// Fills a cell with what stands at this index, whatever it showed before. Set it first.
    void SetProvider(Callback<int, Node&> provider) { provider_ = std::move(provider); }
    void SetCount(int count, bool scrollsToTop = false);
    int Count() const { return count_; }
    /// Asks for the content of all cells in sight again.
    void RefreshShown();
    /// The cell of an index while it is in sight, else null.
    Node* Shown(int index) const;

    void OnCreate() override;
    void OnLateUpdate() override;

  private:
    struct Cell {
        int index = -1;  ///< -1 when it waits for its next use
        Ref<Node> node;
    };

    int Columns() const;
    void Place(Cell& cell, int columns);

    std::string item_;
    Vec2 cell_{200};
    Vec2 gap_{12};
    int count_ = 0;
    Callback<int, Node&> provider_;
    ScrollView* view_ = nullptr;
    std::vector<Cell> cells_;
    int shownFirst_ = 0, shownEnd_ = -1;
    Vec2 laidOutFor_{-1};
};

}  // namespace engine
