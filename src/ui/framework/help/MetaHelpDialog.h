#pragma once
#include <string>

#include "ui/framework/dialog/FGDialog.h"

namespace fg {

/// Explains one kind of thing: what it looks like, what it is called and what it is good for.
class MetaHelpDialog final : public FGDialog {
  public:
    /// `facts`: lines of numbers below that, if there are any.
    static void Show(const std::string& metaID, const std::string& facts = "");

  private:
    MetaHelpDialog(const std::string& metaID, const std::string& facts);
};

}  // namespace fg
