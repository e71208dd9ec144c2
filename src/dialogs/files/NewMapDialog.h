#pragma once
#include "ui/dialog/FGDialog.h"
#include "ui/widget/Mono_TMP_IllegalDetection.h"
#include "world/map/MapGenerator.h"

namespace fg {

class FGToggleGroup;

/// Asks what a new map shall be called and be like, and shows its land.
class NewMapDialog final : public FGDialog {
  public:
    using Result = Callback<const std::string& /*name*/, const MapPlan&>;
    static void Show(Result onCreate);

    void OnOpen() override;

  private:
    explicit NewMapDialog(Result onCreate);
    void ChooseLand();  ///< as the player has set it
    /// Land with less on it than usual; one kind at most is chosen.
    void BindSparseLand(const char* button, const char* other);
    void Refresh();
    void Confirm();

    MapPlan land_;
    Result onCreate_;
    FGToggleGroup& kinds_;
    FGToggleGroup& sizes_;
    Mono_TMP_IllegalDetection& name_;
};

}  // namespace fg
