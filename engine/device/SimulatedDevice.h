#pragma once

#include <deque>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/Engine.h"
#include "engine/base/Event.h"
#include "engine/device/Cameras.h"
#include "engine/device/DeviceFacts.h"
#include "engine/device/LocationSensor.h"
#include "engine/device/Network.h"
#include "engine/device/NotificationCenter.h"
#include "engine/device/Permissions.h"
#include "engine/math/Quaternion.h"

namespace Engine {

// A phone that is not there, behind DeviceServices: Global<SimulatedDevice>().
//
// Where there is a person, `ask` shows them its dialogs; otherwise the answers below count. "device.json" in the
// persistent folder may change the facts: {"model": "Other Phone", "apiLevel": 22}.
class SimulatedDevice {
public:
    SimulatedDevice();
    ~SimulatedDevice();
    SimulatedDevice(const SimulatedDevice&) = delete;

    DeviceFacts facts;

    // What the device answers; set them at any time.
    struct Answers {
        PermissionAnswer permission = PermissionAnswer::Granted;
        bool settingsAllowEverything = false;  // what the person does on the settings page
        bool notificationsEnabled = true;
        LocationFix place{46.5475, 7.9806, 3463};
        int gallery = 0;
        bool mailOpens = true;
        bool networkPanelOpens = true;
        int reviewRequestError = 0;
        int reviewLaunchError = 0;
        std::string kitsProblem;
        std::vector<Cameras::Camera> cameras{{"Rear camera", false, 60}, {"Front camera", true, 60}};
        std::optional<Reachability> network;  // none: what the desktop has
        std::optional<std::string> speech;    // what the person says; none: no speech is recognised
        std::shared_ptr<Texture> video;       // what all videos show; null: none can be played

        Quaternion attitude = Attitude(0, 0, 0);
        float gyroHeadingOffset = 0;               // degrees
        float gyroDrift = 0;                       // degrees a minute, more and more
        std::optional<float> magneticDeclination;  // none: that of the place
        int magneticAccuracy = 4;
    } answers;

    // Held so that the rear camera looks at a point of the sky, in degrees: azimuth from north over east, altitude, and
    // the roll of the device to the left.
    static Quaternion Attitude(float azimuth, float altitude, float roll);

    // --- What the person sees and does

    // Shows a dialog and waits: the index of the person's choice, -1 for none.
    std::function<int(const std::string& text, const std::vector<std::string>& choices)> ask;

    // Opens the application with a notification that is shown or was scheduled.
    void TapNotification(int id);
    const std::vector<ScheduledNotification>& ShownNotifications() const;
    // Each frame does it. While there are none, in the background and under a dialog, the host does.
    void ShowDueNotifications();
    // Opens the application with a link.
    void OpenApplication(const std::string& link);

    // --- What the application asked the device to do, the newest last

    struct Call {
        std::string name;  // "ShareSheet.Mail"
        std::vector<std::string> arguments;

        friend bool operator==(const Call&, const Call&) = default;
    };
    const std::deque<Call>& Calls() const { return calls_; }

private:
    friend struct DeviceServices;
    friend class SimulatedHearing;
    friend class SimulatedVoice;
    struct Parts;

    void Record(std::string name, std::vector<std::string> arguments);
    // For another application.
    void Leave();
    // What another application of the phone would show.
    void Show(const std::string& title, const std::vector<std::string>& lines);
    // Both in English; the person reads them in the phone's language.
    int Ask(std::vector<std::string> lines, std::vector<std::string> choices) const;
    std::string Translate(const std::string& text) const;
    // Between two frames.
    void Later(std::function<void()> work) { later_.push_back(std::move(work)); }
    void BeginFrame();

    std::deque<Call> calls_;
    std::vector<std::function<void()>> later_;
    std::unique_ptr<Parts> parts_;
    Subscription frameBegins_;
};

}  // namespace Engine
