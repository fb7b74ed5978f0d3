#pragma once

#include <chrono>
#include <memory>
#include <optional>
#include <string>

#include "app/screens/search/ResultItemData.h"
#include "common/foundation/basics/Json.h"
#include "common/services/reminders/LocalNotification.h"
#include "sky/model/search/SkyParams.h"

namespace Tovu::Quenvar {

using Sky::SkyParams;

// A reminder: a moment at a place that the person has given a name, and how the sky looks then.
//
// It travels with the notification that the phone shows, as a dictionary of texts, and is made from it again.
class Notification {
public:
    Notification(std::string name, SkyParams param, const ResultItemData& data);
    // From such a dictionary. Throws an exception that says what is wrong with it.
    Notification(int id, const Tovu::UserInfo& userInfo);

    // Of the phone's notification; -1 for one that did not come from there.
    int Id() const { return id_; }
    void SetId(int id) { id_ = id; }
    const std::string& Name() const { return name_; }
    void SetName(std::string name) { name_ = std::move(name); }
    const SkyParams& Param() const { return param_; }
    const ResultItemData& Data() const { return data_; }
    const LocationService::Location& Location() const { return param_.Location; }

    // What the clocks of the place show at the moment.
    std::chrono::local_seconds Date() const;
    std::string FormatTime() const;
    std::string FormatLocation() const;

    Tovu::UserInfo UserInfo() const;
    // What the phone shows at that time.
    LocalNotification Local(Engine::Clock::TimePoint fireDate) const;

    // All members are texts. Readers take numbers as well, and answer with nothing when something is missing.
    static Json LocationToUserInfo(const LocationService::Location& location);
    static Json ResultItemDataToUserInfo(const ResultItemData& data);
    static std::optional<LocationService::Location> UserInfoToLocation(const Json& json);
    static std::optional<ResultItemData> UserInfoToResultItemData(const Json& json);

private:
    int id_ = -1;
    std::string name_;
    SkyParams param_;
    ResultItemData data_;
};

// Known by identity: a screen may still hold a reminder that has been removed.
using NotificationRef = std::shared_ptr<Notification>;

}  // namespace Tovu::Quenvar
