#include "data/meta/FGCommonUtil.h"

#include <algorithm>
#include <cctype>

#include "core/FGLog.h"
#include "data/meta/MetaI18N.h"
#include "data/meta/records/MetaInterfaces.h"
#include "data/meta/tables/ActorConfigTable.h"
#include "engine/physics/Collider.h"
#include "engine/ui/text/Texts.h"

namespace fg {

Vec3 FGCommonUtil::OffsetOf(IVec2 size, float yaw) {
    bool isTurned = std::abs(static_cast<int>(yaw) % 180) == 90;
    if (isTurned) std::swap(size.x, size.y);
    Vec3 offset(size.x % 2 == 0 ? 0.5f : 0, 0, size.y % 2 == 0 ? 0.5f : 0);
    return FromEuler({0, yaw, 0}) * offset;
}

Vec3 FGCommonUtil::FootprintOrigin(const std::string& metaID, Vec3 position, float yaw) {
    if (const auto* meta = ActorConfigTable::Get().TryGet<IBuildSizeMeta>(metaID))
        return FootprintOffset(meta->BuildSize(), position, yaw);
    FGLog::LogError("Error_73850:" + metaID);
    return position;
}

bool FGCommonUtil::IsWithinColliderReach(Vec3 position, float range, const Collider& collider) {
    const Vec3 place(position.x, 0, position.z);
    return glm::distance(collider.ClosestPoint(place), place) <= range;
}

std::string FGCommonUtil::NameOrAnonymous(const std::string& name) {
    // Old files have the word for a missing name.
    bool isMissing = name.empty() || name == "Null" || name == "null";
    return isMissing ? MetaI18N::Translate("佚名") : name;
}

std::string FGCommonUtil::NameOrDefault(const std::string& description) {
    return description.empty() ? MetaI18N::Translate("Manual/DescEmpty") : description;
}

std::string FGCommonUtil::FreeName(const std::string& key, size_t number,
                                   const std::function<bool(const std::string&)>& isTaken) {
    std::string name;
    do {
        name = fmt::format(fmt::runtime(Texts::Get().Find(key)), number++);
    } while (isTaken(name));
    return name;
}

std::string FGCommonUtil::ShortName(std::string name) {
    constexpr size_t kLongest = 150;  // bytes
    size_t end = std::min(name.size(), kLongest);
    while (end > 0 && end < name.size() && (static_cast<uint8_t>(name[end]) & 0xC0) == 0x80) --end;
    name.resize(end);
    std::ranges::replace_if(name, [](char c) { return std::iscntrl(static_cast<unsigned char>(c)); }, ' ');
    return name;
}

}  // namespace fg
