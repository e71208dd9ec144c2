#pragma once
#include "ui/dialog/FGDialog.h"

namespace fg {

class FGScrollList;
class HeroMeta;

/// All heroes with what they can do. The one that the player takes is kept by the account.
class HeroChoiceDialog final : public FGDialog {
  public:
    static void Open(Callback<> onClosed = {});

    /// For its cells.
    void SelectHero(const HeroMeta& hero);
    const HeroMeta& Hero() const { return *hero_; }

  private:
    explicit HeroChoiceDialog(Callback<> onClosed);
    void OnClose() override { onClosed_(); }
    void Refresh();
    void ShowNumbers();
    void ShowNumber(const std::string& name, float value, float most);
    void ShowSkills();
    void ShowSkill();
    void Confirm();

    Callback<> onClosed_;
    const HeroMeta* hero_ = nullptr;
    FGScrollList& list_;
};

}  // namespace fg
