#pragma once
#include <string>
#include <string_view>
#include <unordered_map>

namespace engine {

/// Finds the assets of a folder by short names, so that adding one is adding a file. Both of these find
/// "templates/ui/dialogs/Confirm.txt":
///
///     ui/dialogs/Confirm    where it lies
///     Confirm               its name, when no other file has it
class AssetNames {
  public:
    /// The files in `folder` and below it that match, such as "*.txt".
    AssetNames(std::string_view folder, const std::string& pattern);

    /// The path for Assets::Read; null when there is none, or several, which is logged.
    const std::string* Find(const std::string& name) const;

  private:
    std::unordered_map<std::string, std::string> byPlace_;
    std::unordered_map<std::string, std::string> byName_;  ///< empty where several files have it
};

}  // namespace engine
