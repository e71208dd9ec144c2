/*
 * Compares the cost of laying out a list of 500 rows after one text has changed with the cost of
 * doing it after every rectangle was marked. Both use the same List, which is laid out once when
 * built, so the timed loops start from a finished layout. The baseline is thus the same layout
 * code with nothing left to reuse.
 */
#include <benchmark/benchmark.h>

#include "engine/frame/Clock.h"
#include "engine/input/InputEvents.h"
#include "engine/objects/ObjectLoop.h"
#include "engine/objects/Scenes.h"
#include "engine/objects/Templates.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Theme.h"
#include "engine/ui/Ui.h"
#include "engine/ui/layout/LayoutGroup.h"
#include "engine/ui/text/Text.h"

namespace engine {
namespace {

constexpr int kRows = 500;

// The height of a row follows from its contents, and Name takes up the width that is left. A new
// text can therefore affect more than its own rectangle.
constexpr const char* kRow = R"(Row size=(0, auto)
    + Picture sprite=card
    + RowLayout padding=12 gap=12
    Icon size=(64, 64)
        + Picture sprite=icon/castle
    Name size=auto grow=1
        + Text text="A row with a name"
    Price size=auto
        + Text text="250"
)";

/// A list as players see them: rows that are as high as their texts ask.
struct List {
    Clock clock;
    Theme theme;
    // Any name yields the row, so "row" below is only a label.
    Templates templates{[](const std::string&) { return std::optional<std::string>(kRow); }};
    Scenes scenes;
    Ui ui;
    ObjectLoop loop;
    // Initialized after the scenes and the interface above it, which have to exist before a node
    // with a canvas is made.
    Canvas& canvas = Node::Make("Canvas").Add<Canvas>();
    std::vector<Text*> names;

    List() {
        Node& list = Node::Make("List", &canvas.GetNode());
        list.Add<UiRect>().SetAnchor("fill-top");
        list.Get<UiRect>()->SetAutoSize(false, true);
        list.Add<ColumnLayout>().stretch = true;
        // Keeps the Name text of each row in row order, so that a benchmark can reach row i
        // without a search.
        for (int i = 0; i < kRows; ++i) names.push_back(Instantiate("row", &list)->Find("Name")->Get<Text>());
        canvas.LayOut();
    }
    ~List() { loop.Quit(); }
};

void OneTextChanged(benchmark::State& state) {
    List list;
    bool isLonger = false;
    for (auto _ : state) {
        // Flips on each pass, so the text really differs from the one before. The rows start with
        // "A row with a name", so the first pass sets "Another name".
        isLonger = !isLonger;
        list.names[kRows / 2]->SetText(isLonger ? "Another name" : "A row with a name");
        list.canvas.LayOut();
    }
}
BENCHMARK(OneTextChanged)->Name("layout");

void Everything(benchmark::State& state) {
    List list;
    std::vector<UiRect*> rects;
    // Collected once, as the loop neither adds nor removes nodes.
    list.canvas.GetNode().Collect(rects);
    for (auto _ : state) {
        // Marks every rectangle, so that LayOut cannot pass over the parts that did not change.
        // The marking itself is in the measured time.
        for (UiRect* rect : rects) rect->MarkLayout();
        list.canvas.LayOut();
    }
}
BENCHMARK(Everything)->Name("layout/baseline");

}  // namespace
}  // namespace engine
