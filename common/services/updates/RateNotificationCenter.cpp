/*
 * Decides from stored counts and days, and from rules, whether a rating may be asked for. The
 * constructor loads the state, counts this launch, reads the rules of the last run and lays the
 * provider's over them. AvailableToShow and TryShow test the rule of activeRuleType_,
 * TryShowNativeRate the one for Native; ChangeState records an answer and starts the counts since
 * the last show afresh. State and rules lie in two files in the persistent folder, and the rules
 * are written again whenever the provider brings an object.
 */
#include "common/services/updates/RateNotificationCenter.h"

#include <algorithm>
#include <cerrno>
#include <cstring>

#include "common/foundation/basics/Json.h"
#include "common/foundation/basics/Ticks.h"
#include "common/foundation/startup/Versions.h"
#include "engine/base/Log.h"
#include "engine/device/DeviceFacts.h"
#include "engine/device/DeviceServices.h"
#include "engine/files/Files.h"
#include "engine/files/Folders.h"

namespace Tovu::Service {
namespace {

namespace Files = Engine::Files;
using Engine::Global;

// Indexed by RuleType, as kEntries is by Entry, so the order must match the enums. The names are
// also keys in the files: after a renaming, a stored state with the old name is no longer
// recognised.
constexpr const char* kRuleTypes[] = {"None", "Update", "Ignore", "Like", "Feedback", "NoFeedback", "Native"};
constexpr const char* kEntries[] = {"TimeAfterUpdate",     "TimeAfterLastShow", "LaunchAfterUpdateCount",
                                    "LaunchAfterLastShow", "OpenContentCount",  "IsNewVersion"};

std::string InData(const char* name) {
    return Files::Join(Global<Engine::Folders>().Persistent(), name);
}

int Today() {
    return DayNumber(Global<Engine::Clock>().Utc());
}

void Report(const std::string& operation, const std::string& what) {
    Engine::Log::Error("RateNotificationCenter." + operation + ": " + what);
}

// Nothing, with a line in the log, for a file that is there and holds no object.
std::optional<Json> ReadObject(const char* file, const char* operation) {
    const auto text = Files::ReadText(InData(file));
    if (!text) return std::nullopt;
    Json json = ParseJson(*text);
    if (json.is_object()) return json;
    Report(operation, "Can't parse file");
    return std::nullopt;
}

}  // namespace

RateNotificationCenter::RateNotificationCenter(std::shared_ptr<Configs::ConfigDataProvider> provider)
    : provider_(std::move(provider)) {
    LoadState();
    // Both counts rise before the check for a new version, which sets the first back to 1, so this
    // launch is the first after the update. The count since the last show runs on across versions.
    ++state_[kLaunchAfterUpdateCount];
    ++state_[kLaunchAfterLastShow];
    if (Global<Versions>().IsNewVersionLaunch()) {
        state_[kLaunchAfterUpdateCount] = 1;
        state_[kTimeAfterUpdate] = Today();
        state_[kIsNewVersion] = 1;
    }
    LoadRules();
    if (provider_) {
        subscription_ = provider_->DataFetchCompleted.Subscribe([this](const std::string& tag) {
            if (tag == "rateConfig") TakeRules();
        });
        // The data may have arrived before the subscription, so it is asked for once directly.
        TakeRules();
    }
    Save();
}

RateNotificationCenter::State RateNotificationCenter::Now() {
    State state{};
    // The days start at today. With 0 a first run would seem to lie a long time after the last
    // show and pass rules about days at once.
    state[kTimeAfterUpdate] = state[kTimeAfterLastShow] = Today();
    state[kIsNewVersion] = 1;
    return state;
}

// --- Asking

const RateNotificationCenter::Rule* RateNotificationCenter::Find(RuleType type) const {
    const auto rule = rules_.find(type);
    return rule == rules_.end() ? nullptr : &rule->second;
}

bool RateNotificationCenter::Holds(const Rule& rule) const {
    const auto holds = [&](const auto& entry) {
        const auto [kind, value] = entry;
        // The flag must be equal, so a rule can ask for 0 as well; the others must exceed the
        // rule's number. With TimeAfterUpdate 3 and day 100 stored, day 103 fails, as 3 > 3 is
        // false, and day 104 holds.
        if (kind == kIsNewVersion) return state_[kind] == value;
        const bool isDay = kind == kTimeAfterUpdate || kind == kTimeAfterLastShow;
        return isDay ? Today() - state_[kind] > value : state_[kind] > value;
    };
    return std::ranges::any_of(rule.conditions, [&](const Condition& c) { return std::ranges::all_of(c, holds); });
}

bool RateNotificationCenter::AvailableToShow() {
    // Worked out at the first question and kept until ChangeState clears it; counts that rise in
    // between do not alter the answer.
    if (!availableToShow_) {
        const Rule* rule = Find(activeRuleType_);
        availableToShow_ = rule && Holds(*rule);
    }
    return *availableToShow_;
}

bool RateNotificationCenter::AvailableToShow(const std::string& place) {
    // Find gives no null here: a true answer needs an existing rule, ReadRules replaces rules but
    // removes none, and ChangeState drops the answer along with the type.
    return AvailableToShow() && std::ranges::count(Find(activeRuleType_)->whereToShow, place) > 0;
}

bool RateNotificationCenter::TryShow(const std::string& place, const std::function<void()>& action) {
    if (!action || !AvailableToShow(place)) return false;
    action();
    return true;
}

bool RateNotificationCenter::IsNativeRateSupported() {
    constexpr int kFirstLevel = 21;
    return Global<Engine::DeviceServices>().facts.apiLevel >= kFirstLevel;
}

bool RateNotificationCenter::TryShowNativeRate(const std::string& place, const std::function<void()>& action) {
    // Looked up whatever the last answer was, and tested anew at each call instead of through
    // availableToShow_.
    const Rule* rule = Find(RuleType::Native);
    if (!action || !IsNativeRateSupported() || !rule || !Holds(*rule)) return false;
    if (std::ranges::count(rule->whereToShow, place) == 0) return false;
    action();
    ChangeState(RuleType::Native);
    return true;
}

void RateNotificationCenter::ChangeState(RuleType answer) {
    const std::string before = ActiveRuleString();
    activeRuleType_ = answer;
    Engine::Log::Info("RateNotificationCenter.ChangeState: from: " + before + " to: " + ActiveRuleString());
    // Launches and days since the update are not touched: they run on until the next new version.
    state_[kOpenContentCount] = state_[kLaunchAfterLastShow] = state_[kIsNewVersion] = 0;
    state_[kTimeAfterLastShow] = Today();
    Save();
    availableToShow_.reset();
}

std::string RateNotificationCenter::ActiveRuleString() const {
    return kRuleTypes[static_cast<int>(activeRuleType_)];
}

// --- The state's file

std::optional<RateNotificationCenter::Entry> RateNotificationCenter::EntryOf(const std::string& name) {
    const auto* const found = std::ranges::find(kEntries, name);
    return found == std::end(kEntries) ? std::nullopt : std::optional(static_cast<Entry>(found - kEntries));
}

std::optional<RateNotificationCenter::RuleType> RateNotificationCenter::RuleTypeOf(const std::string& name) {
    const auto* const found = std::ranges::find(kRuleTypes, name);
    // The first name, "None", is refused like an unknown one: a rule under it is ignored, and a
    // state file with it leaves the defaults from Now() in force, counts included.
    if (found == kRuleTypes || found == std::end(kRuleTypes)) return std::nullopt;
    return static_cast<RuleType>(found - kRuleTypes);
}

void RateNotificationCenter::LoadState() {
    const auto json = ReadObject("RateState.json", "LoadState");
    if (!json) return;
    const auto name = json->find("ruleType");
    const auto type = name != json->end() && name->is_string() ? RuleTypeOf(name->get<std::string>()) : std::nullopt;
    if (!type) return;
    activeRuleType_ = *type;
    const auto state = json->find("state");
    if (state == json->end() || !state->is_object()) return;
    // Entries that the file lacks keep their values from Now(), and unknown keys are passed over.
    for (const auto& [key, value] : state->items()) {
        const auto entry = EntryOf(key);
        if (entry && value.is_number_integer()) state_[*entry] = value.get<std::int64_t>();
    }
}

// ShowContent counts in memory alone, so its count reaches the file with the next call of this.
void RateNotificationCenter::Save() const {
    Json state = Json::object();
    for (int i = 0; i < kEntryCount; ++i) state[kEntries[i]] = state_[static_cast<std::size_t>(i)];
    const Json json{{"ruleType", ActiveRuleString()}, {"state", state}};
    if (!Files::Write(InData("RateState.json"), JsonText(json), Files::Flush::Start)) {
        Report("SaveState", std::string("Can't save state: ") + std::strerror(errno));
    }
}

// --- The rules

void RateNotificationCenter::TakeRules() {
    const Json json = provider_->Data("rateConfig");
    if (!json.is_object()) return;  // none has come yet
    const std::string text = JsonText(json);
    if (!Files::Write(InData("RateRules.json"), text, Files::Flush::Start)) {
        Report("ParseRules()", std::string("config file not saved: ") + std::strerror(errno));
    }
    ReadRules(json);
}

void RateNotificationCenter::LoadRules() {
    if (const auto json = ReadObject("RateRules.json", "LoadRules")) ReadRules(*json);
}

void RateNotificationCenter::ReadRules(const Json& json) {
    for (const auto& [name, value] : json.items()) {
        if (!value.is_object()) continue;
        const auto rule = ReadRule(value);
        const auto type = RuleTypeOf(name);
        // A type that the json lacks, or whose rule cannot be read, keeps its earlier rule,
        // whereas filteringEnabled is cleared each time.
        if (rule && type) rules_[*type] = *rule;
    }
    filteringEnabled.reset();
    const auto filtering = json.find("filtering");
    if (filtering == json.end()) return;
    if (filtering->is_boolean()) filteringEnabled = filtering->get<bool>();
    if (filtering->is_number()) filteringEnabled = filtering->get<double>() != 0;
}

std::optional<RateNotificationCenter::Rule> RateNotificationCenter::ReadRule(const Json& json) {
    const auto places = json.find("whereToShow");
    const auto conditions = json.find("conditions");
    if (places == json.end() || !places->is_array())
        return Report("ParseRule", "Can't find whereToShow tag"), std::nullopt;
    if (conditions == json.end() || !conditions->is_array())
        return Report("ParseRule", "Can't find conditions"), std::nullopt;
    Rule rule;
    for (const Json& place : *places) {
        if (place.is_string()) rule.whereToShow.push_back(place.get<std::string>());
    }
    for (const Json& entries : *conditions) {
        if (!entries.is_object()) continue;
        Condition condition;
        for (const auto& [key, value] : entries.items()) {
            const auto entry = EntryOf(key);
            // An unknown key is dropped and the rest of the condition decides:
            // {"OpenContentCount": 5, "Other": 1} asks just for more than 5.
            if (entry && value.is_number_integer()) condition[*entry] = value.get<std::int64_t>();
        }
        // In Holds, all_of over an empty condition is true, so keeping one would make the rule
        // hold at any time. A rule left with no conditions at all never holds.
        if (!condition.empty()) rule.conditions.push_back(condition);
    }
    return rule;
}

}  // namespace Tovu::Service
