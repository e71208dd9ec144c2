/*
 * Collects the name, kind, size and seed of a new map and paints a small picture of the land they
 * give. The controls for the land lead to ChooseLand, which rebuilds land_ from their present
 * state and repaints the preview; those for the name lead to Refresh, which only switches the OK
 * button. Confirming hands over the name and the same land_ that was painted.
 */
#include "dialogs/files/NewMapDialog.h"

#include "data/meta/FGCommonUtil.h"
#include "dialogs/files/VirtualFolderListing.h"
#include "engine/base/Random.h"
#include "engine/graphics/Texture.h"
#include "engine/ui/Picture.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/widget/InputField.h"
#include "ui/dialog/FGDialogManager.h"
#include "ui/widget/FGButton.h"
#include "ui/widget/FGToggleGroup.h"
#include "world/projects/MapMaker.h"

namespace fg {
namespace {

constexpr int kMapSizes[] = {60, 90, 120, 150};  // tiles a side
constexpr const char* kSizeButton = "Size_";     // and its place in the table
constexpr const char *kBare = "Core/Btn_Bare", *kEmpty = "Core/Btn_Empty";

uint32_t AnySeed() {
    return static_cast<uint32_t>(Random::Get().Bits());
}

// The number of maps plus one is handed over as the number to begin with, and the check reports a
// name as taken when a listed map already shows it.
std::string ProposeName() {
    const auto maps = VirtualFolderListing::ListProjects(StorageArea::WorkSpace, nullptr);
    return FGCommonUtil::FreeName("Maps/NewName", maps.size() + 1, [&](const std::string& name) {
        return std::ranges::any_of(maps, [&](const auto& map) { return map->DisplayName() == name; });
    });
}

}  // namespace

NewMapDialog::NewMapDialog(Result onCreate)
    : FGDialog("files/NewMap"),
      land_{.seed = AnySeed()},
      onCreate_(std::move(onCreate)),
      kinds_(Child<FGToggleGroup>("Core/Group_ChoiceType")),
      sizes_(Child<FGToggleGroup>("Core/Group_ChoiceSize")),
      name_(Child<Mono_TMP_IllegalDetection>("Core/Name_InputTF")) {
    // Selected before the listeners are added, so the land isn't painted for each of these calls;
    // ChooseLand runs once the rest is tied.
    kinds_.SetSelectBtn("MapType_Defence");
    sizes_.SetSelectBtn(std::string(kSizeButton) + "0");
    for (FGToggleGroup* group : {&kinds_, &sizes_}) group->AddOnChangeListener({this, &NewMapDialog::ChooseLand});
    // The labels come from the table that ChooseLand reads, so Size_0 shows 60 × 60 and also means
    // it.
    for (size_t i = 0; i < std::size(kMapSizes); ++i)
        Child<Text>(fmt::format("Core/Group_ChoiceSize/{}{}/SizeTF", kSizeButton, i))
            .SetText(fmt::format("{0} × {0}", kMapSizes[i]));

    name_.TMP_SetText(ProposeName());
    auto& field = Child<InputField>("Core/Name_InputTF");
    field.onChanged.Add(this, [this](const std::string&) { Refresh(); });
    // The Enter key and the OK button share this path, so the name is checked first either way.
    const auto confirm = [this] { name_.OnceChecked({this, &NewMapDialog::Confirm}); };
    field.onSubmitted.Add(this, [confirm](const std::string&) { confirm(); });
    name_.AddListener({this, [this](const std::string&) { Refresh(); }});
    OnClick("Core/Btn_Dice", [this] {
        // Only the dice changes the seed after construction. Another size or kind keeps it.
        land_.seed = AnySeed();
        ChooseLand();
    });
    BindSparseLand(kBare, kEmpty);
    BindSparseLand(kEmpty, kBare);
    OnClick("Core/Btn_Ok", confirm);
    OnClick("Core/CloseBtn", &NewMapDialog::Close);
    ChooseLand();
    Refresh();
}

void NewMapDialog::Show(Result onCreate) {
    FGDialogManager::Get().OpenPopup(std::unique_ptr<FGDialog>(new NewMapDialog(std::move(onCreate))));
}

void NewMapDialog::OnOpen() {
    Child<InputField>("Core/Name_InputTF").BeginEdit();
}

void NewMapDialog::BindSparseLand(const char* button, const char* other) {
    auto& toggle = Child<FGToggleButton>(button);
    toggle.InitAsAutoToggle();
    toggle.AddOnClickListener(Callback<>(this, [this, other] {
        // Switching one on or off clears the other, so both can be off but not both on.
        Child<FGToggleButton>(other).SetIsSelected(false);
        ChooseLand();
    }));
}

void NewMapDialog::ChooseLand() {
    land_.mode = kinds_.SelectBtnName() == "MapType_Defence" ? MapMode::Defence : MapMode::TD;
    // The last character of the button's name is the place in the table: Size_2 gives 2 and so 120
    // tiles. The clamp keeps other characters inside the table.
    const int place = sizes_.SelectBtnName().back() - '0';
    land_.size = kMapSizes[std::clamp(place, 0, static_cast<int>(std::size(kMapSizes)) - 1)];
    // Computed afresh each time from an untouched MapPlan, so switching the bare land off brings
    // the usual amount back. One value serves all three.
    land_.lakes = land_.hills = land_.woods = Child<FGToggleButton>(kBare).IsSelected() ? 0 : MapPlan().woods;
    land_.isEmpty = Child<FGToggleButton>(kEmpty).IsSelected();
    // Another seed isn't offered while the land is to be empty.
    Child<FGButton>("Core/Btn_Dice").SetInteractable(!land_.isEmpty);
    const MapSource source = MapSource::ForPlayer(land_);
    Child<Picture>("Core/Preview/Map")
        .SetTexture(std::make_shared<Texture>(MapMaker(source).PaintMiniMap(), Texture::Settings{.hasMipmaps = true}));
}

void NewMapDialog::Refresh() {
    Child<FGButton>("Core/Btn_Ok").SetInteractable(!name_.GetName().empty());
}

void NewMapDialog::Confirm() {
    const std::string name = name_.GetName();
    // Needed although the OK button is disabled for an empty name, because submitting the input
    // field comes here as well.
    if (name.empty()) return;
    Guarded("a new map", [&] { onCreate_(name, land_); });
    Close();
}

}  // namespace fg
