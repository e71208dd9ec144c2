#pragma once
#include <string>

#include "data/schema/InfluenceData.h"
#include "engine/objects/Callback.h"
#include "ui/widget/FGScrollList.h"

namespace fg {

/// A side in a list: its name and colour, green behind the good ones and brown behind the others, and what can be done
/// with it.
class InfluenceCell final : public ListCell {
  public:
    /// The template has "Bg", "NameTF" and "Img_TeamColor".
    InfluenceCell(const std::string& templateName, InfluenceData side);

    /// A button of the template.
    void OnClick(std::string_view path, Callback<const InfluenceData&> listener);

    void Refresh() override;
    int SortOrder() const override { return side_.sortOrder; }

  private:
    const InfluenceData side_;
};

}  // namespace fg
