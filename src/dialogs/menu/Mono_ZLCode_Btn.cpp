/*
 * Lets a button open the store page whose number stands in `code`, a field that DescribeFields()
 * makes known to the engine.
 */
#include "dialogs/menu/Mono_ZLCode_Btn.h"

#include "engine/objects/ComponentType.h"
#include "services/ChannelManager.h"
#include "ui/widget/FGButton.h"

namespace fg {

void Mono_ZLCode_Btn::DescribeFields(Fields& fields) {
    fields.Add("code", &Mono_ZLCode_Btn::code);
}
REGISTER_COMPONENT(Mono_ZLCode_Btn);

void Mono_ZLCode_Btn::OnStart() {
    if (auto* button = GetNode().Get<FGButton>()) button->AddListener(this, &Mono_ZLCode_Btn::OnClick);
}

void Mono_ZLCode_Btn::OnClick() {
    // The adapter is asked at each click, so nothing is remembered from the start.
    IChannelAdapter& store = ChannelManager::Get().Adapter();
    if (store.IsAuxReady()) store.OpenPageDetail(code);
}

}  // namespace fg
