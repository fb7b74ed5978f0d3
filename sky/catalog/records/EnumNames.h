#pragma once

#include <array>
#include <cstddef>
#include <optional>
#include <string_view>
#include <utility>

// Enumerations whose names stand in answers of the server, and whose values in databases.
//
//   EnumByName<DeepSpaceType>("Quasar") == DeepSpaceType::Quasar
//   EnumByValue<DeepSpaceType>(4) == DeepSpaceType::Quasar
//
// The names come from the compiler, for the values from 0 to 63.
namespace Tovu::Sky {

// Empty when no enumerator has this value.
template <auto Value>
constexpr std::string_view EnumName() {
    constexpr std::string_view begin = "Value = ";
    std::string_view text = __PRETTY_FUNCTION__;
    text.remove_prefix(text.find(begin) + begin.size());
    text = text.substr(0, text.find_first_of(";]"));
    return text.front() == '(' ? std::string_view() : text.substr(text.rfind(':') + 1);
}

template <class E>
inline constexpr auto EnumNames = []<std::size_t... I>(std::index_sequence<I...>) {
    return std::array{EnumName<static_cast<E>(I)>()...};
}
(std::make_index_sequence<64>());

template <class E>
std::optional<E> EnumByName(std::string_view name) {
    for (std::size_t i = 0; i < EnumNames<E>.size() && !name.empty(); ++i) {
        if (EnumNames<E>[i] == name) return static_cast<E>(i);
    }
    return std::nullopt;
}

template <class E>
std::optional<E> EnumByValue(long long value) {
    const bool isNamed = value >= 0 && value < std::ssize(EnumNames<E>) && !EnumNames<E>[value].empty();
    return isNamed ? std::optional(static_cast<E>(value)) : std::nullopt;
}

}  // namespace Tovu::Sky
