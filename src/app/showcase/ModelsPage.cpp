/*
 * Sorts the models into families and sets out the chosen one on the stage, with its clips as
 * buttons. Show does this in a fixed order: it clears the stage, makes the exhibits, lines them
 * up, lists their clips and turns the page's view to them. animators_ points to components on the
 * stage's nodes, so it is emptied whenever the stage is. Play sets how long to wait until clip_
 * starts again, and OnUpdate counts that down.
 */
#include <filesystem>

#include "app/showcase/ShowcasePage.h"
#include "engine/files/Assets.h"
#include "engine/frame/Clock.h"
#include "engine/model/Animator.h"
#include "engine/model/ModelView.h"
#include "engine/model/Models.h"
#include "engine/objects/ComponentType.h"
#include "engine/objects/Scenes.h"
#include "engine/ui/Picture.h"
#include "ui/widget/Widgets.h"

namespace fg {
namespace {

constexpr Color kTeam{0.16f, 0.5f, 0.93f, 1};

/// Of a tower.
bool IsPiece(const std::string& name) {
    return name.ends_with("_Base") || name.ends_with("_Deck");
}

}  // namespace

/// All models of the assets by their families, the first words of their names. The chosen family stands on the node
/// "Gallery/Stage" and plays the clips that its members have.
class ModelsPage final : public Component {
  public:
    void OnStart() override {
        for (const std::string& path : Assets::List("models", "*.txt")) {
            std::string name = std::filesystem::path(path).stem();
            // The comparison of the path lets in only files that lie directly in models/, not
            // those in folders below it.
            bool isModel = path == "models/" + name + ".txt" && name != "palette" && !IsPiece(name);
            // "Tower_Archer" goes to "Tower". A name without an underscore is a family of its own,
            // since substr then takes all of it.
            if (isModel) families_[name.substr(0, name.find('_'))].push_back(name);
        }
        Node& list = NodeAt(GetNode(), "Side/List/Viewport/Content");
        for (const auto& [family, models] : families_) {
            Node& button = AddButton(list, "Family", family, {this, [this, name = family] { Show(name); }});
            Widget<Picture>(button, "Picture").SetSprite(Theme::Get().FindSprite("model/" + models.back()));
        }
        Show("Tower");
    }

    void OnEnable() override {
        // Brings back what OnDisable cleared away. Before OnStart has run shown_ is still empty,
        // and OnStart shows the first family itself.
        if (!shown_.empty()) Show(shown_);
    }

    void OnDisable() override {
        if (Node* stage = Scenes::Get().Find("Gallery/Stage")) Clear(*stage);
        // Their nodes went with the stage's children, so the pointers must not be kept.
        animators_.clear();
    }

    /// What doesn't go on for ever begins again after a moment.
    void OnUpdate() override {
        wait_ -= Clock::Get().Delta();
        if (wait_ <= 0) Play(clip_);
    }

  private:
    // The loop ends only because DestroyNow takes the child off the list right away.
    static void Clear(Node& node) {
        while (!node.Children().empty()) node.Children().back()->DestroyNow();
    }

    void Show(const std::string& family) {
        shown_ = family;
        Node& stage = *Scenes::Get().Find("Gallery/Stage");
        Clear(stage);
        animators_.clear();
        std::vector<Exhibit> exhibits;
        for (const std::string& model : families_[family]) exhibits.push_back(Exhibited(model, stage));
        Vec2 size = LineUp(exhibits);
        ListClips();

        Vec3 middle = stage.Position();
        // A group of 10 by 4 gives the largest of 4.2, 2 and 2.2, plus 1, so 5.2. The 2.2 keeps
        // the view from coming too close to a small model.
        GetNode().Get<ShowcasePage>()->LookAt({middle.x, middle.z},
                                              std::max({size.x * 0.42f, size.y * 0.5f, 2.2f}) + 1);
    }

    struct Exhibit {
        Node* node;
        Vec2 room;  ///< that it takes on the ground
    };

