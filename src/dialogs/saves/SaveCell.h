#pragma once
#include <string>

#include "engine/objects/Callback.h"
#include "services/maps/saves/SaveRecord.h"
#include "ui/widget/FGScrollList.h"

namespace fg {

/// A save in a list: its name, date and picture, and what can be done with it.
class SaveCell final : public ListCell {
  public:
    /// The template has "NameTF", "DateTF" and "Img_Preview".
    SaveCell(const std::string& templateName, SaveRecord save);

    /// A button of the template.
    void OnClick(std::string_view path, Callback<const SaveRecord&> listener);

    void Refresh() override;

  private:
    SaveRecord save_;
};

}  // namespace fg
