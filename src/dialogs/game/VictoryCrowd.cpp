#include "core/scene/GameFacade.h"
#include "data/meta/FGCommonUtil.h"
#include "engine/model/Animator.h"
#include "engine/model/ModelView.h"
#include "engine/ui/WorldCanvas.h"
#include "play/heroes/HeroNetControl.h"
#include "ui/widget/Widgets.h"
#include "world/influence/InfluenceManager.h"
#include "world/objects/OSOHost.h"
#include "world/objects/OSOServices.h"
#include "world/objects/components/OSO_CP_Display.h"
#include "world/objects/containers/Mono_OSO_Container_Core.h"
#include "world/terrain/TerrainService.h"

namespace fg {

/// Lets its children stand around a castle and cheer with all others of the player's side. As long as it is there no
/// foe is seen, and no bars and marks; nor is the player's hero, whose place here is of more honour.
class VictoryCrowd final : public Component {
  public:
    void OnStart() override {
        SetFestive(true);
        FindRoom();
        if (const HeroVo* hero = HeroNetControl::SelfHeroVo())
            Widget<ModelView>(GetNode(), "Hero").SetModel(hero->heroMetaID);
        int pace = 0;
        for (Node* guest : GetNode().Children()) {
            PlaceGuest(*guest);
            Cheer(*guest, kSlowest + kStep * static_cast<float>(++pace % kPaces));
        }
    }
    void OnDestroy() override { SetFestive(false); }

  private:
    static constexpr int kReach = 9;                         // tiles
    static constexpr float kApart = 1.05f;                   // tiles
    static constexpr int kPaces = 5;                         // so that they don't leap as one
    static constexpr float kSlowest = 0.82f, kStep = 0.09f;  // times the usual speed

    static const InfluenceData* Own() {
        const auto* sides = GameFacade::Find<InfluenceManager>();
        return sides ? sides->GetSelfPlayerInfluence() : nullptr;
    }

    static void SetFestive(bool isFestive) {
        WorldCanvas::areSeen = !isFestive;
        const InfluenceData* own = Own();
        const auto* objects = GameFacade::Find<OSOServices>();
        if (!own || !objects) return;  // the game has ended under it
        const OSOHost* hero = HeroNetControl::SelfHero();
        for (const OSOHost* host : objects->hosts.All()) {
            if (host->Container().Quick_OSO_Type().category != Struct_OSO_Type::Category::Unit) continue;
            const std::string& side = host->Container().ShiLi_String();
            auto* looks = host->TryGetComponent<OSO_CP_Display>();
            if (looks && (host == hero || GameFacade::Find<InfluenceManager>()->IsHostile(own->id, side)))
                looks->Set(OSODisplayState::Unseen, isFestive);
            const Node* model = side == own->id ? host->Root().Find("Model") : nullptr;
            if (model && isFestive && !host->IsDead()) Cheer(*model, 1);
        }
    }

    /// Flags and the like just go on.
    static void Cheer(const Node& model, float speed) {
        auto* animator = model.Get<Animator>();
        if (animator && animator->Play("Cheer")) animator->SetSpeed(speed);
    }

    void FindRoom() {
        const IVec2 tile = FGCommonUtil::CellKey(GetNode().Position());
        MapTileGrid& grid = GameFacade::Find<TerrainService>()->Grid();
        grid.ForEachTileInRect(GridRect{tile.x, tile.y, 1, 1}.Grow(kReach), [&](const TileInfo& found) {
            const Vec3 place = FGCommonUtil::CellCentre(found.index);
            if (found.IsLand() && CanBeSeen(grid, place)) room_.push_back(place);
        });
    }

    /// Nothing stands there, nor between there and the player, who looks from where the crowd looks to.
    bool CanBeSeen(const MapTileGrid& grid, Vec3 place) const {
        constexpr int kBehindTower = 2;  // tiles
        for (int step = 0; step <= kBehindTower; ++step) {
            const Vec3 point = place + GetNode().Forward() * static_cast<float>(step);
            const TileInfo* tile = grid.TryGetTile(FGCommonUtil::CellKey(point));
            if (tile && (tile->buildingOccupant || tile->top.logicType != TopLogic::kNothing)) return false;
        }
        return true;
    }

    void PlaceGuest(Node& guest) {
        const Vec3 wanted = guest.Position();
        const auto nearest = std::ranges::min_element(room_, {}, [&](Vec3 at) { return glm::distance(at, wanted); });
        guest.SetActive(nearest != room_.end());
        if (nearest == room_.end()) return;
        const bool isWanted = FGCommonUtil::CellKey(*nearest) == FGCommonUtil::CellKey(wanted);
        const Vec3 place = isWanted ? wanted : *nearest;
        guest.SetPosition(place);
        if (const InfluenceData* own = Own()) guest.Get<ModelView>()->SetTeamColor(own->color);
        std::erase_if(room_, [&](Vec3 at) { return glm::distance(at, place) < kApart; });
    }

    std::vector<Vec3> room_;  ///< the middles of tiles where nobody stands yet
};
REGISTER_COMPONENT(VictoryCrowd);

}  // namespace fg
