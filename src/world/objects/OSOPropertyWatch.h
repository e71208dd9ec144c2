#pragma once
#include "data/blackboard/HashedName.h"
#include "world/objects/OSOHost.h"

namespace fg {

/// One property of a scene object, and word of its changes:
///
///     OSOPropertyWatch blood{Host(), "Property_NowBlood", {this, &OSO_CP_Blood::Show}};
///     int now = blood.Get<int>().value_or(0);
class OSOPropertyWatch final : public Trackable {
  public:
    /// `onChanged` is called when the value that counts for the object may be another one.
    OSOPropertyWatch(OSOHost& host, std::string key, Callback<> onChanged);

    template <class T>
    std::optional<T> Get() const {
        return host_.Property<T>(key_);
    }

  private:
    void OnAnnounced(ShareBB_Value* value);

    OSOHost& host_;
    const Ref<OSOServices> scene_;  ///< when it ends, the properties go before the object does
    const HashedName key_;
    const Callback<> onChanged_;
};

}  // namespace fg
