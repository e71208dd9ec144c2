#pragma once
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/model/ModelData.h"

namespace engine {

/// A model as bytes that are read in a moment, where its text takes many. The build makes them; they count only as long
/// as the text and the program are the same.
struct ModelFile {
    /// A text that the model was made from.
    struct Source {
        std::string name;
        uint32_t checksum = 0;

        template <class Wire>
        void Serialize(Wire& wire) {
            wire(name, checksum);
        }
    };

    static uint32_t Checksum(std::string_view bytes);
    static std::string Write(ModelData model, std::vector<Source> sources);
    /// Nothing when it is damaged or old.
    static std::optional<ModelData> Read(std::string_view bytes, const std::function<bool(const Source&)>& isSame);
};

}  // namespace engine
