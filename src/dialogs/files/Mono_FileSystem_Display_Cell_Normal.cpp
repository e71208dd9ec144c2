/*
 * Draws a list row with its name and a background that tells whether it is chosen, and passes taps
 * on. The listener is added once in OnStart and reads the members at each tap, so Refresh can give
 * the same row another entry without adding listeners.
 */
#include "dialogs/files/Mono_FileSystem_Display_Cell_Normal.h"

#include "engine/ui/Picture.h"
#include "engine/ui/Theme.h"
#include "engine/ui/text/Text.h"
#include "ui/widget/FGButton.h"
#include "ui/widget/Widgets.h"

namespace fg {

REGISTER_COMPONENT(Mono_FileSystem_Display_Cell_Normal);

void Mono_FileSystem_Display_Cell_Normal::OnStart() {
    ButtonAt(GetNode(), "").AddListener(this, [this] {
        if (!isSelected_) onTap_();
    });
}

void Mono_FileSystem_Display_Cell_Normal::Refresh(const std::string& name, bool isSelected, Callback<> onTap) {
    GetNode().SetName(name);
    Widget<Text>(GetNode(), "Wrap/NameTF").SetText(name);
    Widget<Picture>(GetNode(), "").SetSprite(Theme::Get().FindSprite(isSelected ? "selected" : "flat"));
    isSelected_ = isSelected;
    onTap_ = std::move(onTap);
}

}  // namespace fg
