#include "script/manual/ScriptChoices.h"

#include <set>

#include "core/scene/GameFacade.h"
#include "data/meta/MetaI18N.h"
#include "data/meta/tables/ActorConfigTable.h"
#include "world/influence/InfluenceManager.h"
#include "world/objects/TaggedObjects.h"

namespace fg {
namespace {

std::vector<ScriptChoice> Things(Struct_OSO_Type::Category category) {
    std::vector<ScriptChoice> things;
    std::set<std::string> kinds;
    for (const MetaRecord* record : ActorConfigTable::Get().Records()) {
        const auto* thing = dynamic_cast<const IOSOTypeMeta*>(record);
        const auto* offered = dynamic_cast<const IEditorPaletteMeta*>(record);
        if (!thing || thing->OSOType().category != category) continue;
        const bool isTrain = dynamic_cast<const TrainUnitMeta*>(record);  // nobody places them, only their tunnels
        const bool isOffered = offered && offered->EditorTabDefence() + offered->EditorTabOther() != 0;
        if (!isTrain && !isOffered) continue;
        const std::string& id = record->MetaID();
        const std::string& tag = ActorConfigTable::Get().BuildTagOf(id);
        const std::string kind = tag.empty() ? id.substr(0, id.find("_NavGround")) : tag;
        if (kinds.insert(kind).second) things.push_back({MetaI18N::GetMetaDisplayName(id, false), id});
    }
    return things;
}

std::vector<ScriptChoice> Sides() {
    const auto* manager = GameFacade::Find<InfluenceManager>();
    std::vector<ScriptChoice> sides;
    for (const InfluenceData& side : manager ? manager->All() : InfluenceData::Defaults(MapMode::Defence))
        sides.push_back({side.DisplayName(), side.id});
    return sides;
}

std::vector<ScriptChoice> Marks() {
    std::vector<ScriptChoice> marks;
    for (const std::string& tag : TaggedObjects::Tags()) marks.push_back({tag, tag});
    return marks;
}

}  // namespace

std::vector<ScriptChoice> ScriptChoice::ListAll(ScriptValue::Choice sort) {
    switch (sort) {
        case ScriptValue::kUnits:
            return Things(Struct_OSO_Type::Category::Unit);
        case ScriptValue::kBuildings:
            return Things(Struct_OSO_Type::Category::Build);
        case ScriptValue::kSides:
            return Sides();
        case ScriptValue::kMarks:
            return Marks();
        case ScriptValue::kFunctions:
            break;
    }
    return {};
}

}  // namespace fg
