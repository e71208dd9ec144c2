#pragma once
#include <initializer_list>
#include <span>
#include <string>
#include <string_view>

#include "core/Common.h"

namespace fg {

/// A number that readable tables write as a word.
struct MetaWord {
    std::string_view word;
    int value;
};

/// Visits the fields of a design record. Each record lists them once, in `Serialize`, in the order in which they are
/// stored; that one list reads the readable tables, writes the packed ones and reads those. New fields go to the end.
class MetaPropertyReader {
  public:
    virtual ~MetaPropertyReader() = default;

    virtual void Field(std::string_view name, int& value) = 0;
    virtual void Field(std::string_view name, float& value) = 0;
    virtual void Field(std::string_view name, bool& value) = 0;
    virtual void Field(std::string_view name, std::string& value) = 0;
    virtual void Field(std::string_view name, int& value, std::span<const MetaWord> words) = 0;

    template <class Enum>
    void Field(std::string_view name, Enum& value, std::span<const MetaWord> words) {
        int number = static_cast<int>(value);
        Field(name, number, words);
        value = static_cast<Enum>(number);
    }
};

}  // namespace fg
