/*
 * Fills the scroll list with a row for each influence and keeps the rows in step with the room.
 * OnStart creates and sorts them, then listens for kRoomChanged. That notice leads through Refresh
 * and the list to the rows, which pick out their own players and redraw seats and buttons. Choices
 * run the other way: a button calls Switch_Influence on the local player and leaves the row itself
 * unchanged until a later refresh. Seats are borrowed from FGObjectPool and returned when a row
 * needs fewer.
 */
#include "dialogs/lan/LanRoomFactionList.h"

#include "core/GameSoundManager.h"
#include "core/events/FarrowgateFacade.h"
#include "core/events/Notices.h"
#include "core/pool/FGObjectPool.h"
#include "core/scene/GameFacade.h"
#include "data/meta/FGCommonUtil.h"
#include "data/meta/objects/ObjectTemplates.h"
#include "data/meta/tables/ActorConfigTable.h"
#include "engine/model/ModelPictures.h"
#include "engine/ui/Picture.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/text/Texts.h"
#include "lobby/LanRoomPlayerList.h"
#include "lobby/Mono_LanGameRoom_Player.h"
#include "ui/widget/FGButton.h"
#include "ui/widget/FGScrollList.h"
#include "ui/widget/IconSpriteResolver.h"
#include "ui/widget/Widgets.h"
#include "world/influence/InfluenceManager.h"

namespace fg {
namespace {

using Player = Mono_LanGameRoom_Player;

constexpr size_t kSeats = 6;  // that a side shows at least; there may be more players

/// Null until the player of this device is in the room.
Player* LocalPlayer() {
    return GameFacade::Find<LanRoomPlayerList>()->LocalPlayer();
}

/// A hero in the colour of a side; others may name one whom nobody knows here.
SpritePtr PictureOf(const std::string& hero, const Color& side) {
    // Without an entry in the table there is no model to picture, so the small icon of that name
    // is used instead.
    if (!ActorConfigTable::Get().TryGet<HeroMeta>(hero)) return IconSpriteResolver::GetSmallIcon(hero);
    return MakeSprite(ModelPictures::Get().Get(ModelOfMeta(hero), side));
}

/// A seat on a side: a player in its colour, nobody yet, or the computer.
void ShowSeat(Node& seat, const Player* player, const Color& side, bool isComputer) {
    // Seats are reused between refreshes and through the pool, so each part is switched on or off
    // anew, whatever it showed before.
    NodeAt(seat, "Icon_Empty").SetActive(!player && !isComputer);
    NodeAt(seat, "Icon_AI").SetActive(isComputer);
    NodeAt(seat, "Icon_Avatar").SetActive(player);
    NodeAt(seat, "Icon_Ready").SetActive(player && player->IsReadyForStartGame());
    // Marks the player of this device. The first check matters while LocalPlayer is null: an empty
    // seat would otherwise equal it and be marked.
    NodeAt(seat, "Board").SetActive(player && player == LocalPlayer());
    NodeAt(seat, "NameTF").SetActive(player || isComputer);
    if (isComputer) Widget<Text>(seat, "NameTF").SetText(Texts::Get().Find("Lan/Computer"));
    if (!player) return;
    Widget<Text>(seat, "NameTF").SetText(FGCommonUtil::NameOrAnonymous(player->NickName()));
    Widget<Picture>(seat, "Icon_Avatar").SetSprite(PictureOf(player->HeroMetaID(), side));
}

/// A side with its players, and the way to join or leave it.
class FactionRow final : public ListCell {
  public:
    explicit FactionRow(InfluenceData faction) : ListCell("lan/FactionRow"), faction_(std::move(faction)) {
        root_.SetName(faction_.id);
        Widget<Picture>(root_, "Banner").SetColor(faction_.color);
        Widget<Text>(root_, "Banner/TF").SetText(Title());
        ButtonAt(root_, "Right/Btn_Join").AddListener(this, [this] { Choose(faction_.id); });
        // An empty id means no side.
        ButtonAt(root_, "Right/Btn_Leave").AddListener(this, [this] { Choose(""); });
    }

