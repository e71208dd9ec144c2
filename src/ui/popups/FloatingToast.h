#pragma once
#include <string>

#include "core/Common.h"

namespace fg {

/// Short messages that rise and fade by themselves, in a pause too; the longer the text, the later.
class FloatingToast {
  public:
    static void Show(const std::string& text, const Color& color);
    /// `key` is one of the text table.
    static void ShowLocalized(const std::string& key);
    static void ShowLocalizedColored(const std::string& key, const Color& color);
    /// What was wanted is done.
    static void ShowSuccess(const std::string& key);
    /// What went wrong.
    static void ShowProblem(const std::string& key);
};

}  // namespace fg
