#pragma once

#include <optional>
#include <string>

#include "common/foundation/startup/Version.h"

namespace Tovu {

// What "versions.json" says about this build: Global<Versions>().
class Versions {
public:
    Versions();

    Version version{{0, 0, 0, -1}};
    std::string gitHash = "Unknown";
    std::string bundleId = "Unknown";

    // Whether the last run was of another version, or this is the first one. The first question of a run decides.
    bool IsNewVersionLaunch();

private:
    std::optional<bool> isNewVersionLaunch_;
};

}  // namespace Tovu
