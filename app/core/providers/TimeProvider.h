#pragma once

#include "app/core/providers/LocationProvider.h"
#include "sky/model/search/TimeManager.h"

namespace Tovu::Quenvar {

// The clock of the application: the moment that everything on the screen is about, and the local day around it. Dates
// are Julian dates in UTC.
//
//   token_ = time.TimeChanged.Subscribe([this](double jd) { ... });
//   time.SetJd(jd);     // stands still there
//   time.SetNow(true);  // and follows the device again
class TimeProvider : public Engine::Component {
public:
    static constexpr int kUpdateOrder = Engine::UpdateOrder::kTime;

    // Days begin in the time zone of the current place.
    explicit TimeProvider(const LocationProvider& locationProvider);

    // The moment moved: in each frame while it follows the device, and by more than a second otherwise.
    Engine::Event<double> TimeChanged;
    // With the midnight that begins the new day; after TimeChanged.
    Engine::Event<double> DayChanged;
    // The day that is shown is another one, by its date or by its place. At most once a frame, after the events above:
    // whatever shows figures of a day listens to this one alone.
    Engine::Event<> ShownDayChanged;

    double Jd() const { return time_.Jd(); }
    // Limits take hold with the next frame.
    void SetJd(double jd);
    // The device's clock.
    double NowJd() const { return time_.NowJd(); }
    bool Now() const { return time_.NowMode(); }
    void SetNow(bool now);
    double StartOfDay() const;

    void OnUpdate() override;

private:
    void CheckTime();
    void CheckDay();
    void CheckShownDay();

    Engine::Ref<const LocationProvider> locationProvider_;
    Sky::TimeManager time_;
    double lastJd_;
    double lastStartOfDay_;
    LocationProvider::Location shownPlace_;
    double shownStartOfDay_;
};

}  // namespace Tovu::Quenvar
