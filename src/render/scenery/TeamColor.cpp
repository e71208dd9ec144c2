#include "core/Common.h"
#include "engine/model/ModelView.h"
#include "engine/objects/ComponentType.h"

namespace fg {

/// Paints all models below its node in the colour of those who own them.
class TeamColor final : public Component {
  public:
    void OnStart() override {
        std::vector<ModelView*> views;
        GetNode().Collect(views);
        for (ModelView* view : views) view->SetTeamColor(color_);
    }
    static void DescribeFields(Fields& fields) { fields.Add("color", &TeamColor::color_); }

  private:
    Color color_;
};
REGISTER_COMPONENT(TeamColor);

}  // namespace fg
