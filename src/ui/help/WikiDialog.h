#pragma once
#include <optional>
#include <string>

#include "ui/dialog/FGDialog.h"

namespace fg {

/// What the game explains outside of itself. New pages stand in the table in WikiDialog.cpp.
enum class WebPage {
    Contact,
    Error,
    Endless,
    Income,
    Lan_Tutorial,
    EGM_Main,
    EnvBuild_Train,
    FAQ_Trap,
    FAQ_Portal,
    Script_Input,
    LuaTimeout,
    Influence,
    CustomTag,
    Map_NotStartPos
};

/// In the browser when this build has pages of its own on the web, else as a text of the game.
void ShowWebPage(WebPage page);
/// What the key of its texts begins with.
std::string TextsOfWebPage(WebPage page);
/// By its name, for templates. One that nobody knows is logged.
void ShowWebPage(std::string_view name);

/// What explains such an object: traps have a page, and for map makers railways and the goblins' gates.
std::optional<WebPage> FindObjectHelp(const std::string& metaID, bool isEdited);

/// Tells the player something, and where to get help with it.
class WikiDialog final : public FGDialog {
  public:
    static void Show(const std::string& message, WebPage help);

  private:
    WikiDialog(const std::string& message, WebPage help);
};

}  // namespace fg
