/*
 * Demangles the name of a type and joins its scopes with dots.
 */
#include "common/foundation/basics/ClassName.h"

#include <cxxabi.h>

#include <cstdlib>
#include <memory>

namespace Tovu {

std::string ClassName(const std::type_info& type) {
    int status = 0;
    // The result comes from malloc, so free has to release it. It is null on failure, and then the
    // raw name serves.
    const std::unique_ptr<char, decltype(&std::free)> demangled(
        abi::__cxa_demangle(type.name(), nullptr, nullptr, &status), std::free);
    std::string name = demangled ? demangled.get() : type.name();
    for (std::size_t at = name.find("::"); at != name.npos; at = name.find("::", at)) name.replace(at, 2, ".");
    return name;
}

}  // namespace Tovu
