#pragma once

#include <string>

#include "engine/base/Log.h"

namespace Tovu::Quenvar {

// For lines with what somebody wrote or where they are: only builds for developers log them.
inline void DebugLog([[maybe_unused]] const std::string& line) {
#ifndef NDEBUG
    Engine::Log::Info(line);
#endif
}

}  // namespace Tovu::Quenvar
