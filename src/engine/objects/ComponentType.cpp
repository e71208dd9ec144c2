#include "engine/objects/ComponentType.h"

namespace engine {
namespace {

std::unordered_map<std::string_view, const ComponentType*>& Registry() {
    static std::unordered_map<std::string_view, const ComponentType*> types;
    return types;
}

std::vector<const ComponentType*>& SharingTypes() {
    static std::vector<const ComponentType*> types;
    return types;
}

}  // namespace

const ComponentType* ComponentType::Find(std::string_view name) {
    auto found = Registry().find(name);
    return found == Registry().end() ? nullptr : found->second;
}

std::vector<std::string> ComponentType::Names() {
    std::vector<std::string> names;
    for (const auto& [name, type] : Registry()) names.emplace_back(name);
    std::ranges::sort(names);
    return names;
}

bool ComponentType::Register(std::string_view name, const ComponentType& type) {
    const_cast<ComponentType&>(type).name = name;
    if (!Registry().emplace(type.name, &type).second)
        throw std::logic_error(fmt::format("there are two component classes named {}", name));  // before main
    return true;
}

bool ComponentType::ShareFields(const ComponentType& type) {
    SharingTypes().push_back(&type);
    return true;
}

const ComponentType* ComponentType::FindShared(std::string_view fieldName) {
    for (const ComponentType* type : SharingTypes()) {
        if (type->FindField(fieldName)) return type;
    }
    return nullptr;
}

const FieldType* ComponentType::FindField(std::string_view fieldName) const {
    for (const auto& field : fields.all) {
        if (field->Name() == fieldName) return field.get();
    }
    return nullptr;
}

}  // namespace engine
