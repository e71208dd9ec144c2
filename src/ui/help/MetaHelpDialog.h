#pragma once
#include <optional>
#include <string>

#include "ui/dialog/FGDialog.h"
#include "ui/help/WikiDialog.h"

namespace engine {
class Picture;
}

namespace fg {

/// On the node "Stage" of the dialog's template: lets a thing show in the picture what it does.
class IMetaPreview {
  public:
    virtual void ShowIn(Picture& picture, const std::string& metaID) = 0;

  protected:
    ~IMetaPreview() = default;
};

/// Explains one kind of thing: what it is called, what it does and what it is good for.
class MetaHelpDialog final : public FGDialog {
  public:
    /// `facts`: lines of numbers below that, if there are any. `help`: a page that tells more.
    static void Show(const std::string& metaID, const std::string& facts = "", std::optional<WebPage> help = {});

    bool IsForReading() const override { return true; }

  private:
    MetaHelpDialog(const std::string& metaID, const std::string& facts, std::optional<WebPage> help);
};

}  // namespace fg
