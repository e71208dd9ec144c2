/*
 * Lets the user pick one of ten fixed colours and passes it on when OK is pressed. color_ starts
 * as the present colour and follows the toggles; the close button passes nothing on.
 */
#include "editor/menu/ColorPickerDialog.h"

#include "engine/ui/Picture.h"
#include "ui/dialog/FGDialogManager.h"
#include "ui/widget/FGToggleGroup.h"

namespace fg {
namespace {

// The index is part of a node's name: entry 3 colours Color_3. A new entry therefore needs such a
// node, with a Source in it, in the dialog's layout.
constexpr Color kPalette[] = {{1, 0.1419f, 0, 1},
                              {0, 0.3944f, 0, 1},
                              {1, 0.8102f, 0, 1},
                              {0.3638f, 1, 0, 1},
                              {0, 1, 0.8368f, 1},
                              {0.612f, 0, 1, 1},
                              {1, 0, 0.9014f, 1},
                              {0.8677f, 0.9177f, 0.9434f, 1},
                              {0.2691f, 0.2715f, 0.3019f, 1},
                              {1, 0.4575f, 0.8149f, 1}};

}  // namespace

ColorPickerDialog::ColorPickerDialog(const Color& present, Result onPicked)
    : FGDialog("editor/ColorPicker"), color_(present), onPicked_(std::move(onPicked)) {
    auto& group = Child<FGToggleGroup>("Core/Group");
    for (size_t i = 0; i < std::size(kPalette); ++i) {
        const std::string name = fmt::format("Color_{}", i);
        Child<Picture>("Core/Group/" + name + "/Source").SetColor(kPalette[i]);
        // A present colour outside the palette selects nothing here, and OK then hands it back
        // unchanged unless another is picked.
        if (kPalette[i] == present) group.SetSelectBtn(name);
    }
    // Reads the colour back from the picture that the loop above has painted, so the button needs
    // no index.
    group.AddOnChangeListener(Callback<FGToggleButton&>(
        this, [this](FGToggleButton& button) { color_ = Widget<Picture>(button.GetNode(), "Source").GetColor(); }));
    OnClick("Core/OkBtn", [this] {
        onPicked_(color_);
        Close();
    });
    OnClick("Core/CloseBtn", &ColorPickerDialog::Close);
}

void ColorPickerDialog::Show(const Color& present, Result onPicked) {
    FGDialogManager::Get().OpenWindow(std::unique_ptr<FGDialog>(new ColorPickerDialog(present, std::move(onPicked))));
}

}  // namespace fg
