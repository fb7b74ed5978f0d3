/*
 * Holds the body of the range's text form, so each element type needs an instantiation below.
 */
#include "common/foundation/basics/Range.h"

#include <fmt/format.h>

namespace Tovu {

template <class T>
std::string Range<T>::ToString() const {
    return fmt::format("({} ; {})", low, High());
}

template struct Range<double>;
template struct Range<float>;

}  // namespace Tovu
