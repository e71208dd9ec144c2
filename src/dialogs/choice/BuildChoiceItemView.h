#pragma once
#include "engine/tween/Tween.h"
#include "ui/widget/FGScrollList.h"

namespace fg {

class BuildItemMeta;
class StringListChooserDialog;

/// A building among those that the player can take along: picture, name, price and what it is good for.
class BuildChoiceItemView final : public ListCell {
  public:
    BuildChoiceItemView(const BuildItemMeta& item, StringListChooserDialog& chooser);

    /// It can't be seen before that, and falls into its place `delay` seconds from now.
    void PlayEntrance(float delay);

    void Refresh() override;
    void Dispose() override { entrance_.Kill(); }

  private:
    const BuildItemMeta& item_;
    StringListChooserDialog& chooser_;
    Tween entrance_;
};

}  // namespace fg
