#pragma once
#include "lobby/LanHostInfo.h"
#include "ui/dialog/FGDialog.h"

namespace engine {
class InputField;
}

namespace fg {

/// Asks for the address of a friend's game. The last one is remembered.
class JoinByIpDialog final : public FGDialog {
  public:
    using Result = Callback<const LanHostInfo&>;

    /// `onResult` is called once the window has closed; nothing was found when the player left.
    static void Open(Result onResult);

    /// "192.168.0.5:7778" has its port in it, whatever stands in the other field. One that can't be a port is the usual
    /// one.
    static LanHostInfo Read(std::string address, const std::string& port);

  private:
    explicit JoinByIpDialog(Result onResult);
    void OnClose() override { onResult_(result_); }
    void Confirm();
    void UpdateOkButton();

    Result onResult_;
    LanHostInfo result_;
    InputField& address_;
    InputField& port_;
};

}  // namespace fg
