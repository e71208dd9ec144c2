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
    void Show(Node& button, const Struct_CustomBtn_EachInfo& info);

    const std::string uid_;
    Struct_CustomBtn_EachInfo shown_;
    TextCheckClient check_;  ///< of the title, which a stranger has written
};

}  // namespace fg
