#pragma once

#include <span>
#include <string_view>

namespace Tovu::Sky {

// What there is to say in figures about an object, in the order of its card: the keys for GetValueForKey. The kind is
// the one of GetFiguresKind; for others there are none.
std::span<const std::string_view> FiguresKeys(std::string_view figuresKind);

}  // namespace Tovu::Sky
