/*
 * Fills showcase pages with one button per asset file; a click shows that effect or plays that
 * sound. Both pages hand ListAssets a callback that gets the file's bare name and finds the asset
 * by it.
 */
#include <filesystem>

#include "app/showcase/Effects.h"
#include "app/showcase/ShowcasePage.h"
#include "engine/files/Assets.h"
#include "engine/objects/ComponentType.h"
#include "engine/objects/Scenes.h"
#include "engine/sound/SoundSource.h"
#include "engine/sound/Sounds.h"

namespace fg {
namespace {

/// A button in the page's list for every file of a folder of assets.
void ListAssets(Component& page, const std::string& folder, const std::string& pattern,
                std::function<void(const std::string& name)> onClick) {
    Node& list = *page.GetNode().Find("Side/List/Viewport/Content");
    for (const std::string& path : Assets::List(folder, pattern)) {
        // The stem drops folder and ending: "sounds/Horn.score" becomes "Horn".
        std::string name = std::filesystem::path(path).stem();
        // The callback and the name are captured by value, because a click comes long after this
        // loop has ended.
        Node& button = AddButton(list, "showcase/Row", TitleOf(name), {&page, [onClick, name] { onClick(name); }});
        button.SetName("Row_" + name);
    }
}

}  // namespace

/// Shows what is in assets/templates/effects/ on the node "Gallery/Stage".
class EffectsPage final : public Component {
  public:
    void OnStart() override {
        ListAssets(*this, "templates/effects", "*.txt", [](const std::string& name) {
            ShowEffect("effects/" + name, Scenes::Get().Find("Gallery/Stage")->Position());
        });
    }
};
REGISTER_COMPONENT(EffectsPage);

/// Plays what is in assets/sounds/.
class SoundsPage final : public Component {
  public:
    void OnStart() override {
        auto play = [this](const std::string& name) { source_.Play(Sounds::Get().Load(name)); };
        // A name that exists with both endings gets two buttons, which load by the same name.
        ListAssets(*this, "sounds", "*.score", play);
        ListAssets(*this, "sounds", "*.sound", play);
    }
    // The buttons share one source, so a single Stop is enough when the page goes away.
    void OnDisable() override { source_.Stop(); }

  private:
    SoundSource source_;
};
REGISTER_COMPONENT(SoundsPage);

}  // namespace fg
