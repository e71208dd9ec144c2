/*
 * Starts a delay at each hand-out that ends in CallToRecycleSelf().
 */
#include "core/pool/Mono_FG_AutoRecycleByTime.h"

#include "engine/frame/Delays.h"
#include "engine/frame/GoesOnInPause.h"

namespace fg {

void Mono_FG_AutoRecycleByTime::On_RootGo_RequestFromPool() {
    // The base clears isRecycled_; without that, the next return would skip its clean-up.
    FG_Recyclable_Mono::On_RootGo_RequestFromPool();
    Delays::Get().Call(recycleTime, this, &Mono_FG_AutoRecycleByTime::CallToRecycleSelf, TimeOf(GetNode()));
}

void Mono_FG_AutoRecycleByTime::DescribeFields(Fields& fields) {
    fields.Add("recycleTime", &Mono_FG_AutoRecycleByTime::recycleTime);
}

REGISTER_COMPONENT(Mono_FG_AutoRecycleByTime);

}  // namespace fg
