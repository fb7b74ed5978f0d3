#pragma once

#include <optional>

#include "common/foundation/startup/Singleton.h"
#include "engine/net/HttpClient.h"

namespace Tovu {

// Asks once a minute whether the Internet answers, at the address that the settings name for it, or else at that of the
// server; without either it never asks.
class InternetChecker : public Singleton<InternetChecker> {
public:
    // Whether the device has a way to the Internet at all.
    static bool IsReachable();
    // It answered.
    Engine::Event<> InternetAvailable;
    void ForceCheck() { lastTimeCheck_ = kTimeLimit; }

    void OnUpdate() override;
    void OnPause(bool paused) override;

private:
    static constexpr float kTimeLimit = 60;

    float lastTimeCheck_ = kTimeLimit;
    double pingStartTime_ = 0;
    std::optional<Engine::HttpTransfer> ping_;
};

}  // namespace Tovu
