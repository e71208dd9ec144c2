#include "world/objects/OSOPropertyWatch.h"

#include "core/events/FarrowgateFacade.h"
#include "core/events/Notices.h"
#include "world/objects/OSOServices.h"
#include "world/objects/containers/Mono_OSO_Container_Core.h"

namespace fg {

OSOPropertyWatch::OSOPropertyWatch(OSOHost& host, std::string key, Callback<> onChanged)
    : host_(host), scene_(&host.Services()), key_(std::move(key)), onChanged_(std::move(onChanged)) {
    for (const std::string& notice : {Notices::PropertySet(key_.text), Notices::PropertyRemoved(key_.text)})
        FarrowgateFacade::NOTIFY().AddListener(notice, this, &OSOPropertyWatch::OnAnnounced);
}

void OSOPropertyWatch::OnAnnounced(ShareBB_Value* value) {
    if (!scene_) return;
    const ShareBB_Table* table = value->Table();
    const bool isAnothersOwn = table && table->DBType() == OSOPropertyReader::kInstance &&
                               table->TableKey() != host_.Container().OSO_InstanceID();
    if (!isAnothersOwn && !host_.IsDisposed()) onChanged_();
}

}  // namespace fg
