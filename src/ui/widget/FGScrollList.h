#pragma once
#include <memory>

#include "core/Common.h"
#include "engine/objects/Callback.h"
#include "engine/objects/ComponentType.h"

namespace fg {

/// One cell of a list: what it shows, on a node from the object pool.
class ICellRender : public Trackable {
  public:
    virtual void Refresh() = 0;                  ///< shows its data
    virtual int SortOrder() const { return 0; }  ///< smaller ones stand first
    virtual Node& Root() = 0;
    virtual void Dispose() {}  ///< it leaves its list; the root goes back to the pool afterwards
};

/// The base of most: takes its node from the pool.
class ListCell : public ICellRender {
  public:
    void Refresh() override {}
    Node& Root() final { return root_; }

  protected:
    explicit ListCell(const std::string& templateName);
    Node& root_;
};

/// Is tapped for one more of what the list shows: the template's "Bg" is a button.
class AddCell final : public ListCell {
  public:
    AddCell(const std::string& templateName, const Callback<>& onTap);
};

/// A scroll view of cells, which it owns.
class FGScrollList final : public Component {
  public:
    using Cells = std::vector<std::unique_ptr<ICellRender>>;

    void AddCellRender(std::unique_ptr<ICellRender> cell);
    void RemoveCellRender(ICellRender& cell);  ///< does nothing for the cell of another list
    void CleanAll();
    void SortAllCell();
    void Refresh();
    /// For other cells than those before, so that one begins with the first of them.
    void ScrollToStart();
    const Cells& AllCellRenderList() const { return cells_; }

    void OnCreate() override;
    void OnDestroy() override;

  private:
    static void Retire(std::unique_ptr<ICellRender> cell);

    Node* content_ = nullptr;
    Cells cells_;
};

}  // namespace fg
