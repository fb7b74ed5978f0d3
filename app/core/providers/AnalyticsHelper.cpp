/*
 * Turns what the screens report into named events with text parameters. Some reports only leave
 * state behind for a later one: opening the location pick remembers the place that closing
 * compares with, and the calculator's source and chosen item later tell where a reminder came
 * from. The intro is a small state machine driven by repeated updates. Two counts live in the
 * preferences: they are read on construction and written back when the analytics announces a
 * logged event.
 */
#include "app/core/providers/AnalyticsHelper.h"

#include <array>

#include "app/core/providers/ServiceProvider.h"
#include "common/foundation/metrics/Analytics.h"
#include "common/services/links/Sharing.h"
#include "common/services/reminders/NotificationScript.h"
#include "engine/files/Preferences.h"

namespace Tovu::Quenvar::Services {
namespace {

using Engine::Global;
using LocationService::Location;
using Metrics::Analytics;

// The counts of earlier sessions are found under these keys, so changing one loses its count.
constexpr const char* kSessionCount = "Analytics.SessionCount";
constexpr const char* kLocationChangedCount = "Analytics.LocationChangedCount";

// Names that the statistics know.
constexpr std::array kIntroPages = {"None", "Location", "Notification"};
// This and the other name tables follow the order of their enums, because NameOf uses the value as
// an index.
constexpr std::array kCalculatorSources = {"Menu", "AR"};
constexpr std::array kCalculatorResults = {"None", "Item"};
constexpr std::array kNotificationResults = {"Scheduled", "UserCanceled", "Canceled", "PermissionDenied"};
constexpr std::array kNotificationOpenSources = {"Push", "List"};

// A value beyond the table makes at() throw, so a new enum value needs its name here too.
template <std::size_t N, class Enum>
std::string NameOf(const std::array<const char*, N>& names, Enum value) {
    return names.at(static_cast<std::size_t>(value));
}

std::string Text(bool value) {
    return value ? "True" : "False";
}

void Log(const char* name, Analytics::Parameters parameters = {}) {
    Analytics::LogEvent(name, std::move(parameters));
}

}  // namespace

// A stored 4 makes this session the fifth. The new number reaches the preferences only through
// SaveCounts, which nothing but the subscription below calls; without an analytics instance it is
// not stored.
AnalyticsHelper::AnalyticsHelper()
    : sessionCount_(Global<Engine::Preferences>().GetInt(kSessionCount) + 1),
      locationChangedCount_(Global<Engine::Preferences>().GetInt(kLocationChangedCount)) {
    if (auto* analytics = Analytics::Instance()) {
        logged_ = analytics->OnLogEvent.Subscribe([this] { SaveCounts(); });
    }
    if (auto* sharing = Sharing::Instance()) {
        shared_ = sharing->OnSharingFinished.Subscribe([this](Sharing::SharingMode, Sharing::SharingResult result) {
            // The system's sheet doesn't say through which application.
            if (result == Sharing::SharingResult::Success) Log("SharingFinished", {{"Type", "Unknown"}});
        });
    }
}

void AnalyticsHelper::SaveCounts() const {
    auto& preferences = Global<Engine::Preferences>();
    preferences.SetInt(kSessionCount, sessionCount_);
    preferences.SetInt(kLocationChangedCount, locationChangedCount_);
    preferences.Save();
}

void AnalyticsHelper::StartSession() {
    Log("StartSession");
}

// --- The intro

void AnalyticsHelper::UpdateIntroPageState(bool isLocationSlide, bool isLocationSet, bool isNotificationSlide,
                                           bool isNotificationSet) {
    // At most one step is taken per call, so the screens can report the same state again and
    // again. A finished location page stays current until the notification page starts, and that
    // one can also start when the location page never did.
    const IntroPage page = currentIntroPage_;
    if (page == IntroPage::None && isLocationSlide && !isLocationSet) {
        StartIntroPage(IntroPage::Location);
    } else if (page == IntroPage::Location && isLocationSlide && isLocationSet) {
        FinishIntroPage(IntroPage::Location);
    } else if (page != IntroPage::Notification && isNotificationSlide && !isNotificationSet) {
        StartIntroPage(IntroPage::Notification);
    } else if (page == IntroPage::Notification && isNotificationSlide && isNotificationSet) {
        FinishIntroPage(IntroPage::Notification);
    }
}

void AnalyticsHelper::StartIntroPage(IntroPage page) {
    currentIntroPage_ = page;
    Log("StartIntroPage", {{"Page", NameOf(kIntroPages, page)}});
}

void AnalyticsHelper::FinishIntroPage(IntroPage page) {
    // Comes before the check for repeats, so the intro counts as left even when no event follows.
    if (page == IntroPage::Notification) currentIntroPage_ = IntroPage::None;  // it is the last one
    // The location page remains current after its finish, so later updates arrive here again; only
    // the first of them is logged.
    if (page == finishedIntroPage_) return;
    finishedIntroPage_ = page;
    Analytics::Parameters parameters{{"Page", NameOf(kIntroPages, page)}};
    if (page == IntroPage::Location) {
        parameters.emplace_back("LocationType", LocationType());
    } else {
        parameters.emplace_back("Success", Text(NotificationScript::Instance()->IsRegisteredNotifications()));
    }
    Log("FinishIntroPage", std::move(parameters));
}

// --- The place

std::string AnalyticsHelper::LocationType() const {
    const Location& location = ServiceProvider::LocationProvider()->CurrentLocation();
    switch (location.type) {
        case Location::Type::GPS:
            return "Current";
        case Location::Type::User:
            // An id of 0 or more belongs to a city of the list. A negative one stands for typed
            // coordinates, and then the last reported input mode picks the name.
            if (location.id >= 0) return "City";
            return isManualLocationSetInDMS_ ? "ManualDMS" : "ManualDDD";
        default:
            return "Default";
    }
}

void AnalyticsHelper::OpenLocationPick() {
    // Kept as a copy, since the provider's own location may change before the pick is closed.
    previousLocation_ = ServiceProvider::LocationProvider()->CurrentLocation();
}

void AnalyticsHelper::CloseLocationPick() {
    const bool isChanged = ServiceProvider::LocationProvider()->CurrentLocation() != previousLocation_;
    const bool isIntro = currentIntroPage_ != IntroPage::None;
    Log("LocationPick", {{"LocationType", isChanged ? LocationType() : "NotChanged"}, {"Intro", Text(isIntro)}});
    // A choice made during the intro is logged as a pick, but does not count as a change of place.
    if (!isChanged || isIntro) return;
    // Raised before logging, so that the event includes this change and the save it sets off
    // stores the new number: after 2 earlier changes, Count is "3".
    ++locationChangedCount_;
    Log("LocationChanged",
        {{"SessionCount", std::to_string(sessionCount_)}, {"Count", std::to_string(locationChangedCount_)}});
}

// --- The position search and reminders

void AnalyticsHelper::CalculatorClosed(CalculatorResult result) {
    Log("Calculator",
        {{"Source", NameOf(kCalculatorSources, calculatorSource_)}, {"Result", NameOf(kCalculatorResults, result)}});
    // Closing without an item leaves the parameters of the last chosen one in place.
    if (result == CalculatorResult::Item) calculatorItemParam_ = ServiceProvider::SkyDataProvider()->CurrentParam();
}

std::string AnalyticsHelper::NotificationSource() const {
    // The calculator is named only while the sky still shows the chosen item's parameters. After a
    // change of time or place, or when no item was ever chosen, the comparison fails and the
    // source is "None".
    if (calculatorItemParam_ != ServiceProvider::SkyDataProvider()->CurrentParam()) return "None";
    // Gives "CalculatorMenu" or "CalculatorAR".
    return "Calculator" + NameOf(kCalculatorSources, calculatorSource_);
}

void AnalyticsHelper::NotificationScheduled(NotificationResult result, int length) {
    Log("NotificationScheduled", {{"Result", NameOf(kNotificationResults, result)},
                                  {"Length", std::to_string(length)},
                                  {"Source", NotificationSource()}});
}

void AnalyticsHelper::NotificationRenamed() {
    Log("NotificationRenamed");
}

void AnalyticsHelper::NotificationRemoved() {
    Log("NotificationRemoved");
}

void AnalyticsHelper::NotificationOpened(NotificationOpenSource source, bool success) {
    Log("NotificationOpened", {{"Source", NameOf(kNotificationOpenSources, source)}, {"Success", Text(success)}});
}

// --- Time and tables

void AnalyticsHelper::ManualTimeSelection(const std::string& mode, bool success) {
    // The mode is passed on as it comes, so a different spelling becomes a different value in the
    // statistics.
    Log("TimeSelected", {{"Type", mode}, {"Success", Text(success)}});
}

void AnalyticsHelper::TableOpened(const std::string& kind) {
    Log("TableOpened", {{"Type", kind}});
}

void AnalyticsHelper::TableTimeSet(const std::string& kind) {
    Log("TableTimeSet", {{"Type", kind}});
}

}  // namespace Tovu::Quenvar::Services
