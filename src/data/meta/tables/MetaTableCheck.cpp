/*
 * Looks through tables that have been read and adds a mistake for whatever doesn't fit together,
 * so that one run tells them all. Check goes over looks and sizes, then levels, then names that
 * records use for each other, and last damage rows and ranges. CheckPropertyTable stands apart and
 * compares the property table's names with the records. Both take the tables from the reader and
 * report to the same reader, so the tables must be filled before.
 */
#include "data/meta/tables/MetaTableCheck.h"

#include <fmt/format.h>

#include <set>
#include <sstream>

#include "data/meta/objects/ObjectTemplates.h"
#include "data/meta/objects/PropertyTable.h"

namespace fg {
namespace {

class Check {
  public:
    Check(MetaTableReader& reader, const MetaSurroundings& surroundings)
        : reader_(reader), tables_(reader.tables), surroundings_(surroundings) {}

    void Run() {
        CheckThings();
        CheckLevels();
        CheckNames();
        CheckRest();
    }

  private:
    // The place is looked up by id. For an id that the reader hasn't noted it is empty, but the id
    // still stands in the text.
    void Complain(const std::string& id, const std::string& reason) {
        reader_.AddMistake(reader_.PlaceOf(id), fmt::format("{} {}", id, reason));
    }

    template <class T>
    void Collect(const std::vector<T>& list, std::set<std::string>& ids) {
        for (const T& record : list) ids.insert(record.metaID);
    }

    /// Everything that stands or walks in the world.
    void CheckThings() {
        // The lists hold different types; seen as MetaRecord, the casts can ask each record what
        // it is, and a new table is covered without a change here.
        tables_.ForEachList([&](const char*, auto& list) {
            for (const MetaRecord& record : list) {
                if (dynamic_cast<const IOSOTypeMeta*>(&record)) CheckLooks(record);
                // A BuildItemMeta is measured by its buildSize field, before the interface is
                // tried; other records by what BuildSize() gives.
                if (auto size = dynamic_cast<const BuildItemMeta*>(&record))
                    CheckSize(record, IVec2(size->buildSize));
                else if (auto other = dynamic_cast<const IBuildSizeMeta*>(&record))
                    CheckSize(record, other->BuildSize());
            }
        });
    }

    void CheckLooks(const MetaRecord& record) {
        const std::string& id = record.metaID;
        auto level = dynamic_cast<const IBuildLevelMeta*>(&record);
        for (const char* kind : {"Name_Desc/Name_", "Name_Desc/Desc_"}) {
            // A level may have a text of its own or use the one of its building, so House_Lv2 is
            // content with a text for House. The complaint names the shared key, as one text there
            // serves all levels.
            if (surroundings_.hasText(kind + id) || (level && surroundings_.hasText(kind + level->BuildTag())))
                continue;
            Complain(id, fmt::format("has no text '{}{}' in assets/texts, in both languages", kind,
                                     level ? level->BuildTag() : id));
        }
        if (!surroundings_.hasModel(id))
            Complain(id, fmt::format("has no model assets/models/{}.txt", ModelOfMeta(id)));
    }

    void CheckSize(const MetaRecord& record, IVec2 size) {
        if (size.x < 1 || size.y < 1) Complain(record.metaID, "covers no tile");
        // An odd sum means one odd and one even side. 2 x 3 gives 5 and is reported; 3 x 3 and 2 x
        // 4 pass.
        if ((size.x + size.y) % 2) {
            Complain(record.metaID,
                     fmt::format("covers {} x {} tiles; turned, it would stand half a tile off. Make both "
                                 "sides odd or both even",
                                 size.x, size.y));
        }
    }

    // Owner is deduced apart from T because a pointer to an inherited field has the type of the
    // class that declares it.
    template <class T, class Owner>
    void NoteLevels(const std::vector<T>& list, std::string Owner::* group) {
        std::map<std::string, std::set<int>> levels;
        for (const T& record : list) levels[record.*group].insert(record.level);
        for (const auto& [name, found] : levels) {
            // A set is sorted, so its last element is the highest level. It can't be empty, as it
            // is made only when a level is put in.
            const int most = *found.rbegin();
            // With levels 1, 2 and 4 the loop reports 3, at the place of the Lv4 record. Equal
            // levels fall together in the set and go unnoticed here.
            for (int level = 1; level < most; ++level) {
                if (!found.contains(level))
                    Complain(fmt::format("{}_Lv{}", name, most), fmt::format("stands without level {}", level));
            }
        }
    }

    void CheckLevels() {
        NoteLevels(tables_.buildItems, &BuildItemMeta::buildTag);
        NoteLevels(tables_.economyBuilds, &EconomyBuildMeta::buildTag);
        NoteLevels(tables_.envBuilds, &EnvBuildMeta::buildTag);
        NoteLevels(tables_.goblinBuilds, &GoblinBuildMeta::buildTag);
        NoteLevels(tables_.heroLevels, &HeroLevelMeta::heroMetaID);
        NoteLevels(tables_.heroSkillLevels, &HeroSkillLevelMeta::skillName);
        // Compares neighbours as they stand in the table, so a hero's levels have to be written
        // from the lowest up. Starting at 1 also lets an empty table through.
        for (size_t i = 1; i < tables_.heroLevels.size(); ++i) {
            const HeroLevelMeta& level = tables_.heroLevels[i];
            const HeroLevelMeta& before = tables_.heroLevels[i - 1];
            // HeroLevelIndex::GetByExp takes the first level whose limit suffices. With limits 100
            // and 100 the second would not be reached by experience unless it is the last.
            if (level.heroMetaID == before.heroMetaID && level.expLimit <= before.expLimit) {
                Complain(level.metaID, "needs no more experience than the level before");
            }
        }
    }

