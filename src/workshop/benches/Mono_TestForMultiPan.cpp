#include "core/Common.h"
#include "engine/input/Gestures.h"
#include "engine/objects/ComponentType.h"
#include "engine/ui/Picture.h"
#include "engine/ui/text/Text.h"
#include "ui/widget/Widgets.h"

namespace fg {
namespace {

struct PanLook {
    const char* name;
    Color color;
};

PanLook LookOf(Gesture::State state) {
    switch (state) {
        case Gesture::State::Began:
            return {"Began", {1, 0, 0, 1}};
        case Gesture::State::Executing:
            return {"Executing", {0, 1, 0, 1}};
        case Gesture::State::Ended:
            return {"Ended", {1, 0.92156863f, 0.015686275f, 1}};
        case Gesture::State::Possible:
            break;
    }
    return {"Possible", {1, 1, 1, 1}};
}

}  // namespace

/// Tells what one finger and what two fingers are doing: a panel "Pan1" and a panel "Pan2".
class Mono_TestForMultiPan final : public Component {
  public:
    void OnStart() override {
        one_.AllowTogetherWith(two_);
        two_.AllowTogetherWith(one_);
        one_.onUpdated.Add(this, [this](Gesture& pan) { Tell("Pan1", pan, ++oneCount_); });
        two_.onUpdated.Add(this, [this](Gesture& pan) { Tell("Pan2", pan, ++twoCount_); });
    }
    void OnEnable() override {
        Gestures::Get().Add(one_);
        Gestures::Get().Add(two_);
    }
    void OnDisable() override {
        Gestures::Get().Remove(one_);
        Gestures::Get().Remove(two_);
    }

  private:
    void Tell(const std::string& panel, const Gesture& pan, int count) {
        const PanLook look = LookOf(pan.Now());
        Widget<Picture>(GetNode(), panel + "/Light").SetColor(look.color);
        Widget<Text>(GetNode(), panel + "/State").SetText(fmt::format("{} {}", look.name, count));
    }

    PanGesture one_{{.leastFingers = 1, .mostFingers = 1}}, two_{{.leastFingers = 2, .mostFingers = 2}};
    int oneCount_ = 0, twoCount_ = 0;  // reports
};
REGISTER_COMPONENT(Mono_TestForMultiPan);

}  // namespace fg
