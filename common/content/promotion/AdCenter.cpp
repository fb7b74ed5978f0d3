/*
 * Turns the server's JSON rules into one block per place and answers from them whether an
 * advertisement there comes too early or is to be left out. Rules are read at construction and
 * again after each completed fetch of the remote configuration. A new set replaces the blocks, and
 * with them the counts of the running cycles. Asking about a delay changes nothing, while asking
 * whether to ignore is an attempt: with a coefficient it uses up one try of the cycle.
 */
#include "common/content/promotion/AdCenter.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <stdexcept>

#include "common/foundation/basics/JsonFields.h"
#include "common/services/updates/RemoteConfig.h"
#include "engine/base/Clock.h"
#include "engine/base/Global.h"
#include "engine/base/Log.h"

namespace Tovu::Service::Ads {
namespace {

// Numbers may also be written as texts.
float ToFloat(const Json& value) {
    if (value.is_number()) return value.get<float>();
    float number = 0;
    if (value.is_string()) {
        const std::string text = value.get<std::string>();
        // The text must be a number up to its last character: "0.5" gives 0.5, while "0.5s" and
        // "+1" throw.
        const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
        if (error == std::errc() && end == text.data() + text.size()) return number;
    }
    throw std::runtime_error("no number: " + JsonText(value));
}

}  // namespace

AdCenter::AdCenter(float mediumSessionLength, Engine::Random random)
    : mediumSessionLength_(mediumSessionLength), random_(std::move(random)) {
    Engine::Log::Info("Create AdCenter");
    LoadRules();
    if (auto* options = RemoteConfig::Instance()) {
        options_ = options->OnFetchComplete.Subscribe([this] { LoadRules(); });
    }
}

AdCenter::~AdCenter() {
    Engine::Log::Info("ads : Destroy adcenter");
}

AdCenter::AdBlock AdCenter::ParseBlock(const Json& rule) {
    AdBlock block;
    const auto read = [&](const char* key, float otherwise) {
        return rule.contains(key) ? ToFloat(rule[key]) : otherwise;
    };
    block.adProbability = std::clamp(read("adProbability", 1), 0.0f, 1.0f);
    block.adDelayInSeconds = read("adDelayInSeconds", -1);
    block.adDelayInPercents = read("adDelayInPercents", -1);
    // Its mere presence selects the balanced cycles; without it every attempt is decided on its
    // own.
    if (rule.contains("coef")) block.coef = read("coef", 1);
    return block;
}

void AdCenter::LoadRules() {
    Engine::Log::Info("Getting rules");
    auto* options = RemoteConfig::Instance();
    Json rules = options ? options->GetValue<Json>("ads_config_json") : Json();
    // Anything but an array keeps the former rules and blocks and raises no event.
    if (!rules.is_array()) return Engine::Log::Info("AdCenter.LoadAds: No ad rules found");
    rules_ = std::move(rules);
    ads_.clear();
    try {
        for (const Json& rule : rules_) {
            const Json& id = JsonFields::Member(rule, "adID");
            if (!id.is_string()) throw std::runtime_error("adID is null");
            const bool isNew = ads_.emplace(id.get<std::string>(), ParseBlock(rule)).second;
            // A broken or repeated rule ends the loop: blocks read before it stay in force, rules
            // after it are not read, and listeners are told all the same.
            if (!isNew) throw std::runtime_error("adID comes twice: " + id.get<std::string>());
        }
        Engine::Log::Info("AdCenter: Rules loaded. " + std::to_string(ads_.size()) + " adBlocks found.");
    } catch (const std::exception& error) {
        Engine::Log::Error(std::string("AdCenter.LoadAds: ") + error.what());
    }
    OnRulesUpdated();
}

bool AdCenter::ShouldDelayAd(const std::string& id) const {
    const auto found = ads_.find(id);
    if (found == ads_.end()) return false;
    const AdBlock& block = found->second;
    const double time = Engine::Global<Engine::Clock>().RealTime();
    // One unexpired limit is enough to delay. With 0.5 and a usual session of 600 seconds, the
    // second one holds until 300 seconds.
    return (block.adDelayInSeconds != -1 && time < block.adDelayInSeconds) ||
           (block.adDelayInPercents != -1 && time < block.adDelayInPercents * mediumSessionLength_);
}

bool AdCenter::ShouldIgnoreAd(const std::string& id) {
    const auto found = ads_.find(id);
    if (found == ads_.end()) return false;
    return found->second.coef ? ShouldIgnoreBalanced(found->second)
                              : random_.NextDouble() > found->second.adProbability;
}

bool AdCenter::ShouldIgnoreBalanced(AdBlock& block) {
    // Rounds to the nearest count: a probability of 0.7 gives 0.3 * 10 + 0.5 = 3.5, so 3 of 10
    // attempts are to be ignored.
    const int target = static_cast<int>((1 - block.adProbability) * kLength + 0.5f);
    const int remaining = target - block.blocks;
    double part = static_cast<double>(remaining) / (kLength - block.tries);
    // At the first attempt with 3 to ignore, 3 / 10 = 0.3 becomes 0.3 * 0.125 = 0.0375 for a
    // coefficient of 0.5. Once as many are left to ignore as there are attempts, the part is 1 and
    // must stay untouched, or the cycle could miss its target. With none left it is 0.
    if (part < 1) part *= std::pow(*block.coef, remaining);
    const bool ignores = std::clamp(part, 0.0, 1.0) > random_.NextDouble();
    block.blocks += ignores ? 1 : 0;
    // Starting over at the tenth try also keeps the divisor above from reaching zero.
    if (++block.tries == kLength) block.tries = block.blocks = 0;
    return ignores;
}

}  // namespace Tovu::Service::Ads
