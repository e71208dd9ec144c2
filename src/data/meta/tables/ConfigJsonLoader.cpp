/*
 * Decrypts a packed table and parses it as JSON, or does the reverse. Both ways take the password
 * from the same table entry, which is why LoadJson can read what Pack makes.
 */
#include "data/meta/tables/ConfigJsonLoader.h"

#include <fmt/format.h>

#include <nlohmann/json.hpp>
#include <stdexcept>

#include "core/FGResPasswordTable.h"
#include "engine/files/Assets.h"
#include "engine/files/Cipher.h"

namespace fg {

nlohmann::json ConfigJsonLoader::LoadJson(std::string_view resourcePath) {
    const std::string& password = FGResPasswordTable::Get(FGResPasswordTable::kDesignTables);
    std::optional<std::string> text = Assets::ReadEncrypted(resourcePath, password);
    if (!text) throw std::runtime_error(fmt::format("{}: can't be read; build the game to pack it", resourcePath));
    // The JSON library throws a type of its own; it is turned into std::runtime_error here, with
    // the path in front.
    try {
        return nlohmann::json::parse(*text);
    } catch (const nlohmann::json::exception& error) {
        throw std::runtime_error(fmt::format("{}: {}", resourcePath, error.what()));
    }
}

std::string ConfigJsonLoader::Pack(const nlohmann::json& json) {
    return Encrypt(json.dump(), FGResPasswordTable::Get(FGResPasswordTable::kDesignTables));
}

}  // namespace fg
