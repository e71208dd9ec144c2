/*
 * Turns what the player types into a host and a port, and hands them over when the window closes.
 * The constructor fills both fields from the saved entries. Read parses them, once per change of
 * the address to switch the OK button, and again in Confirm to build the result. Confirm saves
 * that result and closes, and OnClose delivers whatever result_ holds by then.
 */
#include "dialogs/lan/JoinByIpDialog.h"

#include <charconv>

#include "engine/files/Entries.h"
#include "engine/ui/widget/InputField.h"
#include "ui/dialog/FGDialogManager.h"
#include "ui/widget/FGButton.h"

namespace fg {
namespace {

constexpr const char* kAddress = "Key_JoinGameManual_IP";
constexpr const char* kPort = "Key_JoinGameManual_Port";

// The whole text must be a number from 1 to 65535: "7778" is taken, while "", "0", "70000" and
// "77x" give the default port.
uint16_t ReadPort(std::string_view text) {
    uint16_t port = 0;
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), port);
    const bool isPort = error == std::errc() && end == text.data() + text.size() && port != 0;
    return isPort ? port : LanHostInfo::kDefaultPort;
}

}  // namespace

JoinByIpDialog::JoinByIpDialog(Result onResult)
    : FGDialog("lan/JoinByIp"),
      onResult_(std::move(onResult)),
      address_(Child<InputField>("Core/InputTF_IP")),
      port_(Child<InputField>("Core/Port/InputTF_Port")) {
    const Entries entries;
    address_.SetText(entries.GetText(kAddress));
    port_.SetText(entries.GetText(kPort, std::to_string(LanHostInfo::kDefaultPort)));
    address_.onChanged.Add(this, [this](const std::string&) { UpdateOkButton(); });
    for (InputField* field : {&address_, &port_})
        field->onSubmitted.Add(this, [this](const std::string&) { Confirm(); });
    OnClick("Core/OkBtn", &JoinByIpDialog::Confirm);
    OnClick("Core/CloseBtn", &JoinByIpDialog::Close);
    UpdateOkButton();
}

void JoinByIpDialog::Open(Result onResult) {
    FGDialogManager::Get().OpenWindow(std::unique_ptr<FGDialog>(new JoinByIpDialog(std::move(onResult))));
}

LanHostInfo JoinByIpDialog::Read(std::string address, const std::string& port) {
    std::erase_if(address, [](unsigned char letter) { return std::isspace(letter); });
    const size_t colon = address.find(':');
    const bool hasPort = colon != std::string::npos && colon == address.rfind(':');  // more of them: a long address
    LanHostInfo host{.host = address.substr(0, hasPort ? colon : std::string::npos),
                     .port = ReadPort(hasPort ? std::string_view(address).substr(colon + 1) : port)};
    // An address such as ":7778" leaves no host before the colon, so it counts as not found.
    host.isFound = !host.host.empty();
    return host;
}

void JoinByIpDialog::Confirm() {
    const LanHostInfo host = Read(address_.GetText(), port_.GetText());
    // Submitting a field leads here too, even while the OK button is off.
    if (!host.isFound) return;
    result_ = host;
    Entries entries;
    // Saves the parsed parts, so an address typed with its port comes back split over the two
    // fields.
    entries.SetText(kAddress, result_.host);
    entries.SetText(kPort, std::to_string(result_.port));
    Close();
}

void JoinByIpDialog::UpdateOkButton() {
    Child<FGButton>("Core/OkBtn").SetInteractable(Read(address_.GetText(), "").isFound);
}

}  // namespace fg
