#pragma once
#include "engine/base/Math.h"
#include "ui/dialog/FGDialog.h"

namespace fg {

/// Asks for one of ten colours in which sides are told apart.
class ColorPickerDialog final : public FGDialog {
  public:
    using Result = Callback<const Color&>;
    /// `present` is the answer of whoever says OK without choosing; closing the dialog gives none.
    static void Show(const Color& present, Result onPicked);

  private:
    ColorPickerDialog(const Color& present, Result onPicked);

    Color color_;
    Result onPicked_;
};

}  // namespace fg
