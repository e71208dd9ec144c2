#pragma once
#include <functional>
#include <string>

#include "core/Common.h"
#include "engine/base/Math.h"
#include "engine/objects/Callback.h"
#include "engine/objects/Component.h"

namespace engine {
class Fields;
}

namespace fg {

/// One station of the showcase: a page of the interface and a place in the world. While it is active the camera looks
/// there. To add a station, add a node with this component to the scene's Pages; its title is the text "Tour/NAME".
class ShowcasePage final : public Component {
  public:
    const std::string& Icon() const { return icon_; }

    /// Sends the camera there; the point lies in the middle of what the page's panel "Side" leaves free.
    void LookAt(Vec2 focus, float size) const;

    void OnEnable() override { LookAt(focus_, size_); }
    static void DescribeFields(Fields& fields);

  private:
    std::string icon_;
    Vec2 focus_{0};
    float size_ = 8;
};

/// Adds a button, made from the template showcase/KIND, to a list of the interface. Its node is called KIND_NAME, and
/// it shows the name's title.
Node& AddButton(Node& list, const std::string& kind, const std::string& name, Callback<> onClick);

/// A button in the page's list for every file of a folder of assets, which is handed its name without the ending.
void ListAssets(Component& page, const std::string& folder, const std::string& pattern,
                std::function<void(const std::string& name)> onClick);

/// The text "Tour/NAME" in the player's language; the name itself, with spaces, when there is none.
std::string TitleOf(const std::string& name);

}  // namespace fg
