#pragma once
#include <functional>
#include <string>
#include <string_view>
#include <unordered_map>

#include "core/Common.h"

namespace fg {

/// A name with its hash, for what is looked up every frame: a property's key, an object's id.
struct HashedName {
    explicit HashedName(std::string name) : text(std::move(name)), hash(std::hash<std::string_view>()(text)) {}

    std::string text;
    size_t hash;
};

struct NameHash {
    using is_transparent = void;
    size_t operator()(std::string_view name) const { return std::hash<std::string_view>()(name); }
    size_t operator()(const HashedName& name) const { return name.hash; }
};

struct NameEqual {
    using is_transparent = void;
    static std::string_view Text(std::string_view name) { return name; }
    static std::string_view Text(const HashedName& name) { return name.text; }
    template <class A, class B>
    bool operator()(const A& a, const B& b) const {
        return Text(a) == Text(b);
    }
};

/// Finds by plain and by hashed names without making a string.
template <class Value>
using NameMap = std::unordered_map<std::string, Value, NameHash, NameEqual>;

}  // namespace fg
