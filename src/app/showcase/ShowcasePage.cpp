/*
 * Holds what the pages of the showcase share: sending the camera to a page's place, and filling
 * lists with titled buttons. ListAssets makes its rows through AddButton, which takes their labels
 * from TitleOf.
 */
#include "app/showcase/ShowcasePage.h"

#include <filesystem>

#include "app/showcase/ShowcaseCamera.h"
#include "engine/files/Assets.h"
#include "engine/objects/ComponentType.h"
#include "engine/objects/Templates.h"
#include "engine/render/Camera.h"
#include "engine/ui/Ui.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/text/Texts.h"
#include "engine/ui/widget/Button.h"
#include "ui/widget/Widgets.h"

namespace fg {

// Does nothing when there is no main camera or its node has no ShowcaseCamera.
void ShowcasePage::LookAt(Vec2 focus, float size) const {
    Camera* camera = Camera::Main();
    ShowcaseCamera* mover = camera ? camera->GetNode().Get<ShowcaseCamera>() : nullptr;
    if (!mover) return;
    const Node* side = GetNode().Find("Side");
    // The panel's left edge as a share of the screen's width: at 1440 of 1920 it is 0.75, and the
    // point lies at 0.375. Without a panel it lies at 0.5.
    float free = side ? side->Get<UiRect>()->ScreenRect().x / static_cast<float>(Ui::Get().ScreenSize().x) : 1;
    mover->Show({.focus = focus, .middle = {free / 2, 0.54f}, .size = size});
}

void ShowcasePage::DescribeFields(Fields& fields) {
    fields.Add("icon", &ShowcasePage::icon_);
    fields.Add("focus", &ShowcasePage::focus_);
    fields.Add("size", &ShowcasePage::size_);
}
REGISTER_COMPONENT(ShowcasePage);

Node& AddButton(Node& list, const std::string& kind, const std::string& name, Callback<> onClick) {
    Node* made = Instantiate("showcase/" + kind, &list);
    // Without the template a bare node takes its place, so callers get a button in any case.
    Node& button = made ? *made : Node::Make(kind, &list);
    button.SetName(kind + "_" + name);
    Widget<Text>(button, "Label").SetText(TitleOf(name));
    button.GetOrAdd<Button>().onClick.Add(std::move(onClick));
    return button;
}

void ListAssets(Component& page, const std::string& folder, const std::string& pattern,
                std::function<void(const std::string& name)> onClick) {
    Node& list = NodeAt(page.GetNode(), "Side/List/Viewport/Content");
    for (const std::string& path : Assets::List(folder, pattern)) {
        // In the folder "sounds", "sounds/ui/click.sound" becomes "ui/click". The callback keeps
        // its own copy, as it runs long after this loop.
        const std::string name = std::filesystem::path(path).lexically_relative(folder).replace_extension();
        AddButton(list, "Row", name, {&page, [onClick, name] { onClick(name); }});
    }
}

std::string TitleOf(const std::string& name) {
    std::string key = "Tour/" + name;
    if (Texts::Get().Has(key)) return Texts::Get().Find(key);
    std::string title = name;
    std::replace(title.begin(), title.end(), '_', ' ');
    return title;
}

}  // namespace fg
