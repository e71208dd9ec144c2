#include "app/flow/SceneLauncher.h"
#include "core/scene/GameFacade.h"
#include "engine/graphics/Image.h"
#include "engine/graphics/Texture.h"
#include "engine/objects/ComponentType.h"
#include "engine/objects/Templates.h"
#include "engine/ui/Picture.h"
#include "engine/ui/text/Text.h"
#include "services/DescFileIndex.h"
#include "ui/framework/widget/FGButton.h"
#include "ui/framework/widget/Widgets.h"

namespace fg {

/// A card for each of the game's own maps; a tap plays it.
class LevelList final : public Component {
  public:
    void OnStart() override {
        for (auto& [guid, entry] : GameFacade::Find<DescFileIndex>()->Entries()) {
            auto map = std::dynamic_pointer_cast<MapProjectRecord>(entry);
            if (map && map->area == StorageArea::SingleMap) maps_.push_back(std::move(map));
        }
        std::sort(maps_.begin(), maps_.end(), [](const auto& a, const auto& b) { return a->name < b->name; });
        for (const auto& map : maps_) AddCard(map);
        NodeAt(GetNode(), "None").SetActive(maps_.empty());
    }

  private:
    void AddCard(const std::shared_ptr<const MapProjectRecord>& map) {
        Node* card = Instantiate("start/LevelCard", &NodeAt(GetNode(), "Viewport/Content"));
        if (!card) return;
        card->SetName(map->name);
        Widget<Text>(*card, "Label").SetText(map->DisplayName());
        if (SpritePtr preview = PreviewOf(*map)) Widget<Picture>(*card, "Preview").SetSprite(preview);
        ButtonAt(*card, "").AddListener(this, [map] { SceneLauncher::StartSinglePlay(map); });
    }

    static SpritePtr PreviewOf(const MapProjectRecord& map) {
        std::optional<std::string> bytes = map.PreviewBytes();
        std::optional<Image> image = bytes ? Image::Decode(*bytes, map.name) : std::nullopt;
        return image ? MakeSprite(std::make_shared<Texture>(std::move(*image))) : nullptr;
    }

    std::vector<std::shared_ptr<const MapProjectRecord>> maps_;
};
REGISTER_COMPONENT(LevelList);

}  // namespace fg
