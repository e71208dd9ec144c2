#include "core/FGResPasswordTable.h"

#include <sstream>

namespace fg {

const std::string& FGResPasswordTable::Get(int index) {
    static const std::vector<std::string> words = [] {
        std::istringstream list(FARROWGATE_PASSWORDS);
        std::vector<std::string> result;
        for (std::string word; std::getline(list, word, ',');) result.push_back(word);
        return result;
    }();
    bool isKnown = index >= 0 && index < static_cast<int>(words.size());
    return words.at(isKnown ? static_cast<size_t>(index) : 0);
}

}  // namespace fg
