#include "engine/input/Actions.h"

#include "engine/base/Outline.h"
#include "engine/base/Words.h"

namespace engine {
namespace {

template <class Value>
Value ReadName(std::initializer_list<std::pair<std::string_view, Value>> names, const std::string& text,
               std::string_view file, int line) {
    Value value{};
    if (!ReadWord(text, value, names)) throw OutlineError(fmt::format("{}:{}: what is '{}'?", file, line, text));
    return value;
}

}  // namespace

void InputAction::Start(Vec2 value) {
    if (isUnderWay_) return;
    isUnderWay_ = true;
    value_ = value;
    onStarted(value);
}

void InputAction::Perform(Vec2 value) {
    value_ = value;
    onPerformed(value);
}

void InputAction::Cancel() {
    if (!isUnderWay_) return;
    isUnderWay_ = false;
    onCancelled(value_);
    value_ = Vec2(0);
}

ActionMaps::ActionMaps(std::string_view outline, std::string_view file) {
    using Source = InputAction::Source;
    using Hold = InputAction::Hold;
    for (const OutlineItem& mapItem : ParseOutline(outline, file)) {
        Map& map = maps_->emplace_back();
        map.name = mapItem.word;
        for (const OutlineItem& actionItem : mapItem.children) {
            auto& action = map.actions.emplace_back(std::make_unique<InputAction>());
            action->name_ = actionItem.word;
            for (const OutlineItem& item : actionItem.children) {
                InputAction::Binding binding{};
                binding.source = ReadName<Source>({{"Wheel", Source::Wheel},
                                                   {"MouseDeltaX", Source::MouseDeltaX},
                                                   {"Position", Source::Position},
                                                   {"Press", Source::Press},
                                                   {"Key", Source::Key},
                                                   {"KeyAt", Source::KeyAt}},
                                                  item.word, file, item.line);
                if (const std::string* hold = item.FindField("with")) {
                    binding.hold = ReadName<Hold>({{"LeftButton", Hold::LeftButton},
                                                   {"RightButton", Hold::RightButton},
                                                   {"MiddleButton", Hold::MiddleButton},
                                                   {"Finger", Hold::Finger}},
                                                  *hold, file, item.line);
                }
                if (!item.values.empty()) binding.key = item.values[0];
                action->bindings_.push_back(binding);
            }
        }
    }
    Actions::Get().maps_.push_back(this);
}

ActionMaps::~ActionMaps() {
    for (Map& map : *maps_) map.isEnabled = false;
}

InputAction* ActionMaps::Find(std::string_view mapName, std::string_view actionName) const {
    for (const Map& map : *maps_) {
        if (map.name != mapName) continue;
        for (const auto& action : map.actions) {
            if (action->name_ == actionName) return action.get();
        }
    }
    return nullptr;
}

void ActionMaps::SetEnabled(bool isEnabled) {
    const auto maps = maps_;
    for (const Map& map : *maps) SetEnabled(map.name, isEnabled);
}

void ActionMaps::SetEnabled(std::string_view name, bool isEnabled) {
    const auto maps = maps_;
    for (Map& map : *maps) {
        if (map.name != name) continue;
        map.isEnabled = isEnabled;
        if (isEnabled) continue;
        for (auto& action : map.actions) {
            for (InputAction::Binding& binding : action->bindings_) binding.isHeld = false;
            action->Cancel();
        }
    }
}

void ActionMaps::Handle(const InputEvent& event, Vec2 mouseDelta) {
    const auto maps = maps_;
    for (Map& map : *maps) {
        for (auto& action : map.actions) {
            for (InputAction::Binding& binding : action->bindings_) {
                if (map.isEnabled) Handle(*action, binding, event, mouseDelta);
            }
        }
    }
}

void ActionMaps::Handle(InputAction& action, InputAction::Binding& binding, const InputEvent& event, Vec2 mouseDelta) {
    using Source = InputAction::Source;
    using Hold = InputAction::Hold;

    if (const auto* wheel = std::get_if<WheelEvent>(&event)) {
        if (binding.source == Source::Wheel) action.Perform({wheel->notches * InputAction::kWheelNotch, 0});
        return;
    }
    if (const auto* key = std::get_if<KeyEvent>(&event)) {
        const bool isMeant = (binding.source == Source::Key && key->key == binding.key) ||
                             (binding.source == Source::KeyAt && key->place == binding.key);
        if (!isMeant || key->isRepeat) return;
        if (key->isDown) {
            action.Start({1, 0});
            action.Perform({1, 0});
        } else {
            action.Cancel();
        }
        return;
    }
    const auto* pointer = std::get_if<PointerEvent>(&event);
    if (!pointer) return;

    bool isMouse = pointer->finger == 0;
    bool isPress = pointer->phase != PointerEvent::Phase::Move;
    bool isDown = pointer->phase == PointerEvent::Phase::Down;
    if (isPress) {
        Hold pressed = !isMouse                                         ? Hold::Finger
                       : pointer->button == PointerEvent::Button::Left  ? Hold::LeftButton
                       : pointer->button == PointerEvent::Button::Right ? Hold::RightButton
                                                                        : Hold::MiddleButton;
        bool isItsHold = binding.source == Source::Press ? pressed == Hold::LeftButton || pressed == Hold::Finger
                                                         : pressed == binding.hold;
        if (!isItsHold) return;
        binding.isHeld = isDown;
        if (!isDown) {
            action.Cancel();
            return;
        }
        Vec2 value = binding.source == Source::Position ? pointer->position
                     : binding.source == Source::Press  ? Vec2(1, 0)
                                                        : Vec2(0);
        action.Start(value);
        if (binding.source != Source::MouseDeltaX) action.Perform(value);
        return;
    }
    if (binding.hold != Hold::Nothing && !binding.isHeld) return;
    if (binding.source == Source::Position) action.Perform(pointer->position);
    if (binding.source == Source::MouseDeltaX && isMouse && mouseDelta.x != 0) action.Perform({mouseDelta.x, 0});
}

void Actions::Handle(const InputEvent& event) {
    Vec2 mouseDelta(0);
    const auto* pointer = std::get_if<PointerEvent>(&event);
    if (pointer && pointer->finger == 0) {
        if (hasMouse_) mouseDelta = pointer->position - mouse_;
        mouse_ = pointer->position;
        hasMouse_ = true;
    }
    if (const auto* wheel = std::get_if<WheelEvent>(&event)) mouse_ = wheel->position;
    std::erase_if(maps_, [](const Ref<ActionMaps>& maps) { return !maps; });
    for (size_t i = 0; i < maps_.size(); ++i) {
        if (Ref<ActionMaps> maps = maps_[i]) maps->Handle(event, mouseDelta);
    }
}

}  // namespace engine
