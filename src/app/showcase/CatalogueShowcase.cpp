/*
 * Shows records of the design tables in a grid, with one tab for each table or pair of tables. A
 * click on a tab rebuilds entries_ and gives the grid the new count, and the grid has its cells
 * filled by index through Fill. The NumbersOf overloads turn different kinds of record into the
 * same list of named numbers, so that one cell layout serves them all. A change of language
 * refills the shown cells and leaves entries_ as it is.
 */
#include <fmt/format.h>

#include "data/meta/MetaI18N.h"
#include "data/meta/objects/ObjectTemplates.h"
#include "data/meta/tables/ActorConfigTable.h"
#include "engine/model/ModelPictures.h"
#include "engine/objects/ComponentType.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Theme.h"
#include "engine/ui/layout/ItemGrid.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/text/Texts.h"
#include "engine/ui/widget/Button.h"
#include "ui/help/MetaHelpDialog.h"

namespace fg {
namespace {

constexpr int kPicturePixels = 256;
constexpr Color kFriends{0.25f, 0.55f, 0.95f, 1};
constexpr Color kFoes{0.85f, 0.2f, 0.15f, 1};

struct Number {
    const char* key;  ///< of its name in the text table
    float value;
};
using Numbers = std::vector<Number>;

// The * 1.0f makes floats of integer fields, since an int variable in braces would be a narrowing
// conversion that doesn't compile.
Numbers NumbersOf(const BuildItemMeta& build) {
    return {{"Gold", build.costGold * 1.0f},    {"Life", build.maxBlood * 1.0f},
            {"Damage", build.damage * 1.0f},    {"Cooldown", build.cooldown},
            {"Range", build.attackRange},       {"Soldiers", build.summonUnitNum * 1.0f},
            {"People", build.population * 1.0f}};
}
Numbers NumbersOf(const EconomyBuildMeta& build) {
    return {{"Gold", build.costGold * 1.0f},
            {"Life", build.maxBlood * 1.0f},
            {"Income", build.maintainGold * 1.0f},
            {"People", build.population * 1.0f},
            {"Power", build.power * 1.0f}};
}
Numbers NumbersOf(const EnvBuildMeta& build) {
    return {{"Life", build.maxBlood * 1.0f},  {"Damage", build.damage * 1.0f},    {"Cooldown", build.cooldown},
            {"Push", build.physicForcePower}, {"Width", build.buildSizeX * 1.0f}, {"Depth", build.buildSizeY * 1.0f}};
}
Numbers NumbersOf(const GoblinBuildMeta& build) {
    return {{"Life", build.maxBlood * 1.0f}, {"Area", build.areaDiameter * 1.0f}};
}
Numbers NumbersOf(const UnitMeta& unit) {
    return {{"Life", unit.maxBlood * 1.0f},       {"Damage", unit.damage * 1.0f},
            {"Cooldown", unit.cooldown},          {"Speed", unit.moveSpeed},
            {"Range", unit.AttackRange().second}, {"Reward", unit.goldDeadReward * 1.0f}};
}
Numbers NumbersOf(const TrainUnitMeta& train) {
    return {{"Life", train.maxBlood * 1.0f}, {"Damage", train.damage * 1.0f}, {"Speed", train.moveSpeed}};
}
// Life, damage and cooldown come from the hero's entry for level 1, speed and range from the hero
// itself. Without that entry the list is empty, and the cell shows no numbers.
Numbers NumbersOf(const HeroMeta& hero) {
    const HeroLevelMeta* level = ActorConfigTable::Get().Derived().heroLevels.GetByLevel(hero.metaID, 1);
    if (!level) return {};
    return {{"Life", level->maxHP * 1.0f},
            {"Damage", level->damage * 1.0f},
            {"Cooldown", level->cooldown},
            {"Speed", hero.moveSpeed},
            {"Range", hero.attackRange}};
}

/// Of whom it mostly belongs to.
const Color& ColorOf(const std::string& metaID) {
    // Decided by the start of the id alone, so an id with none of these three prefixes counts as a
    // friend.
    const bool isFoe = metaID.starts_with("Goblin_") || metaID.starts_with("Boss_") || metaID.starts_with("Undead_");
    return isFoe ? kFoes : kFriends;
}

// Records without a sort order count as 0, which puts them level with those whose order is 0 and
// before those with a higher one.
int OrderOf(const MetaRecord& record) {
    const auto* sorted = dynamic_cast<const ISortOrderMeta*>(&record);
    return sorted ? sorted->SortOrder() : 0;
}

/// Two on a line; what is 0 isn't worth a word.
std::string Describe(const Numbers& numbers) {
    std::string text;
    int count = 0;
    for (const Number& number : numbers) {
        if (number.value == 0) continue;
        // Only the numbers that are shown count here. With Gold 50, Life 0, Damage 20 and Cooldown
        // 1.5, Life is skipped, Damage follows Gold after three spaces and Cooldown opens the
        // second line.
        const char* gap = count == 0 ? "" : count % 2 ? "   " : "\n";
        ++count;
        text += fmt::format("{}<color=muted>{}</color> {:g}", gap,
                            Texts::Get().Find(std::string("Catalogue/") + number.key), number.value);
    }
    return text;
}

}  // namespace

/// Everything that the design tables hold: its looks, names and numbers, and what it does. `enter showcase catalogue`
class CatalogueShowcase final : public Component {
  public:
    void OnStart() override {
        grid_ = At<ItemGrid>(GetNode(), "Grid");
        // Set before the pages are bound, because BindPage can give the grid its first count at
        // once.
        grid_->SetProvider({this, &CatalogueShowcase::Fill});
        BindPage("Towers", [](const MetaTableSet& tables, auto& add) { add(tables.buildItems); });
        BindPage("Economy", [](const MetaTableSet& tables, auto& add) { add(tables.economyBuilds); });
        BindPage("Map", [](const MetaTableSet& tables, auto& add) {
            add(tables.envBuilds);
            add(tables.goblinBuilds);
        });
        BindPage("Units", [](const MetaTableSet& tables, auto& add) { add(tables.units); });
        BindPage("Heroes", [](const MetaTableSet& tables, auto& add) {
            add(tables.heroes);
            add(tables.trains);
        });
        At<Button>(GetNode(), "Top/Btn_Language")->onClick.Add(this, [] { Texts::Get().SetLanguage(OtherLanguage()); });
        Texts::Get().onLanguageChanged.Add(this, [this] { grid_->RefreshShown(); });
    }

