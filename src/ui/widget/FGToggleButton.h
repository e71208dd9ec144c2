#pragma once
#include "engine/ui/Sprite.h"
#include "ui/widget/FGButton.h"

namespace fg {

/// A button with two states, such as a tab: it shows one of two sprites on its own picture.
class FGToggleButton final : public Component {
  public:
    static void DescribeFields(Fields& fields);

    /// There is one listener of each kind; a later one takes its place.
    void AddOnClickListener(Callback<> listener);
    void AddOnClickListener(Callback<FGToggleButton&> listener);
    void InitAsAutoToggle();  ///< every click changes its state, before listeners hear of it

    bool IsSelected() const { return isSelected_; }
    void SetIsSelected(bool isSelected);  ///< no listener hears of it

    std::string sound = kDefaultClickSound;

  private:
    void Bind();
    void OnTap();

    SpritePtr normalSprite_, selectSprite_;
    bool isBound_ = false;
    bool isSelected_ = false;
    bool isAutoToggle_ = false;
    Callback<FGToggleButton&> onSenderClick_;
    Callback<> onClick_;
};

}  // namespace fg
