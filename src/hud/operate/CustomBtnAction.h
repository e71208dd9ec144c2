#pragma once
#include "data/schema/CustomBtnInfo.h"
#include "hud/operate/OperateAction.h"
#include "play/deeds/NetMsg_OperateBar_CustomBtn_ClickBtn.h"
#include "ui/widget/TextCheckClient.h"

namespace fg {

/// A button that a script has given to the building: the template play/OperateCustomBtn.
class CustomBtnAction final : public OperateAction {
  public:
    CustomBtnAction(Node& button, std::string uid);

    bool IsAvailable(const OSOHost& host) const override { return ClickOn(host).FindButton(host).has_value(); }
    const char* Refusal(const OSOHost& host) const override;
    std::string Price(const OSOHost& host) const override;
    void Refresh(Node& button, const OSOHost& host) override;
    void OnClick(OSOHost& host) override;

  private:
    NetMsg_OperateBar_CustomBtn_ClickBtn ClickOn(const OSOHost& host) const;
    void ShowTitle(Node& button, const std::string& title);

    const std::string uid_;
    std::string title_;      ///< that it shows, or that is being checked
    TextCheckClient check_;  ///< of the title, which a stranger has written
    bool isChecking_ = false;
};

}  // namespace fg