  private:
    // The record points into the tables of ActorConfigTable, so an entry is good only as long as
    // they stay in place. The function hides the record's own type, for which the NumbersOf
    // overload was picked when the entry was added.
    struct Entry {
        const MetaRecord* record;
        std::function<Numbers()> numbers;
    };

    template <class T>
    static T* At(Node& node, std::string_view path) {
        return node.Find(path)->Get<T>();
    }
    static std::string OtherLanguage() { return Texts::Get().Language() == "zh" ? "en" : "zh"; }

    /// The first one is shown at once.
    template <class Choose>
    void BindPage(const std::string& name, Choose choose) {
        Node& tab = *GetNode().Find("Top/Btn_" + name);
        // The handler outlives this call, so choose is copied into it; the tab is a node and is
        // held by reference.
        const auto show = [this, choose, &tab] {
            // The old tab gets its plain look back before open_ moves on. A click on the open tab
            // passes through both looks and ends up selected again.
            if (open_) open_->Get<Picture>()->SetSprite(Theme::Get().FindSprite("button"));
            open_ = &tab;
            tab.Get<Picture>()->SetSprite(Theme::Get().FindSprite("selected"));
            entries_.clear();
            const auto add = [this](const auto& list) {
                // Here record refers to the element in the table, not to a copy in the loop, so
                // the captured reference stays valid after the loop.
                for (const auto& record : list) entries_.push_back({&record, [&record] { return NumbersOf(record); }});
            };
            choose(ActorConfigTable::Get().Tables(), add);
            // Being stable, the sort keeps table order among equal records; on a page with two
            // tables, those of the first come first.
            std::ranges::stable_sort(entries_, {}, [](const Entry& entry) { return OrderOf(*entry.record); });
            grid_->SetCount(static_cast<int>(entries_.size()), true);
        };
        tab.Get<Button>()->onClick.Add(this, show);
        // After a page without records entries_ is still empty, so the next page bound is tried
        // instead.
        if (entries_.empty()) show();
    }

    void Fill(int index, Node& cell) {
        const Entry& entry = entries_[static_cast<size_t>(index)];
        const std::string& id = entry.record->metaID;
        // Only a cell that hasn't been filled yet is still called "Cell", so the handler is added
        // once, however often Fill runs for it. It reads the name at the time of the click and
        // thus opens the record that the cell shows then.
        if (cell.Name() == "Cell")
            cell.Get<Button>()->onClick.Add(this, [&cell] { MetaHelpDialog::Show(cell.Name()); });
        cell.SetName(id);
        At<Picture>(cell, "Portrait")
            ->SetTexture(ModelPictures::Get().Get(ModelOfMeta(id), ColorOf(id), kPicturePixels));
        At<Text>(cell, "Name")->SetText(MetaI18N::GetMetaDisplayName(id, true));
        At<Text>(cell, "OtherName")->SetText(NameInOtherLanguage(id));
        At<Text>(cell, "Numbers")->SetText(Describe(entry.numbers()));
    }

    // An id without a text of its own borrows the name of its build tag. With no tag either, the
    // id is looked up all the same.
    static std::string NameInOtherLanguage(const std::string& id) {
        const std::string prefix = "Name_Desc/Name_";
        const std::string& tag = ActorConfigTable::Get().BuildTagOf(id);
        const bool isOwn = Texts::Get().Has(prefix + id) || tag.empty();
        return Texts::Get().Find(prefix + (isOwn ? id : tag), OtherLanguage());
    }

    std::vector<Entry> entries_;
    ItemGrid* grid_ = nullptr;
    Node* open_ = nullptr;  // the button of the page that is shown
};
REGISTER_COMPONENT(CatalogueShowcase);

}  // namespace fg
