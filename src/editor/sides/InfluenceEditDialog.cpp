/*
 * Edits one side in place, with neither an OK nor a way to cancel. The handlers write into the
 * side's data through Side(), and Refresh copies that data back into the widgets. The name goes
 * through Rename, which protects names that are text keys, and the colour through the manager.
 * Tags, colour, relations and the starting tile are chosen in dialogs or tools of their own, which
 * mostly report back through callbacks.
 */
#include "editor/sides/InfluenceEditDialog.h"

#include "core/scene/GameFacade.h"
#include "data/meta/MetaI18N.h"
#include "editor/menu/ColorPickerDialog.h"
#include "editor/menu/StringListDialog.h"
#include "editor/pick/MapTilePickTool.h"
#include "editor/sides/InfluenceRelationDialog.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Theme.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/text/Texts.h"
#include "engine/ui/widget/Toggle.h"
#include "ui/dialog/FGDialogManager.h"
#include "ui/widget/Mono_TMP_IllegalDetection.h"
#include "world/influence/InfluenceManager.h"
#include "world/objects/OSOServices.h"

namespace fg {

InfluenceEditDialog::InfluenceEditDialog(std::string side) : FGDialog("sides/Edit"), id_(std::move(side)) {
    auto& name = Child<Mono_TMP_IllegalDetection>("Core/Rows/Group_Name/Input_Name");
    name.AddListener({this, [this, &name](const std::string&) { Rename(name.GetName()); }});
    // Any value but 0 goes to 0, so 0 becomes 1, and 1 becomes 0 again.
    OnClick("Core/Rows/Group_Alignment/Btn_Switch", [this] {
        Side().alignment = Side().alignment == 0 ? 1 : 0;
        Refresh();
    });
    OnClick("Core/Rows/Group_Tag/Btn_Edit", &InfluenceEditDialog::EditTags);
    OnClick("Core/Rows/Group_Color/Btn_Choice", &InfluenceEditDialog::ChooseColor);
    OnClick("Core/Rows/Group_Relationship/Btn_Edit", [this] { InfluenceRelationDialog::Show(id_); });
    OnClick("Core/Rows/Group_BornTile/Btn_Choice", &InfluenceEditDialog::PickBornTile);
    // Needs no Refresh, as the box already shows the new state.
    Child<Toggle>("Core/Rows/Group_IsPlayerCanJoin/CheckBox").onChanged.Add(this, [this](bool isOn) {
        Side().isPlayerCanJoin = isOn;
    });
    // Close is handed to the name field and not called directly, so the field decides when its
    // check is done and the dialog may go.
    OnClick("Core/CloseBtn", [this, &name] { name.OnceChecked({this, &InfluenceEditDialog::Close}); });
}

void InfluenceEditDialog::Show(const std::string& side) {
    FGDialogManager::Get().OpenWindow(std::unique_ptr<FGDialog>(new InfluenceEditDialog(side)));
}

// Looked up anew at each call, so no reference is kept between two events. The side must exist as
// long as the dialog is used, for the result of Edit isn't checked.
InfluenceData& InfluenceEditDialog::Side() const {
    return *GameFacade::Find<InfluenceManager>()->Edit(id_);
}

void InfluenceEditDialog::Refresh() {
    const InfluenceData& side = Side();
    const Theme& theme = Theme::Get();
    // A side without a name of its own gets an empty field, not whatever DisplayName() gives for
    // it.
    Child<Mono_TMP_IllegalDetection>("Core/Rows/Group_Name/Input_Name")
        .TMP_SetText(side.name.empty() ? "" : side.DisplayName());
    auto& alignment = Child<Text>("Core/Rows/Group_Alignment/Btn_Switch/Label");
    alignment.SetKey(side.alignment == 0 ? "善良" : "邪恶");
    // The colours are dereferenced unchecked: the theme has to know "good", "bad" and, for the
    // place below, "text".
    alignment.SetColor(*theme.FindColor(side.alignment == 0 ? "good" : "bad"));
    Child<Text>("Core/Rows/Group_UID/MsgTF").SetText(side.id);
    Child<Text>("Core/Rows/Group_Tag/TagTF").SetText(MetaI18N::JoinTags(side.customTagList));
    Child<Picture>("Core/Rows/Group_Color/Img_Color").SetColor(side.color);
    Child<Toggle>("Core/Rows/Group_IsPlayerCanJoin/CheckBox").SetOn(side.isPlayerCanJoin);

    const bool hasTile = side.HasBornTile();
    const bool hasHome = !GameFacade::Find<OSOServices>()->index.GetHomebases(side.id).empty();
    auto& place = Child<Text>("Core/Rows/Group_BornTile/PosTF");
    // A tile of its own comes before a homebase: a side with tile 12,7 and a homebase shows
    // "12,7". With the homebase alone it shows the text for that, and with neither the word for
    // none, in the "bad" colour.
    place.SetText(hasTile   ? fmt::format("{},{}", side.bornTile.x, side.bornTile.y)
                  : hasHome ? Texts::Get().Find("Sides/AtHomebase")
                            : MetaI18N::Translate("无"));
    place.SetColor(*theme.FindColor(hasTile ? "good" : hasHome ? "text" : "bad"));
}

/// The game's own names are keys of the text table: whoever only looks at one leaves it as it is.
void InfluenceEditDialog::Rename(const std::string& name) {
    // The field was filled from DisplayName(), so an equal text means that nothing was changed. If
    // a key is shown as "Red", then "Red" keeps the key, while "Reds" replaces it.
    if (name != Side().DisplayName()) Side().name = name;
}

void InfluenceEditDialog::EditTags() {
    StringListDialog::Show(Side().customTagList, {this, [this](const std::vector<std::string>& tags) {
                                                      // The dialog gives back the whole list, which
                                                      // replaces the old one; Refresh then joins the tags
                                                      // anew for the label.
                                                      Side().customTagList = tags;
                                                      Refresh();
                                                  }});
}

void InfluenceEditDialog::ChooseColor() {
    ColorPickerDialog::Show(Side().color, {this, [this](const Color& color) {
                                               GameFacade::Find<InfluenceManager>()->SetColor(id_, color, true);
                                           }});
}

void InfluenceEditDialog::PickBornTile() {
    // Starts from the present tile. The callback also gets an object, but only the tile is stored.
    GameFacade::Find<MapTilePickTool>()->Open(TilePickMode::PickTile, Side().bornTile,
                                              {this, [this](IVec2 tile, OSOHost*) { Side().bornTile = tile; }});
}

}  // namespace fg
