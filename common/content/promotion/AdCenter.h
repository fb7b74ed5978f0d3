#pragma once

#include <functional>
#include <map>
#include <nlohmann/json.hpp>
#include <string>

#include "common/foundation/basics/Json.h"
#include "engine/base/Event.h"
#include "engine/math/Random.h"

namespace Tovu::Service::Ads {

// How often full-screen advertisements of outside networks may show, by rules that the server changes. Each has an
// identifier: the place in the application where it would show.
class AdCenter {
public:
    // Length of a usual session, in seconds.
    explicit AdCenter(float mediumSessionLength, Engine::Random random = Engine::Random());
    ~AdCenter();

    // There are rules; JSON null before.
    const Json& Rules() const { return rules_; }
    Engine::Event<> OnRulesUpdated;

    // It is too early. Both are false for a place without rules.
    bool ShouldDelayAd(const std::string& id) const;
    // This attempt is one of those that show nothing. Each call is an attempt.
    bool ShouldIgnoreAd(const std::string& id);

private:
    // Attempts are counted in cycles of so many.
    static constexpr int kLength = 10;

    struct AdBlock {
        float adDelayInSeconds = -1;   // since the start; -1 for none
        float adDelayInPercents = -1;  // of a usual session, 0.5 for half of it
        float adProbability = 1;       // how many attempts show one
        // With it, each cycle ignores the same number of attempts; below 1, they move towards its end.
        std::optional<float> coef;
        int tries = 0;   // in this cycle
        int blocks = 0;  // ignored ones among them
    };
    static AdBlock ParseBlock(const Json& rule);
    void LoadRules();
    bool ShouldIgnoreBalanced(AdBlock& block);

    Json rules_;
    std::map<std::string, AdBlock> ads_;
    float mediumSessionLength_;
    Engine::Random random_;
    Engine::Subscription options_;
};

}  // namespace Tovu::Service::Ads
