#pragma once
#include "ui/help/WikiDialog.h"

namespace fg {

/// Explains something with a picture and a few words; its button leads to more about it.
class ImageOkDialog final : public FGDialog {
  public:
    /// `sprite` is one of the theme. The words are those of the page: its Title, and in short its New.
    /// With `isAskedFor` the game waits until it is read.
    static void Show(const std::string& sprite, WebPage page, bool isAskedFor = false);

    bool IsForReading() const override { return isAskedFor_; }

  private:
    ImageOkDialog(const std::string& sprite, WebPage page, bool isAskedFor);

    const bool isAskedFor_;
};

}  // namespace fg