    Exhibit Exhibited(const std::string& model, Node& stage) {
        constexpr float kGap = 0.6f, kRoomForHeight = 0.45f;  // high ones hide what stands behind them
        Node& node = Node::Make(model, &stage);
        auto& view = node.Add<ModelView>();
        view.SetModel(model);
        view.SetTeamColor(kTeam);
        animators_.push_back(&node.Add<Animator>());
        // A model without data is given room as if it were a cube of 1.
        Vec3 size = view.Data() ? view.Data()->bounds.HalfSize() * 2.0f : Vec3(1);
        // One that is 2 wide, 2 deep and 4 high takes 2.6 by 2 + 1.8 + 0.6 = 4.4.
        return {&node, Vec2(size.x, size.z + size.y * kRoomForHeight) + kGap};
    }

    /// In rows from the left to the right, the last one in front; gives the size of the whole.
    static Vec2 LineUp(const std::vector<Exhibit>& exhibits) {
        constexpr float kBroadness = 1.9f;  // of the whole, compared to its depth
        float area = 0, width = 0;
        for (const Exhibit& exhibit : exhibits) {
            area += exhibit.room.x * exhibit.room.y;
            width = std::max(width, exhibit.room.x);
        }
        // Chosen from the total area: 30 gives the square root of 57, about 7.55. It is never less
        // than the widest exhibit, so that a row takes at least one and the outer loop moves on;
        // the 0.01 makes up for rounding.
        width = std::max(width, std::sqrt(area * kBroadness)) + 0.01f;

        Vec2 whole(0);
        for (size_t first = 0, end = 0; first < exhibits.size(); first = end) {
            Vec2 row(0);
            for (; end < exhibits.size() && row.x + exhibits[end].room.x <= width; ++end) {
                row = {row.x + exhibits[end].room.x, std::max(row.y, exhibits[end].room.y)};
            }
            // Left is +x here, so the places run from half the row's width downwards, which
            // centres the row on x = 0.
            float left = row.x / 2;
            for (size_t i = first; i < end; ++i) {
                exhibits[i].node->SetLocalPosition({left - exhibits[i].room.x / 2, 0, whole.y + row.y / 2});
                left -= exhibits[i].room.x;
            }
            whole = {std::max(whole.x, row.x), whole.y + row.y};
        }
        // The rows were laid from z = 0 onwards; moving them back by half the depth centres the
        // whole on the stage.
        for (const Exhibit& exhibit : exhibits) {
            exhibit.node->SetLocalPosition(exhibit.node->LocalPosition() - Vec3(0, 0, whole.y / 2));
        }
        return whole;
    }

    void ListClips() {
        Node& list = NodeAt(GetNode(), "Clips");
        Clear(list);
        std::vector<std::string> clips;
        for (Animator* animator : animators_) {
            const ModelData* data = animator->GetNode().Get<ModelView>()->Data();
            for (const Clip& clip : data ? data->clips : std::vector<Clip>()) {
                // Members of a family share clips, so a name is listed only once.
                if (std::find(clips.begin(), clips.end(), clip.name) == clips.end()) clips.push_back(clip.name);
            }
        }
        for (const std::string& clip : clips) AddButton(list, "Clip", clip, {this, [this, clip] { Play(clip); }});
        Play("Idle");
    }

    void Play(const std::string& clip) {
        constexpr float kPause = 0.8f;
        clip_ = clip;
        wait_ = 0;
        for (Animator* animator : animators_) {
            // Play's result tells whether the model has the clip. The longest one among them sets
            // the wait, so that no member is cut short.
            if (animator->Play(clip)) wait_ = std::max(wait_, animator->ClipLength(clip) + kPause);
        }
        // The first animator decides for the whole family whether the clip loops.
        bool isLooping = !animators_.empty() && animators_[0]->Playing() && animators_[0]->Playing()->isLooping;
        // An infinite wait means that OnUpdate never starts the clip again. That also covers a
        // clip that no member has, where a wait of 0 would bring a new attempt in each frame.
        if (isLooping || wait_ == 0) wait_ = INFINITY;
    }

    std::map<std::string, std::vector<std::string>> families_;
    std::string shown_;
    std::vector<Animator*> animators_;
    std::string clip_;
    float wait_ = INFINITY;  // seconds
};
REGISTER_COMPONENT(ModelsPage);

}  // namespace fg
