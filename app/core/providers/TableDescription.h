#pragma once

#include <string>
#include <vector>

#include "engine/math/Color.h"

namespace Tovu::Quenvar {

// How the cells of a table look. Scenes give it along with the table.
struct TableDescription {
    struct Cell {
        std::string tag;  // of its style or text
        Engine::Color color;
    };
    std::vector<Cell> Descriptions;
};

}  // namespace Tovu::Quenvar
