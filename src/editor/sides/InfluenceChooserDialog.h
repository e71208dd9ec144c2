#pragma once
#include "data/schema/InfluenceData.h"
#include "ui/dialog/FGDialog.h"

namespace fg {

/// Asks for one of the map's sides; the first one tapped is it.
class InfluenceChooserDialog final : public FGDialog {
  public:
    using Result = Callback<const InfluenceData&>;
    /// `excluded` is the id of one that isn't offered.
    static void Show(Result onChosen, const std::string& excluded = {});

    void OnOpen() override;

  private:
    InfluenceChooserDialog(Result onChosen, std::string excluded);
    void Choose(const InfluenceData& side);

    Result onChosen_;
    std::string excluded_;
};

}  // namespace fg
