#pragma once

#include <functional>
#include <optional>
#include <vector>

#include "common/foundation/startup/Singleton.h"
#include "engine/device/VideoPlayer.h"

namespace Tovu {

// Whether this device really shows videos in the application's own pictures: once for each installation it plays a
// short one with four colours and looks.
class VideoPlayerHelper : public Singleton<VideoPlayerHelper> {
public:
    // At once when it is known already.
    using Completion = std::function<void(bool isSupported, bool isAsync)>;
    void CheckIsSupported(Completion completion);

    // The last answer of this run.
    std::optional<bool> IsSupported() const { return isSupported_; }

private:
    enum class Keep { No, Yes };
    void Finish(bool isSupported, bool isAsync, Keep keep);
    Engine::Routine Check();

    std::vector<Completion> checkCompletions_;
    std::optional<bool> isSupported_;
};

}  // namespace Tovu
