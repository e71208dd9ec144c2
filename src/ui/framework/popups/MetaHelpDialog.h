#pragma once
#include <string>

#include "ui/framework/dialog/FGDialog.h"

namespace fg {

/// Explains one kind of thing: what it looks like, what it is called and what it is good for.
class MetaHelpDialog final : public FGDialog {
  public:
    static void Show(const std::string& metaID);

  private:
    explicit MetaHelpDialog(const std::string& metaID);
};

}  // namespace fg
