#include "data/schema/InfluenceData.h"

#include "core/FGLog.h"
#include "core/FGToolUtil.h"
#include "data/meta/MetaI18N.h"
#include "data/schema/ProtoParseHelpers.h"
#include "engine/base/Outline.h"
#include "engine/base/StringHash.h"
#include "proto_game_core.pb.h"

namespace fg {
namespace {

std::string ToHtml(const Color& color) {
    const auto part = [](float value) { return std::lround(std::clamp(value, 0.0f, 1.0f) * 255); };
    return fmt::format("#{:02X}{:02X}{:02X}", part(color.r), part(color.g), part(color.b));
}

/// Those that HTML has had from the beginning, and some that people write as if it had.
const char* DigitsOf(std::string name) {
    static const std::map<std::string, const char*> kKnown{
        {"aqua", "#0ff"},    {"black", "#000"},     {"blue", "#00f"},      {"brown", "#a52a2a"},
        {"cyan", "#0ff"},    {"fuchsia", "#f0f"},   {"gray", "#808080"},   {"green", "#008000"},
        {"grey", "#808080"}, {"lime", "#0f0"},      {"magenta", "#f0f"},   {"maroon", "#800000"},
        {"navy", "#000080"}, {"olive", "#808000"},  {"orange", "#ffa500"}, {"purple", "#800080"},
        {"red", "#f00"},     {"silver", "#c0c0c0"}, {"teal", "#008080"},   {"white", "#fff"},
        {"yellow", "#ff0"}};
    for (char& letter : name) letter = static_cast<char>(std::tolower(static_cast<unsigned char>(letter)));
    const auto found = kKnown.find(name);
    return found == kKnown.end() ? "" : found->second;
}

Color FromHtml(const std::string& text) {
    Color color(1);
    if (ReadValue(text, color) || ReadValue(DigitsOf(text), color)) return color;
    FGLog::LogError("Can't pass colorStr: " + text);
    return FGToolUtil::RandomColor();
}

InfluenceRelation ToRelation(int status) {
    return status == 1   ? InfluenceRelation::Ally
           : status == 2 ? InfluenceRelation::Hostile
                         : InfluenceRelation::Neutral;
}

InfluenceData Read(const Proto_Influence_Each& message) {
    InfluenceData influence{.id = message.id(),
                            .name = message.name(),
                            .alignment = message.alignment(),
                            .color = FromHtml(message.color()),
                            .customTagList = {message.customtaglist().begin(), message.customtaglist().end()},
                            .isPlayerCanJoin = message.isplayercanjoin(),
                            .sortOrder = message.sortorder()};
    if (!message.borntilelist().empty()) influence.bornTile = FromProtoVectorInt2(*message.borntilelist().rbegin());
    for (const Proto_Influence_RelationInfo& relation : message.v1_relationlist())
        influence.relations[relation.shiliid()] = ToRelation(relation.status());
    return influence;
}

}  // namespace

std::string InfluenceRelationText::GetText(InfluenceRelation relation) {
    constexpr const char* kTerms[] = {"中立", "同盟", "敌对"};
    return MetaI18N::Translate(kTerms[static_cast<int>(relation)]);
}

Color InfluenceRelationText::GetColor(InfluenceRelation relation) {
    constexpr Color kColors[] = {{1, 0.92156863f, 0.015686275f, 1}, {0, 1, 0, 1}, {1, 0, 0, 1}};
    return kColors[static_cast<int>(relation)];
}

int32_t InfluenceData::HashID() const {
    return StringHash(id);
}

std::string InfluenceData::DisplayName() const {
    const std::string translated = MetaI18N::Translate(name.empty() ? "未命名" : name);
    return translated.empty() ? name : translated;
}

std::vector<InfluenceData> InfluenceData::Defaults(MapMode mode) {
    return {{.id = kGoodGuy,
             .name = mode == MapMode::Defence ? "人类" : "矮人",
             .color = {1, 0.14193f, 0, 1},
             .bornTile = IVec2(-100),
             .isPlayerCanJoin = true,
             .relations = {{kBadGuy, InfluenceRelation::Hostile}}},
            {.id = kBadGuy,
             .name = "哥布林",
             .alignment = 1,
             .color = {1, 0.810198f, 0, 1},
             .bornTile = IVec2(-100),
             .relations = {{kGoodGuy, InfluenceRelation::Hostile}}}};
}

Proto_Influence_SaveData InfluenceData::ToProto(const std::vector<InfluenceData>& influences) {
    Proto_Influence_SaveData message;
    message.set_version(1);
    for (const InfluenceData& influence : influences) {
        Proto_Influence_Each& entry = *message.add_influencelist();
        entry.set_id(influence.id);
        entry.set_name(influence.name);
        entry.set_alignment(influence.alignment);
        entry.set_color(ToHtml(influence.color));
        entry.set_isplayercanjoin(influence.isPlayerCanJoin);
        entry.set_sortorder(influence.sortOrder);
        *entry.add_borntilelist() = ToProtoVectorInt2(influence.bornTile);
        entry.mutable_customtaglist()->Assign(influence.customTagList.begin(), influence.customTagList.end());
        for (const auto& [other, relation] : influence.relations) {
            Proto_Influence_RelationInfo& stored = *entry.add_v1_relationlist();
            stored.set_shiliid(other);
            stored.set_status(static_cast<int>(relation));
        }
    }
    return message;
}

std::vector<InfluenceData> InfluenceData::FromProto(const Proto_Influence_SaveData& message) {
    std::vector<InfluenceData> influences;
    std::vector<const Proto_Influence_Each*> sources;
    for (const Proto_Influence_Each& entry : message.influencelist()) {
        const int32_t hash = StringHash(entry.id());
        if (std::any_of(influences.begin(), influences.end(),
                        [&](const auto& other) { return other.HashID() == hash; })) {
            FGLog::LogError("Error_91920: a second influence " + entry.id());
            continue;
        }
        influences.push_back(Read(entry));
        sources.push_back(&entry);
    }
    if (message.version() != 0) return influences;

    for (size_t i = 0; i < influences.size(); ++i) {
        const auto& allies = sources[i]->relationshiplist();
        influences[i].relations.clear();
        for (const InfluenceData& other : influences) {
            if (other.id == influences[i].id) continue;
            const bool isAlly = std::find(allies.begin(), allies.end(), other.id) != allies.end();
            influences[i].relations[other.id] = isAlly ? InfluenceRelation::Ally : InfluenceRelation::Hostile;
        }
    }
    return influences;
}

}  // namespace fg
