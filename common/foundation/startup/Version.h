#pragma once

#include <array>
#include <optional>
#include <string>
#include <string_view>

namespace Tovu {

// Two to four numbers, "1.4.2". A missing one is less than 0: 1.2 comes before 1.2.0.
struct Version {
    std::array<int, 4> numbers{0, 0, -1, -1};

    int Major() const { return numbers[0]; }
    int Minor() const { return numbers[1]; }
    int Build() const { return numbers[2]; }

    std::string ToString() const;
    // Nothing for any other text.
    static std::optional<Version> Parse(std::string_view text);

    friend auto operator<=>(const Version&, const Version&) = default;
};

}  // namespace Tovu
