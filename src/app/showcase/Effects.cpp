/*
 * Shows pooled templates for a limited time and animates them by their age. ShowEffect requests a
 * node, places it and has it recycled after a delay. Growth and Fading set their age back to 0 in
 * OnEnable, so that a node that is enabled again starts from the beginning.
 */
#include "app/showcase/Effects.h"

#include "core/pool/FGObjectPool.h"
#include "engine/frame/Delays.h"
#include "engine/frame/GoesOnInPause.h"
#include "engine/objects/ComponentType.h"
#include "engine/render/GroundShape.h"
#include "engine/tween/Ease.h"

namespace fg {

// The node is only lent: after the given seconds it goes back to the pool, so callers shouldn't
// hold on to the pointer.
Node* ShowEffect(const std::string& templateName, Vec3 place, float seconds) {
    Node* node = FGObjectPool::Request(templateName);
    if (!node) return nullptr;
    node->SetPosition(place);
    Delays::Get().Call(seconds, node, [node] { FGObjectPool::Recycle(node); });
    return node;
}

/// Grows from one size to another and stays so: rings of blasts, spells that open.
class Growth final : public Component {
  public:
    void OnEnable() override {
        age_ = 0;
        timeKind_ = TimeOf(GetNode());
        // Applied at once, so that the final size of an earlier run isn't seen first.
        Show();
    }
    void OnUpdate() override {
        age_ += Clock::Get().DeltaIn(timeKind_);
        Show();
    }
    static void DescribeFields(Fields& fields) {
        fields.Add("from", &Growth::from_);
        fields.Add("to", &Growth::to_);
        fields.Add("seconds", &Growth::seconds_);
        fields.Add("ease", &Growth::ease_);
    }

  private:
    void Show() {
        // The cap holds the size at to_ once the time is over. After 0.25 of 0.5 seconds the
        // progress is 0.5, which OutCubic turns into 0.875.
        float progress = std::min(age_ / seconds_, 1.0f);
        GetNode().SetLocalScale(Vec3(glm::mix(from_, to_, ApplyEase(ease_, progress))));
    }

    float from_ = 0;
    float to_ = 1;
    float seconds_ = 0.5f;
    Ease ease_ = Ease::OutCubic;
    float age_ = 0;
    TimeKind timeKind_ = TimeKind::Game;
};
REGISTER_COMPONENT(Growth);

/// Lets the shape on the ground of its node fade out.
class Fading final : public Component {
  public:
    void OnStart() override {
        shape_ = GetNode().Get<GroundShape>();
        // OnUpdate uses shape_ unchecked, so the component switches itself off without one.
        if (!shape_) return SetEnabled(false);
        // The full colors are kept, because each frame fades from them; fading the current color
        // again would make it vanish much faster.
        color_ = shape_->color;
        rimColor_ = shape_->rimColor;
    }
    void OnEnable() override {
        age_ = 0;
        timeKind_ = TimeOf(GetNode());
    }
    void OnUpdate() override {
        age_ += Clock::Get().DeltaIn(timeKind_);
        float rest = std::max(0.0f, 1 - age_ / seconds_);
        shape_->color = color_.WithAlpha(color_.a * rest);
        shape_->rimColor = rimColor_.WithAlpha(rimColor_.a * rest);
    }
    static void DescribeFields(Fields& fields) { fields.Add("seconds", &Fading::seconds_); }

  private:
    float seconds_ = 1;
    float age_ = 0;
    TimeKind timeKind_ = TimeKind::Game;
    GroundShape* shape_ = nullptr;
    Color color_, rimColor_;
};
REGISTER_COMPONENT(Fading);

}  // namespace fg
