#pragma once
#include "ui/help/WikiDialog.h"

namespace fg {

/// Explains something new with a picture; its button leads to more about it.
class ImageOkDialog final : public FGDialog {
  public:
    /// `sprite` is one of the theme.
    static void Show(const std::string& sprite, WebPage page);

  private:
    ImageOkDialog(const std::string& sprite, WebPage page);
};

}  // namespace fg
