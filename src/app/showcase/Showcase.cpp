/*
 * Makes a tab for each page found below "Pages" and keeps one page active at a time. The pages and
 * the pictures of their tabs are gathered in the same loop, so one index serves both lists, and
 * Open depends on that. Menu music plays behind the pages.
 */
#include "app/showcase/ShowcasePage.h"
#include "engine/objects/ComponentType.h"
#include "engine/sound/SoundSource.h"
#include "engine/sound/Sounds.h"
#include "engine/ui/Picture.h"
#include "ui/widget/Widgets.h"

namespace fg {

/// The walk through the showcase: a tab for each of the pages, of which one is open.
class Showcase final : public Component {
  public:
    void OnStart() override {
        NodeAt(GetNode(), "Pages").Collect(pages_);
        for (size_t i = 0; i < pages_.size(); ++i) {
            Node& tab = AddButton(NodeAt(GetNode(), "Tabs"), "Tab", pages_[i]->GetNode().Name(),
                                  {this, [this, i] { Open(i); }});
            Widget<Picture>(tab, "Icon").SetSprite(Theme::Get().FindSprite("icon/" + pages_[i]->Icon()));
            tabs_.push_back(&tab.GetOrAdd<Picture>());
        }
        if (!pages_.empty()) Open(0);
        music_.PlayLoop(Sounds::Get().Load("Music_Menu"));
    }

  private:
    void Open(size_t index) {
        for (size_t i = 0; i < pages_.size(); ++i) {
            if (i != index) pages_[i]->GetNode().SetActive(false);
            tabs_[i]->SetSprite(Theme::Get().FindSprite(i == index ? "selected" : "flat"));
        }
        // Comes after the others are switched off. Becoming active is what makes a page send the
        // camera to its place.
        pages_[index]->GetNode().SetActive(true);
        constexpr float kBehindPages = 0.4f;
        // The page "Sounds" plays music of its own, so the loop is silenced there, not stopped.
        music_.SetVolume(pages_[index]->GetNode().Name() == "Sounds" ? 0 : kBehindPages);
    }

    std::vector<ShowcasePage*> pages_;
    std::vector<Picture*> tabs_;
    SoundSource music_;
};
REGISTER_COMPONENT(Showcase);

}  // namespace fg
