/*
 * Tells ruins by their build tag and finds the ruin for a building by putting together possible
 * ids and looking them up in the tables.
 */
#include "data/meta/objects/Ruins.h"

#include "data/meta/tables/ActorConfigTable.h"

namespace fg {

bool Ruins::IsRuin(const std::string& metaID) {
    return ActorConfigTable::Get().BuildTagOf(metaID) == "RuinedBuild";
}

std::string Ruins::GetRuinedBuildMetaID(const std::string& metaID) {
    const ActorConfigTable& tables = ActorConfigTable::Get();
    const auto* type = tables.TryGet<IOSOTypeMeta>(metaID);
    const auto* sized = tables.TryGet<IBuildSizeMeta>(metaID);
    if (!type || !sized) return "";
    const Struct_OSO_Type& kind = type->OSOType();
    if (kind.category != Struct_OSO_Type::Category::Build || kind.Quick_BuildType() == BuildType::Env) return "";
    // All levels share one ruin: Tower_Archer_Lv2 gives RuinedBuild_Tower_Archer. An id without
    // "_Lv" is kept whole, since substr then runs to its end.
    const std::string own = "RuinedBuild_" + metaID.substr(0, metaID.rfind("_Lv"));
    const std::string ofItsSize = fmt::format("RuinedBuild_{}x{}", sized->BuildSize().x, sized->BuildSize().y);
    for (const std::string& ruin : {own, ofItsSize}) {
        if (tables.TryGet<MetaRecord>(ruin)) return ruin;
    }
    return "";
}

}  // namespace fg
