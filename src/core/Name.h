#pragma once
#include <cstdint>
#include <string>
#include <string_view>

#include "core/Common.h"

namespace fg {

/// An id that many things share, such as that of a faction or of a record in the design tables. Every text exists once
/// and for the whole run, so copying and comparing names costs nothing. Don't make them from what peers send before it
/// was found to be an id.
class Name {
  public:
    Name() = default;
    Name(std::string_view text);
    Name(const std::string& text) : Name(std::string_view(text)) {}
    Name(const char* text) : Name(std::string_view(text)) {}

    const std::string& Text() const { return entry_->text; }
    int32_t Hash() const { return entry_->hash; }  ///< its StringHash; 0 for the empty one
    bool IsEmpty() const { return entry_ == &kEmpty; }

    friend bool operator==(Name a, Name b) { return a.entry_ == b.entry_; }

  private:
    struct Entry {
        std::string text;
        int32_t hash = 0;
    };
    static const Entry kEmpty;

    const Entry* entry_ = &kEmpty;
};

}  // namespace fg