    void Refresh() override {
        std::vector<Player*> players = GameFacade::Find<LanRoomPlayerList>()->Players();
        std::erase_if(players, [this](Player* player) { return player->ChoiceInfluence() != faction_.id; });
        ShowSeats(players);

        const Player* self = LocalPlayer();
        const bool isChosen = self && self->ChoiceInfluence() == faction_.id;
        // On a side that players can join, one of the two buttons shows once the local player
        // exists. Before that, neither does.
        NodeAt(root_, "Right/Btn_Join").SetActive(faction_.isPlayerCanJoin && self && !isChosen);
        NodeAt(root_, "Right/Btn_Leave").SetActive(faction_.isPlayerCanJoin && isChosen);
        NodeAt(root_, "Right/Btn_AI").SetActive(!faction_.isPlayerCanJoin);
    }
    int SortOrder() const override { return faction_.sortOrder; }

  private:
    std::string Title() const {
        const std::string name = faction_.DisplayName();
        if (faction_.isPlayerCanJoin) return name;
        // The pattern is a looked-up text, so fmt can check it only at run time.
        return fmt::format(fmt::runtime(Texts::Get().Find("Lan/ComputerSide")), name);
    }

    static void Choose(const std::string& faction) {
        if (Player* self = LocalPlayer()) self->Switch_Influence(faction);
    }

    void ShowSeats(const std::vector<Player*>& players) {
        // A side for players has six seats or more: 2 players still get 6, and 8 players get 8. A
        // computer side has one.
        const size_t count = faction_.isPlayerCanJoin ? std::max(players.size(), kSeats) : 1;
        Node& group = NodeAt(root_, "Group");
        // Seats are added and removed at the end, and only as many as differ, so an unchanged
        // count keeps the same nodes.
        while (seats_.size() < count) {
            seats_.push_back(FGObjectPool::Request("lan/PlayerSlot"));
            seats_.back()->SetParent(&group, Keep::Local);
        }
        while (seats_.size() > count) {
            FGObjectPool::Recycle(seats_.back());
            seats_.pop_back();
        }
        // Seats beyond the last player get null and show as empty, or as the computer on its side.
        for (size_t i = 0; i < seats_.size(); ++i)
            ShowSeat(*seats_[i], i < players.size() ? players[i] : nullptr, faction_.color, !faction_.isPlayerCanJoin);
    }

    // The row's own copy, so it doesn't depend on the manager's list. The listeners read its id
    // when tapped.
    const InfluenceData faction_;
    std::vector<Node*> seats_;
};

}  // namespace

void LanRoomFactionList::OnStart() {
    auto& list = Widget<FGScrollList>(GetNode(), "");
    for (const InfluenceData& faction : GameFacade::Find<InfluenceManager>()->All())
        list.AddCellRender(std::make_unique<FactionRow>(faction));
    list.SortAllCell();
    // Counted here so that players who are already in the room don't set off the sound at the
    // first notice.
    playerCount_ = GameFacade::Find<LanRoomPlayerList>()->Players().size();
    FarrowgateFacade::NOTIFY().AddListener(Notices::kRoomChanged, this, &LanRoomFactionList::Refresh);
}

void LanRoomFactionList::Refresh() {
    const size_t count = GameFacade::Find<LanRoomPlayerList>()->Players().size();
    // Sounds for arrivals alone: going from 2 to 3 players plays it, while going from 3 to 2 or
    // changing sides doesn't.
    if (count > playerCount_) GameSoundManager::Get().PlaySound("Audio_Soldiers_Show");
    playerCount_ = count;
    Widget<FGScrollList>(GetNode(), "").Refresh();
}
REGISTER_COMPONENT(LanRoomFactionList);

}  // namespace fg
