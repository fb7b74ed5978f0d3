#pragma once

#include "common/foundation/sound/IAudio.h"
#include "common/foundation/startup/ServiceInitializer.h"

namespace Tovu {

// The sound of a tap, where there is sound.
inline void PlayClick() {
    if (auto* audio = Initializer::ServiceInitializer::Instance<IAudio>()) audio->PlayClick();
}

}  // namespace Tovu
