#pragma once
#include <optional>
#include <string>
#include <vector>

#include "core/Common.h"

namespace fg {

/// Gives everything in the design tables a template of its name: that of its kind (assets/templates/objects/), or the
/// one of its own without the level in the folder of the kind (objects/Tower/Tower_Archer.txt), with its own model, as
/// large as its footprint and as high as it looks, and the class on its root: Mono_OSO_ and its id, or its build tag,
/// or its kind, whichever there is. Call it once, when the tables stand.
void AddObjectTemplates();

/// The text of such a template; nothing for what is in no table.
std::optional<std::string> MakeObjectTemplate(const std::string& metaID);

/// Classes that are called so but belong to nothing in the tables: their names are misspelt.
std::vector<std::string> FindStrayContainers();

/// What its template keeps a thing from doing: a tower of the tables without an attack, shots that come from a part
/// which the model hasn't got.
std::vector<std::string> FindTemplateFaults();

/// Walls have a model for each way in which they join; this is the straight one. Flyers that keep to the paths on the
/// ground look like those that don't.
std::string ModelOfMeta(const std::string& metaID);

/// Their units, their bosses and what they build, unless a map says otherwise.
bool IsOfGoblins(const std::string& metaID);

}  // namespace fg
