/*
 * Gives a driving script commands that tap, drag, type, scroll and resize, and others that list
 * what can be pressed or check that texts and buttons fit. Commands for input push events into the
 * InputQueue, as a device would, and then wait for the next frame so that the game can react.
 * Places are worked out first and tested with Ui::Find, so a covered, disabled or invisible goal
 * ends in a DriveError instead of a touch on something else. AddUiCommands registers it all, along
 * with the visible text and the state of the edit.
 */
#include "engine/ui/UiCommands.h"

#include <nlohmann/json.hpp>

#include "engine/drive/Drive.h"
#include "engine/frame/Clock.h"
#include "engine/frame/Patience.h"
#include "engine/graphics/Window.h"
#include "engine/input/InputEvents.h"
#include "engine/objects/Node.h"
#include "engine/objects/Scenes.h"
#include "engine/render/Camera.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Ui.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/widget/Button.h"
#include "engine/ui/widget/InputField.h"
#include "engine/ui/widget/ScrollView.h"

namespace engine {
namespace {

using Words = Drive::Words;
using Phase = PointerEvent::Phase;

// This only queues the event. Nothing reacts before the queue is read, so callers wait a frame
// before they send the next phase.
void Point(Phase phase, Vec2 pixel) {
    PointerEvent event;
    event.phase = phase;
    event.position = pixel;
    InputQueue::Get().Push(event);
}

/// Where the main camera shows a point of the scene.
Vec2 PixelOf(Vec3 point, const std::string& name) {
    const Camera* camera = Camera::Main();
    if (!camera) throw DriveError("the scene has no camera");
    Vec3 pixel = camera->ToScreen(point);
    Vec2 screen(Ui::Get().ScreenSize());
    // The pixel must lie on the screen and its z mustn't be negative; x and y alone wouldn't be
    // enough to tell.
    if (pixel.z < 0 || !Rect{0, 0, screen.x, screen.y}.Contains(Vec2(pixel)))
        throw DriveError(name + " is out of view");
    return Vec2(pixel);
}

/// The same, if a finger there would reach the scene.
Vec2 PixelToTouch(Vec3 point, const std::string& name) {
    // Find gives null where no graphic takes the touch, which is just where the scene gets it.
    Vec2 pixel = PixelOf(point, name);
    const Graphic* above = Ui::Get().Find(pixel);
    if (above) throw DriveError(name + " is covered by " + above->GetNode().Path());
    return pixel;
}

/// The middle of what can be seen of the node, if a finger there would reach it.
Vec2 PlaceToTap(Node& node) {
    UiRect* rect = node.Get<UiRect>();
    // A node without a rectangle on a canvas is taken for a thing in the scene and reached through
    // the main camera.
    if (!rect || !rect->GetCanvas()) return PixelToTouch(node.Position(), node.Path());
    Vec2 screen(Ui::Get().ScreenSize());
    // Only the part on the screen counts: on a screen 1280 wide, a node from 1200 to 1400 is seen
    // up to 1280 and tapped at 1240.
    Rect seen = Intersect(rect->ScreenRect(), {0, 0, screen.x, screen.y});
    if (seen.width <= 0 || seen.height <= 0) throw DriveError(node.Path() + " lies outside the screen");
    Vec2 pixel(seen.x + seen.width / 2, seen.y + seen.height / 2);

    Graphic* hit = Ui::Get().Find(pixel);
    if (!hit) throw DriveError(node.Path() + " takes no touches, or is scrolled out of sight");
    auto* wanted = node.GetAbove<TouchTarget>();
    TouchTarget* target = Ui::TargetOf(*hit);
    // Hitting the node or something under it will do, and so will another graphic of the same
    // target: the label of a button is reached even if the button's background takes the touch.
    bool isReached = hit->GetNode().IsUnder(node) || (wanted && wanted == target);
    if (!isReached) throw DriveError(node.Path() + " is covered by " + hit->GetNode().Path());
    if (target && !target->IsInteractable()) throw DriveError(target->GetNode().Path() + " is disabled");
    return pixel;
}

/// In the middle of the tile, on the ground.
Vec3 PointOfTile(float x, float z) {
    // Rounds down, also below zero: 3.7 gives 3.5, and -0.2 gives -0.5.
    return {std::floor(x) + 0.5f, 0, std::floor(z) + 0.5f};
}

std::string NameOfTile(float x, float z) {
    return fmt::format("tile {} {}", x, z);
}

Vec2 TileToTouch(float x, float z) {
    return PixelToTouch(PointOfTile(x, z), NameOfTile(x, z));
}

// Press and release are in different frames, so that whoever looks once a frame sees the finger
// down.
Routine<> TapAt(Vec2 pixel) {
    Point(Phase::Down, pixel);
    co_await NextFrame();
    Point(Phase::Up, pixel);
    co_await NextFrame();
}

// The node is looked up inside the try, so a DriveError from the search counts as no place, too.
// Other exceptions pass through.
template <class Find>
std::optional<Vec2> FindPlaceToTap(Find findNode) {
    try {
        return PlaceToTap(findNode());
    } catch (const DriveError&) {
        return std::nullopt;
    }
}

/// How far, along one axis, a finger that goes from here still presses the same.
float Reach(Vec2 from, Vec2 step) {
    const auto targetAt = [](Vec2 pixel) {
        Graphic* hit = Ui::Get().Find(pixel);
        return hit ? Ui::TargetOf(*hit) : nullptr;
    };
    const TouchTarget* target = targetAt(from);
    const Vec2 screen(Ui::Get().ScreenSize());
    float reach = 0;
    // Goes on pixel by pixel until the target changes or the screen ends. The pixel at the start
    // is counted, so a place inside the screen gives at least 1.
    for (Vec2 at = from; Rect{0, 0, screen.x, screen.y}.Contains(at) && targetAt(at) == target; at += step) ++reach;
    return reach;
}

/// Where a finger would press each thing that it can press now.
void PrintTargets(Node& node) {
    // Leaves out everything below an inactive node as well.
    if (!node.IsActive()) return;
    if (auto* target = node.Get<TouchTarget>(); target && target->IsInteractable()) {
        // Both directions count the middle pixel, hence the 1 that is taken off: 40 to the right
        // and 30 to the left make a width of 69.
        if (auto place = FindPlaceToTap([&]() -> Node& { return node; }))
            fmt::print("{} {} {:.0f}x{:.0f} {}\n", place->x, place->y,
                       Reach(*place, {1, 0}) + Reach(*place, {-1, 0}) - 1,
                       Reach(*place, {0, 1}) + Reach(*place, {0, -1}) - 1, node.Path());
    }
    for (Node* child : node.Children()) PrintTargets(*child);
}

Routine<> ListTargets(Words) {
    for (Node* root : Scenes::Get().Roots()) PrintTargets(*root);
    // The dot alone on a line marks the end of the list, and the flush sends it on at once, even
    // into a pipe.
    fmt::print(".\n");
    std::fflush(stdout);
    co_return;
}

/// One of several fingers at once; it stays where it is until it is moved or lifted.
Routine<> MoveFinger(Words words) {
    constexpr std::pair<const char*, Phase> kPhases[] = {
        {"down", Phase::Down}, {"move", Phase::Move}, {"up", Phase::Up}, {"cancel", Phase::Cancelled}};
    // The number of words is tested inside the search, so a wrong count finds no phase and gets
    // the same message as an unknown one.
    const auto* phase =
        std::ranges::find_if(kPhases, [&](auto& each) { return words.size() == 4 && words[1] == each.first; });
    if (phase == std::end(kPhases)) throw DriveError("touch FINGER down|move|up|cancel X Y");
    PointerEvent event{.phase = phase->second, .finger = static_cast<int>(Drive::Number(words, 0))};
    event.position = {Drive::Number(words, 2), Drive::Number(words, 3)};
    InputQueue::Get().Push(event);
    co_await NextFrame();
}

/// Over when a finger reaches the node and it rests; or when patience ends.
Routine<> WaitForRest(std::string path, float seconds) {
    constexpr int kRest = 5;  // frames: a window that opens stands still for the first one or two
    Patience patience(seconds);
    std::optional<Vec2> last;
    for (int rested = 0; rested < kRest && !patience.IsOver();) {
        const std::optional<Vec2> place = FindPlaceToTap([&]() -> Node& { return Drive::FindNode(path); });
        // Counts frames in a row with the same place. The first sight gives 0, so five more equal
        // ones are needed; a move or a failed search starts again from 0.
        rested = place && place == last ? rested + 1 : 0;
        last = place;
        co_await NextFrame();
    }
}

// The wait itself doesn't fail when its time is up. The place is looked up anew afterwards, and
// that search throws the error that says what is in the way.
Routine<> Tap(Words words) {
    if (words.empty() || words.size() > 2) throw DriveError("tap PATH [SECONDS]");
    if (words.size() == 2) co_await WaitForRest(words[0], Drive::Number(words, 1));
    co_await TapAt(PlaceToTap(Drive::FindNode(words[0])));
}

Routine<> Drag(Vec2 from, Vec2 to, float seconds) {
    Point(Phase::Down, from);
    // Real time, so the drag takes as long as asked even if the game is paused or slowed.
    double start = Clock::Get().RealNow();
    for (float part = 0; part < 1;) {
        co_await NextFrame();
        float passed = static_cast<float>(Clock::Get().RealNow() - start);
        // With 0.5 seconds and a frame every 0.1, the parts are 0.2, 0.4 and so on up to 1. Zero
        // seconds or less make a single move straight to the end.
        part = seconds > 0 ? std::min(1.0f, passed / seconds) : 1;
        Point(Phase::Move, glm::mix(from, to, part));
    }
    // The finger rests at its goal for a frame before it is lifted.
    co_await NextFrame();
    Point(Phase::Up, to);
    co_await NextFrame();
}

Routine<> Press(Words words) {
    if (words.empty()) throw DriveError("key NAME [SECONDS]");
    KeyEvent event;
    // "Control+A", "Shift+Left"
    std::string key = words[0];
    // Takes one modifier off the front at a time: "Control+Shift+A" becomes "Shift+A" and then
    // "A". A plus at the very end is the key itself, so "Control++" leaves "+".
    for (size_t plus; (plus = key.find('+')) != std::string::npos && plus + 1 < key.size(); key.erase(0, plus + 1)) {
        event.hasControl |= key.starts_with("Control+");
        event.hasShift |= key.starts_with("Shift+");
    }
    event.key = event.place = key;
    event.isDown = true;
    InputQueue::Get().Push(event);
    words.size() > 1 ? co_await RealSeconds(Drive::Number(words, 1)) : co_await NextFrame();
    // The same event goes out again, so the release has the key and modifiers of the press.
    event.isDown = false;
    InputQueue::Get().Push(event);
    co_await NextFrame();
}

Routine<> Type(Words words) {
    if (words.size() != 1) throw DriveError("type \"TEXT\"");
    // Without an edited field the Ui wouldn't take the text, and the command would seem to have
    // worked.
    if (!Ui::Get().Edited()) throw DriveError("no input field is being edited");
    // The whole text goes out as one event, not letter by letter.
    InputQueue::Get().Push(TextEvent{words[0], false});
    co_await NextFrame();
}

Routine<> Wheel(float notches) {
    // The wheel turns in the middle of the screen, so it reaches whatever lies there.
    InputQueue::Get().Push(WheelEvent{Vec2(Ui::Get().ScreenSize()) / 2.0f, notches});
    co_await NextFrame();
}

Routine<> Resize(IVec2 pixels) {
    if (pixels.x < 1 || pixels.y < 1) throw DriveError("no window is that small");
    // The size goes to the window, not to the Ui.
    Window::Get().SetSize(pixels);
    co_await NextFrame();
}

bool IsCutByWindow(UiRect& rect) {
    constexpr float kRounding = 1;
    const Vec2 screen(Ui::Get().ScreenSize());
    const Rect whole = rect.ScreenRect(), seen = Intersect(whole, {0, 0, screen.x, screen.y});
    const bool isSeen = seen.width > 0 && seen.height > 0;
    return isSeen && (seen.width < whole.width - kRounding || seen.height < whole.height - kRounding);
}

/// What lies in a list may be cut, and what waits outside the window isn't seen.
void CheckFit(Node& node) {
    UiRect* rect = node.Get<UiRect>();
    // An inactive or fully transparent node is skipped together with its children.
    if (!node.IsActive() || (rect && rect->Alpha() == 0)) return;
    if (auto* text = node.Get<Text>(); text && !text->GetText().empty()) {
        constexpr float kRounding = 2;
        const Vec2 size = rect->Size(), needed = text->TextSize();
        // The height has more play than the width: a place of 100x40 takes a text of up to 102x48.
        // A word that had to be broken fails at any size.
        if (needed.x > size.x + kRounding || needed.y > size.y * 1.15f + kRounding || text->BreaksWord())
            throw DriveError("the text of " + node.Path() + " is larger than its place");
        constexpr float kReadable = 8;  // pixels from line to line
        // The line height is brought from the node's units to pixels by the length of its upward
        // axis on the screen: 16 units at a scale of 0.4 are 6.4 pixels, which is too small.
        if (text->LineHeight() * glm::length(rect->ToScreen().y) < kReadable)
            throw DriveError("the text of " + node.Path() + " had to become so small that nobody can read it");
    }
    if (node.Get<Button>() && !node.GetAbove<ScrollView>() && IsCutByWindow(*rect))
        throw DriveError(node.Path() + " is cut by the edge of the window");
    for (Node* child : node.Children()) CheckFit(*child);
}

Routine<> CheckFits(Words) {
    // The first thing that doesn't fit throws and ends the check, so one run reports one problem.
    for (Node* root : Scenes::Get().Roots()) CheckFit(*root);
    co_return;
}

std::string VisibleText(const Node& node) {
    auto* text = node.Get<Text>();
    return text ? text->GetText() : "";
}

}  // namespace

// The lambdas read their numbers when the command is run, not when it is registered; they copy the
// function pointer, so they don't depend on this call.
void AddUiCommands(Drive& drive) {
    const auto number = &Drive::Number;
    drive.AddCommand("tap PATH [SECONDS]", Tap);  // waits so long until it can
    drive.AddCommand("tap-at X Y  (pixels from the bottom left)",
                     [=](Words words) { return TapAt({number(words, 0), number(words, 1)}); });
    drive.AddCommand("drag X Y X2 Y2 SECONDS", [=](Words words) {
        return Drag({number(words, 0), number(words, 1)}, {number(words, 2), number(words, 3)}, number(words, 4));
    });
    drive.AddCommand("tap-tile X Z",
                     [=](Words words) { return TapAt(TileToTouch(number(words, 0), number(words, 1))); });
    drive.AddCommand("drag-tile X Z X2 Z2 SECONDS", [=](Words words) {
        const float x = number(words, 2), z = number(words, 3);
        // Only the first tile must be open to a touch. The last one just has to be in view, since
        // a drag may end beneath the interface.
        return Drag(TileToTouch(number(words, 0), number(words, 1)), PixelOf(PointOfTile(x, z), NameOfTile(x, z)),
                    number(words, 4));
    });
    drive.AddCommand("touch FINGER down|move|up|cancel X Y", MoveFinger);
    drive.AddCommand("touchable", ListTargets);  // places, sizes and paths, in pixels, of all that can be pressed
    drive.AddCommand("wheel N", [=](Words words) { return Wheel(number(words, 0)); });
    drive.AddCommand("key NAME [SECONDS]", Press);
    drive.AddCommand("type \"TEXT\"", Type);
    drive.AddCommand("resize WIDTH HEIGHT",
                     [=](Words words) { return Resize(IVec2(number(words, 0), number(words, 1))); });
    drive.AddCommand("fits", CheckFits);  // an error when a text or a button doesn't
    drive.AddVisibleText(VisibleText);
    drive.AddState([](nlohmann::json& state) {
        // The entry is there only during an edit, so its absence means that no field is being
        // edited.
        if (const InputField* field = Ui::Get().Edited()) state["edited"] = field->GetNode().Path();
    });
}

}  // namespace engine
