/*
 * Opens an address in the browser when the FGButton on the same node is clicked; without one
 * nothing is connected.
 */
#include "ui/widget/Mono_ClickOpenURL.h"

#include "engine/objects/ComponentType.h"
#include "engine/os/System.h"
#include "ui/widget/FGButton.h"

namespace fg {

void Mono_ClickOpenURL::DescribeFields(Fields& fields) {
    fields.Add("url", &Mono_ClickOpenURL::url);
    fields.Add("isWorkingIOS", &Mono_ClickOpenURL::isWorkingIOS);
}
REGISTER_COMPONENT(Mono_ClickOpenURL);

void Mono_ClickOpenURL::OnStart() {
    if (auto* button = GetNode().Get<FGButton>()) button->AddListener(this, &Mono_ClickOpenURL::OnClick);
}

void Mono_ClickOpenURL::OnClick() {
    // The flag matters on iOS alone: false keeps the click without effect there.
    if (isWorkingIOS || CurrentPlatform() != Platform::IOS) OpenInBrowser(url);
}

}  // namespace fg