    /// `names` is one id or several with commas between them.
    void Expect(const std::string& id, const std::string& names, const std::set<std::string>& known, const char* kind) {
        // An empty text gives no name at all, so a field left out passes. Spaces are kept: in 'a,
        // b' the second name is ' b' and isn't found.
        std::istringstream list(names);
        for (std::string name; std::getline(list, name, ',');) {
            if (!known.contains(name)) Complain(id, fmt::format("names '{}', which is no {}", name, kind));
        }
    }

    /// Records that name others.
    void CheckNames() {
        std::set<std::string> units, buffs, towers, skills, heroes;
        Collect(tables_.units, units);
        // Trains count as units, so they may be named wherever a unit is expected.
        Collect(tables_.trains, units);
        Collect(tables_.buffs, buffs);
        Collect(tables_.buildItems, towers);
        Collect(tables_.heroes, heroes);
        // Several levels share a skill name; the set keeps it once, so its texts are checked once
        // too.
        for (const HeroSkillLevelMeta& skill : tables_.heroSkillLevels) skills.insert(skill.skillName);
        // Holds units, trains, buffs and build items. Heroes and hero skills are left out, so
        // naming one where this set is used is a mistake.
        std::set<std::string> all = units;
        all.insert(buffs.begin(), buffs.end());
        all.insert(towers.begin(), towers.end());

        for (const UnitMeta& unit : tables_.units) Expect(unit.metaID, unit.carryBuff, buffs, "buff");
        for (const BuildItemMeta& build : tables_.buildItems) {
            Expect(build.metaID, build.carryBuff, buffs, "buff");
            Expect(build.metaID, build.summonUnitMetaID, units, "unit");
        }
        for (const BuffMeta& buff : tables_.buffs) Expect(buff.metaID, buff.actionMetaID, all, "unit or buff");
        for (const SkillMeta& skill : tables_.skills) Expect(skill.metaID, skill.actionMetaID, all, "unit or buff");
        for (const HeroMeta& hero : tables_.heroes) {
            for (const std::string* skill : {&hero.skill1, &hero.skill2, &hero.skill3}) {
                Expect(hero.metaID, *skill, skills, "hero skill");
            }
        }
        for (const std::string& skill : skills) {
            for (const std::string& key : {"Name_Desc/Name_" + skill, "Name_Desc/Desc_" + skill}) {
                // Texts belong to the skill and not to a level, so what is missing is reported at
                // its first level.
                if (!surroundings_.hasText(key))
                    Complain(skill + "_Lv1", fmt::format("has no text '{}' in assets/texts, in both languages", key));
            }
        }
        for (const HeroSkillLevelMeta& skill : tables_.heroSkillLevels) {
            // Puts the id together as the reader does, group and level, so that PlaceOf finds the
            // line: level 3 of Roar is Roar_Lv3.
            const std::string id = fmt::format("{}_Lv{}", skill.skillName, skill.level);
            for (const std::string& name : skill.extStrings) Expect(id, name, all, "unit, buff or tower");
        }
        for (const HeroLevelMeta& level : tables_.heroLevels) Expect(level.metaID, level.heroMetaID, heroes, "hero");
    }

    void CheckRest() {
        std::set<std::string> rows;
        for (const DamageFactorMeta& row : tables_.damageFactors) rows.insert(row.attackKind);
        // The same words as the rows of AttackTypeTable. A row that is missing would leave its
        // factors at 0 there.
        for (const char* row : {"normal", "piercing", "siege", "magic", "chaos", "hero"}) {
            if (!rows.contains(row)) reader_.AddMistake("DamageFactors", fmt::format("no line '{}'", row));
        }
        const auto checkRange = [&](const std::string& id, const std::string& text) {
            if (!ReadMetaRange(text)) Complain(id, fmt::format("has the range '{}'; write 5 or 3-6", text));
        };
        for (const UnitMeta& unit : tables_.units) checkRange(unit.metaID, unit.attackRangeText);
        for (const EnvBuildMeta& build : tables_.envBuilds) {
            // Environment builds may do without a range. For units and skills even an empty text
            // goes to ReadMetaRange.
            if (!build.attackRangeText.empty()) checkRange(build.metaID, build.attackRangeText);
        }
        for (const SkillMeta& skill : tables_.skills) {
            checkRange(skill.metaID, skill.cdText);
            checkRange(skill.metaID, skill.rangeText);
        }
    }

    MetaTableReader& reader_;
    MetaTableSet& tables_;
    const MetaSurroundings& surroundings_;
};

}  // namespace

void CheckPropertyTable(MetaTableReader& reader) {
    std::set<std::string> things, buildings;
    reader.tables.ForEachList([&](const char*, const auto& list) {
        for (const MetaRecord& record : list) {
            things.insert(record.metaID);
            if (auto level = dynamic_cast<const IBuildLevelMeta*>(&record)) buildings.insert(level->BuildTag());
        }
    });
    const PropertyTable table = PropertyTable::OfTheGame();
    for (const PropertyTable::Line& line : table.Lines()) {
        for (const std::string& name : line.names) {
            // A line that holds levels names a building by its tag, such as House; other lines
            // need the full id of a record, such as House_Lv1.
            const bool isKnown = (line.holds == PropertyTable::Holds::Levels ? buildings : things).contains(name);
            if (!isKnown)
                reader.AddMistake(fmt::format("assets/{}:{}", PropertyTable::kFile, line.line),
                                  name + " stands in no table");
        }
    }
}

void CheckMetaTables(MetaTableReader& reader, const MetaSurroundings& surroundings) {
    Check(reader, surroundings).Run();
}

}  // namespace fg
