#pragma once

#include <optional>
#include <string>

#include "common/services/place/Location.h"
#include "engine/base/Event.h"
#include "sky/model/search/SkyParams.h"

namespace Tovu::Quenvar::Services {

enum class IntroPage { None, Location, Notification };
enum class CalculatorSource { Menu, AR };
enum class CalculatorResult { None, Item };
enum class NotificationResult { Scheduled, UserCanceled, Canceled, PermissionDenied };
enum class NotificationOpenSource { Push, List };

// Tells how the application is used: screens report what the person does, and it becomes named events for the
// statistics. It also counts sessions and changes of the place over the application's whole life.
class AnalyticsHelper {
public:
    AnalyticsHelper();

    // The present one included.
    int SessionCount() const { return sessionCount_; }
    int LocationChangedCount() const { return locationChangedCount_; }

    void StartSession();

    // The slides of the intro that show, and whether the person has done there what they ask for.
    void UpdateIntroPageState(bool isLocationSlide, bool isLocationSet, bool isNotificationSlide,
                              bool isNotificationSet);

    void OpenLocationPick();
    // Whether coordinates were typed in degrees, minutes and seconds.
    void ManualLocationMode(bool isDMSMode) { isManualLocationSetInDMS_ = isDMSMode; }
    void CloseLocationPick();

    void CalculatorOpened(CalculatorSource source) { calculatorSource_ = source; }
    void CalculatorClosed(CalculatorResult result);

    void NotificationScheduled(NotificationResult result, int length);
    void NotificationRenamed();
    void NotificationRemoved();
    void NotificationOpened(NotificationOpenSource source, bool success);

    // The picker's mode and the kinds of tables go by their names.
    void ManualTimeSelection(const std::string& mode, bool success);
    void TableOpened(const std::string& kind);
    void TableTimeSet(const std::string& kind);

private:
    void SaveCounts() const;
    void StartIntroPage(IntroPage page);
    void FinishIntroPage(IntroPage page);
    std::string LocationType() const;
    std::string NotificationSource() const;

    int sessionCount_;
    int locationChangedCount_;
    IntroPage currentIntroPage_ = IntroPage::None;
    IntroPage finishedIntroPage_ = IntroPage::None;
    LocationService::Location previousLocation_;
    bool isManualLocationSetInDMS_ = false;
    CalculatorSource calculatorSource_ = CalculatorSource::Menu;
    std::optional<Sky::SkyParams> calculatorItemParam_;
    Engine::Subscription logged_;
    Engine::Subscription shared_;
};

}  // namespace Tovu::Quenvar::Services
