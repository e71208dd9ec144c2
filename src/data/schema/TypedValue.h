#pragma once
#include <cstdint>
#include <string>
#include <variant>

class ProtoObjectTypeSaveData;

namespace fg {

/// An argument of a script function.
using TypedValue = std::variant<std::monostate, bool, int64_t, double, std::string>;

/// Numbers are stored in single precision: whole ones are exact up to 16777216. An empty value is logged and keeps its
/// place in the list.
ProtoObjectTypeSaveData ToTypedValue(const TypedValue& value);

/// A number comes back as a double, also when it was a whole one; an unknown type is logged and gives the integer 0.
TypedValue FromTypedValue(const ProtoObjectTypeSaveData& message);

}  // namespace fg
