#pragma once

#include <array>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "common/foundation/basics/Json.h"
#include "common/services/updates/ConfigDataProvider.h"

namespace Tovu::Service {

// Whether this is the place and the time to ask the person for a rating. The rules come from the server, and the one
// that belongs to the last answer counts. Whoever asks says what came of it:
//
//   center.TryShow("launch", [this] { ShowRateAlert(); });
//   ...
//   center.ChangeState(RateNotificationCenter::RuleType::Like);
class RateNotificationCenter {
public:
    // The last answer. Update: none since this version came.
    enum class RuleType { None, Update, Ignore, Like, Feedback, NoFeedback, Native };

    // Without a provider, the rules of an earlier run count.
    explicit RateNotificationCenter(std::shared_ptr<Configs::ConfigDataProvider> provider);

    bool AvailableToShow();
    bool AvailableToShow(const std::string& place);
    // Runs the action when it is time.
    bool TryShow(const std::string& place, const std::function<void()>& action);

    // The same with the store's own prompt, which counts as an answer.
    bool TryShowNativeRate(const std::string& place, const std::function<void()>& action);
    static bool IsNativeRateSupported();

    void ChangeState(RuleType answer);
    // The person has opened something: rules may count that.
    void ShowContent() { ++state_[kOpenContentCount]; }
    RuleType ActiveRule() const { return activeRuleType_; }
    std::string ActiveRuleString() const;
    // Whether low ratings go to the mail of the support; nothing when the rules leave that open.
    std::optional<bool> filteringEnabled;

    void Save() const;

private:
    enum Entry {
        kTimeAfterUpdate,  // these two are days as DayNumber() counts them, in rules a number of them
        kTimeAfterLastShow,
        kLaunchAfterUpdateCount,
        kLaunchAfterLastShow,
        kOpenContentCount,
        kIsNewVersion,
        kEntryCount
    };
    using Condition = std::map<Entry, std::int64_t>;
    struct Rule {
        std::vector<Condition> conditions;  // one of them is enough
        std::vector<std::string> whereToShow;
    };
    using State = std::array<std::int64_t, kEntryCount>;

    static State Now();
    static std::optional<Entry> EntryOf(const std::string& name);
    static std::optional<RuleType> RuleTypeOf(const std::string& name);
    static std::optional<Rule> ReadRule(const Json& json);
    void LoadState();
    void LoadRules();
    void ReadRules(const Json& json);
    void TakeRules();
    bool Holds(const Rule& rule) const;
    const Rule* Find(RuleType type) const;

    std::shared_ptr<Configs::ConfigDataProvider> provider_;
    RuleType activeRuleType_ = RuleType::Update;
    State state_ = Now();
    std::map<RuleType, Rule> rules_;
    std::optional<bool> availableToShow_;
    Engine::Subscription subscription_;
};

}  // namespace Tovu::Service
