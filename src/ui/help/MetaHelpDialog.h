#pragma once
#include <optional>
#include <string>

#include "ui/dialog/FGDialog.h"
#include "ui/help/WikiDialog.h"

namespace fg {

/// Explains one kind of thing: what it looks like, what it is called and what it is good for.
class MetaHelpDialog final : public FGDialog {
  public:
    /// `facts`: lines of numbers below that, if there are any. `help`: a page that tells more.
    static void Show(const std::string& metaID, const std::string& facts = "", std::optional<WebPage> help = {});

    bool IsForReading() const override { return true; }

  private:
    MetaHelpDialog(const std::string& metaID, const std::string& facts, std::optional<WebPage> help);
};

}  // namespace fg
