#include "core/events/FarrowgateFacade.h"
#include "core/events/Notices.h"
#include "core/scene/GameFacade.h"
#include "dialogs/campaign/MapInfoPanel.h"
#include "dialogs/choice/HeroChoicePanel.h"
#include "dialogs/choice/TowerChoicePanel.h"
#include "dialogs/market/MapUpdate.h"
#include "engine/graphics/Image.h"
#include "engine/graphics/Texture.h"
#include "engine/net/Net.h"
#include "engine/objects/ComponentType.h"
#include "engine/ui/Picture.h"
#include "lobby/LanRoomPlayerList.h"
#include "lobby/Mono_LanGameRoom_Player.h"
#include "lobby/SceneLauncher.h"
#include "services/maps/DescFileIndex.h"
#include "services/maps/FileStores.h"
#include "services/maps/MapProjectRecord.h"
#include "ui/popups/ConfirmDialog.h"
#include "ui/scene/SceneSwitcher.h"
#include "ui/screen/ScreenTweens.h"
#include "ui/widget/FGButton.h"
#include "ui/widget/Widgets.h"

namespace fg {

/// The room in which friends gather before a game: its map and sides, and what the player takes along.
class PreGameSetupScreen final : public Component {
  public:
    void OnStart() override {
        panels_.emplace(NodeAt(GetNode(), "Safe"));
        ShowMap();
        OfferUpdate();
        ButtonAt(GetNode(), "Safe/Left/Wrap/Top/Btn_Back").AddListener(this, &PreGameSetupScreen::AskToLeave);
        auto& towers = Widget<TowerChoicePanel>(GetNode(), "Safe/Left/Wrap/Bottom/Group_ChoiceTower");
        towers.SetMapMode(SceneFlowState::Get().enterArgs.mapProject->Mode());
        towers.onChosen.Add(this, &PreGameSetupScreen::TellChoice);
        Widget<HeroChoicePanel>(GetNode(), "Safe/Left/Wrap/Bottom/Group_Hero")
            .onChosen.Add(this, &PreGameSetupScreen::TellChoice);
    }

  private:
    void ShowMap() {
        const SceneEnterArgs& args = SceneFlowState::Get().enterArgs;
        Node& panel = NodeAt(GetNode(), "Safe/Right/Wrap/MapInfo");
        MapInfoPanel::Show(panel, *args.mapProject, args.authorName);
        // A guest has the host's picture, not the map.
        std::optional<Image> picture;
        if (!args.previewImage.empty()) picture = Image::Decode(args.previewImage, args.mapProject->name);
        if (picture)
            Widget<Picture>(panel, "Data/Preview/Map")
                .SetTexture(std::make_shared<Texture>(std::move(*picture), Texture::Settings{.hasMipmaps = true}));
    }

    /// Only as long as the host is alone: guests who are here have been told of the map as it is. An author who tries
    /// the map that he has just published has the latest, whichever is installed.
    void OfferUpdate() {
        const MapProjectRecord& map = *SceneFlowState::Get().enterArgs.mapProject;
        if (!Net::Get().IsServer() || map.area == StorageArea::Mod) return;
        FileStores::Open();
        const std::string id = map.desc.guid();
        const auto refresh = [this, id] {
            NodeAt(GetNode(), kUpdate).SetActive(!Net::Get().HasRemoteClients() && MapUpdate::IsOffered(id));
        };
        refresh();
        FarrowgateFacade::NOTIFY().AddListener(Notices::kRoomChanged, this, refresh);
        ButtonAt(GetNode(), kUpdate).AddListener(this, [this, id] {
            MapUpdate::Ask(id, {this, [id] { EnterAgain(id); }});
        });
    }
    static void EnterAgain(const std::string& mapId) {
        if (auto map = GameFacade::Find<DescFileIndex>()->FindProject(mapId)) SceneLauncher::OpenRoom(std::move(map));
    }

    static void TellChoice() {
        if (auto* self = GameFacade::Find<LanRoomPlayerList>()->LocalPlayer()) self->TakeAccountChoice();
    }

    /// When the host goes, so does the room.
    void AskToLeave() {
        if (!Net::Get().HasRemoteClients()) return Leave();
        ConfirmDialog::ShowLocalized("Lan/ConfirmClose", {this, &PreGameSetupScreen::Leave});
    }
    void Leave() {
        panels_->PlayHide({this, [] { SceneSwitcher::Get().ReturnToEntryScene(); }});
    }

    static constexpr const char* kUpdate = "Safe/Right/Wrap/Btn_Update";

    std::optional<PairedSlideTween> panels_;
};
REGISTER_COMPONENT(PreGameSetupScreen);

}  // namespace fg
