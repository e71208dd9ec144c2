#include "data/meta/MetaI18N.h"

#include <fmt/ranges.h>

#include "core/FGLog.h"
#include "data/meta/tables/ActorConfigTable.h"
#include "engine/ui/text/Texts.h"

namespace fg {
namespace {

constexpr size_t kMostTags = 3;
const std::string kNone = "无";

/// `kind` is "Name" or "Desc".
std::string FindText(const std::string& metaID, const std::string& kind) {
    const std::string prefix = "Name_Desc/" + kind + "_";
    if (Texts::Get().Has(prefix + metaID)) return Texts::Get().Find(prefix + metaID);

    const std::string& tag = ActorConfigTable::Get().BuildTagOf(metaID);
    if (!tag.empty() && Texts::Get().Has(prefix + tag)) return Texts::Get().Find(prefix + tag);
    if (tag.empty()) {
        FGLog::LogError("there is no text {0}_{1}", kind, metaID);
    } else {
        FGLog::LogError("there is neither a text {0}_{1} nor {0}_{2}", kind, metaID, tag);
    }
    return {};
}

}  // namespace

std::string MetaI18N::Translate(const std::string& term) {
    return Texts::Get().Has(term) ? Texts::Get().Find(term) : std::string();
}

std::string MetaI18N::GetName(const std::string& metaID) {
    return FindText(metaID, "Name");
}

std::string MetaI18N::GetDesc(const std::string& metaID) {
    return FindText(metaID, "Desc");
}

std::string MetaI18N::GetMetaDisplayName(const std::string& metaID, bool withLevel) {
    std::string name = GetName(metaID);
    const auto* record = withLevel ? ActorConfigTable::Get().TryGet<IBuildLevelMeta>(metaID) : nullptr;
    if (record && record->Level() >= 1) name += fmt::format(" Lv.{}", record->Level());
    return name;
}

std::string MetaI18N::GetObjectDisplayName(const std::string& metaID, bool withLevel, const std::string& owner) {
    const std::string name = GetMetaDisplayName(metaID, withLevel);
    return owner.empty() ? name : fmt::format("{} ({})", name, owner);
}

std::string MetaI18N::GetOSOTypeDisplayName(const std::string& metaID) {
    const auto* record = ActorConfigTable::Get().TryGet<IOSOTypeMeta>(metaID);
    if (!record) return Translate(kNone);
    return Translate(record->OSOType().category == Struct_OSO_Type::Category::Build ? "建筑" : "生物");
}

std::string MetaI18N::JoinTags(std::span<const std::string> tags) {
    if (tags.empty()) return Translate(kNone);
    std::string text =
        fmt::format("{}", fmt::join(tags.first(std::min(tags.size(), kMostTags)), Translate("List/Comma")));
    return tags.size() > kMostTags ? text + "..." : text;
}

}  // namespace fg
