/*
 * Plays a phone's services on a desktop. The parts implement the device interfaces: they answer
 * from facts and answers, which can be set from outside, and keep permissions and notifications in
 * a shared DeviceMemory. Requests to the system are written to a list of calls, and what a phone
 * would answer after a while goes through Later and runs when a frame begins, before the due
 * notifications are shown. Where the function ask is set, a person decides in dialogs; otherwise
 * the prepared answers hold.
 */
#include "engine/device/SimulatedDevice.h"

#include <fmt/ranges.h>
#include <ifaddrs.h>
#include <net/if.h>

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <nlohmann/json.hpp>
#include <numbers>
#include <thread>

#include "engine/base/Global.h"
#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "engine/device/CameraPicture.h"
#include "engine/device/DeviceMemory.h"
#include "engine/device/DeviceServices.h"
#include "engine/device/MagneticField.h"
#include "engine/device/OrientationSensors.h"
#include "engine/device/Person.h"
#include "engine/device/ServiceKits.h"
#include "engine/device/ShareSheet.h"
#include "engine/device/SimulatedSpeech.h"
#include "engine/device/SystemActions.h"
#include "engine/files/Files.h"
#include "engine/files/Folders.h"
#include "engine/files/Resources.h"
#include "engine/scene/Scene.h"

namespace Engine {

namespace {

// What the profile does not name stays.
void TakeFacts(const Json& profile, DeviceFacts& facts) {
    // A value of the wrong type throws and ends TakeFacts; the facts taken before it keep their
    // new values.
    const auto take = [&](const char* name, auto& value) {
        if (profile.contains(name)) profile.at(name).get_to(value);
    };
    take("packageName", facts.packageName);
    take("platform", facts.platform);
    take("model", facts.model);
    take("systemName", facts.systemName);
    take("systemVersion", facts.systemVersion);
    take("apiLevel", facts.apiLevel);
    take("language", facts.language);
    take("country", facts.country);
    take("uses24HourClock", facts.uses24HourClock);
    take("rotatesAutomatically", facts.rotatesAutomatically);
    take("fontScale", facts.fontScale);
    take("installedPackages", facts.installedPackages);
    take("systemMemory", facts.systemMemory);
    take("graphicsMemory", facts.graphicsMemory);
    take("graphicsDeviceId", facts.graphicsDeviceId);
    take("graphicsVendorId", facts.graphicsVendorId);
    take("graphicsVersion", facts.graphicsVersion);
    take("shaderLevel", facts.shaderLevel);
    take("hasComputeShaders", facts.hasComputeShaders);
    take("processor", facts.processor);
    take("processorCount", facts.processorCount);
    take("hasAccelerometer", facts.hasAccelerometer);
    take("hasGyroscope", facts.hasGyroscope);
    take("hasLocationService", facts.hasLocationService);
}

constexpr std::size_t kCallsKept = 1000;
constexpr std::size_t kMostShown = 50;  // notifications
// Bytes, not characters; Show takes care not to cut a character in two.
constexpr std::size_t kLongestTextShown = 300;
constexpr const char* kFineLocation = "android.permission.ACCESS_FINE_LOCATION";
constexpr const char* kCoarseLocation = "android.permission.ACCESS_COARSE_LOCATION";
constexpr const char* kCamera = "android.permission.CAMERA";

// The answer has arrived when this returns, so that the same run gives the same frames.
void AnswerFromAnotherThread(std::string_view place, const std::function<void()>& answer) {
    // Because of the join, the lambda may hold references to the caller's variables. The answer
    // must not wait for anything that the calling thread still has to do, or both stand still.
    std::thread([&] { Log::Guard(place, answer); }).join();
}

// The system's own pages pause the application and resume it.
template <class Work>
void WithApplicationPaused(Work work) {
    Global<Scene>().Pause(true);
    work();
    Global<Scene>().Pause(false);
}

// What permissions open.
struct Access {
    std::string_view part;  // of their names
    const char* name;
    const char* question;
};
// Describe takes the first entry whose part occurs in the name, so the order decides where a name
// contains two of them.
constexpr Access kAccesses[] = {
    {"LOCATION", "Location", "Allow this app to use your location?"},
    {"CAMERA", "Camera", "Allow this app to take pictures and videos?"},
    {"AUDIO", "Microphone", "Allow this app to record audio?"},
    {"STORAGE", "Pictures and files", "Allow this app to use your pictures and files?"},
    {"CONTACTS", "Contacts", "Allow this app to use your contacts?"},
    {"PHONE", "Phone", "Allow this app to make and manage phone calls?"},
};

// One line for each.
template <class Names>
std::vector<std::string> Describe(const Names& permissions, const char* Access::*text) {
    // The member pointer selects which text of Access is used: the question for a dialog, the name
    // for the settings page. Fine and coarse location both contain "LOCATION" and give one line
    // together. A permission that fits no entry appears under its own full name.
    std::vector<std::string> lines;
    for (const std::string& name : permissions) {
        const auto access =
            std::ranges::find_if(kAccesses, [&](const Access& one) { return name.find(one.part) != name.npos; });
        const std::string line = access == std::end(kAccesses) ? name : access->*text;
        if (std::ranges::count(lines, line) == 0) lines.push_back(line);
    }
    return lines;
}

// By the English text, then by the language.
struct Translations {
    // Without the resource this is an empty object, and Translate gives every text back as it is.
    Json texts = RequireJson(Global<Resources>().ReadText("phone", "json").value_or("{}"));
};

// Language and country of the desktop, "de_DE.UTF-8" for example.
void TakeLanguage(DeviceFacts& facts) {
    // In the order in which the C library ranks them for messages. The first that is not empty
    // decides, even when its value is of no use here.
    for (const char* variable : {"LC_ALL", "LC_MESSAGES", "LANG"}) {
        const char* value = std::getenv(variable);
        if (!value || !*value) continue;
        const std::string_view locale(value);
        const std::string_view code = locale.substr(0, locale.find_first_of(".@"));
        // "de_DE.UTF-8" is cut to "de_DE" and gives "de" and "DE"; "de" alone leaves the country
        // empty. "C" and "POSIX" have neither form, and the facts stay as they were.
        if (code.size() != 2 && (code.size() != 5 || code[2] != '_')) return;
        facts.language = code.substr(0, 2);
        facts.country = code.size() == 5 ? code.substr(3) : "";
        return;
    }
}

// Tells only None from LocalNetwork; a mobile connection of the desktop counts as LocalNetwork
// too.
Reachability NetworkOfDesktop() {
    ifaddrs* first = nullptr;
    if (getifaddrs(&first) != 0) return Reachability::None;
    // Frees the whole list on both ways out of the loop.
    const std::unique_ptr<ifaddrs, void (*)(ifaddrs*)> all(first, freeifaddrs);
    for (const ifaddrs* one = first; one; one = one->ifa_next) {
        const bool isUp = (one->ifa_flags & IFF_UP) && (one->ifa_flags & IFF_RUNNING);
        // An interface may have no address at all, and on Linux each one is also listed with its
        // hardware address as AF_PACKET. Without this test, a card that is up but has no IP
        // address would count as a connection.
        const bool hasAddress = one->ifa_addr && one->ifa_addr->sa_family != AF_PACKET;
        if (isUp && hasAddress && !(one->ifa_flags & IFF_LOOPBACK)) return Reachability::LocalNetwork;
    }
    return Reachability::None;
}

}  // namespace

// Everything behind the interfaces of DeviceServices, in one object, so that the parts can share
// the device and its memory. A part changes the memory and then calls Save itself.
struct SimulatedDevice::Parts {
    // The two references that each part is built from; common holds the one that is copied into
    // them.
    struct Part {
        SimulatedDevice& device;
        DeviceMemory& memory;
    };

    struct PermissionPart final : Part, Permissions {
        explicit PermissionPart(Part part) : Part(part) {}

        // True for an empty list.
        bool Has(const std::vector<std::string>& names) override {
            return std::ranges::all_of(names, [&](const std::string& name) { return memory.granted.contains(name); });
        }

        void Request(std::vector<std::string> names, int code, Answer answer) override {
            // The work owns copies of the names and of the answer, because the caller's are gone
            // when it runs.
            device.Later([this, names = std::move(names), code, answer = std::move(answer)] {
                PermissionAnswer given = PermissionAnswer::Granted;
                // When all are granted already, there is no dialog and so no pause either. Has is
                // asked when the work runs, so an earlier request in the same frame counts.
                if (!Has(names)) WithApplicationPaused([&] { given = Ask(names); });
                AnswerFromAnotherThread("Permissions.Request", [&] { answer(code, given); });
            });
        }

        // One answer holds for all names of the request. It comes from the person where ask is
        // set, otherwise from answers.permission.
        PermissionAnswer Ask(const std::vector<std::string>& names) {
            PermissionAnswer given = device.answers.permission;
            if (device.ask) {
                // The order of the buttons is that of PermissionAnswer: 0 Granted, 1 Cancelled, 2
                // Denied. Changing one without the other would turn a refusal into something else.
                // A negative number, for no choice, counts as Cancelled.
                const int choice = device.Ask(Describe(names, &Access::question), {"Allow", "Not now", "Don’t allow"});
                given = choice < 0 ? PermissionAnswer::Cancelled : static_cast<PermissionAnswer>(choice);
            }
            for (const std::string& name : names) {
                if (given == PermissionAnswer::Granted) {
                    memory.granted.insert(name);
                    memory.refused.erase(name);
                } else {
                    // Cancelled ends up here as well, so the settings page lists what was put off
                    // along with what was denied.
                    memory.refused.insert(name);
                }
            }
            memory.Save();
            return given;
        }
    };

    struct LocationPart final : Part, LocationSensor {
        explicit LocationPart(Part part) : Part(part) {}

        bool isOn = false;
        // Only remembered for IsCompassOn; OrientationPart gives its magnetic values whatever this
        // says.
        bool isCompassOn = false;

        void Start(float) override { isOn = true; }
        void Stop() override { isOn = false; }
        // Worked out anew at each call, so that a permission granted after Start, or a changed
        // fact, shows without another Start. Either of the two location permissions is enough.
        // Initializing does not occur.
        Status GetStatus() const override {
            if (!isOn) return Status::Stopped;
            const bool allowed = memory.granted.contains(kFineLocation) || memory.granted.contains(kCoarseLocation);
            return allowed && device.facts.hasLocationService ? Status::Running : Status::Failed;
        }
        std::optional<LocationFix> Fix() const override {
            if (GetStatus() != Status::Running) return std::nullopt;
            return device.answers.place;
        }
        bool IsCompassOn() const override { return isCompassOn; }
        void SetCompassOn(bool on) override { isCompassOn = on; }
    };

    // Computes the readings of a device that rests in answers.attitude. World vectors are turned
    // into device axes on request, so a change of the attitude or the place shows in the next
    // reading.
    struct OrientationPart final : Part, OrientationSensors {
        explicit OrientationPart(Part part) : Part(part) {}

        bool isOn = true;
        double resetTime = 0;
        // The time at which the samples stand still while isOn is false.
        double stopTime = 0;

        void Resume() override { isOn = true; }
        void Stop() override {
            // A second Stop must not move the time of the last sample.
            if (isOn) stopTime = Global<Clock>().RunningTime();
            isOn = false;
        }
        // Both times are set, so that motionTime is 0 after a reset in the stopped state too, and
        // not negative.
        void ResetFilter() override { resetTime = stopTime = Global<Clock>().RunningTime(); }

        State GetState() const override {
            // Reset at 10 s and stopped at 25 s, motionTime stays at 15. Resumed and read at 40 s,
            // it is 30: the pause is included.
            const double now = isOn ? Global<Clock>().RunningTime() : stopTime;
            return {now - resetTime, device.answers.magneticAccuracy};
        }
        bool HasGyroscope() const override { return device.facts.hasGyroscope; }
        Quaternion GyroRotation() const override {
            // The drift is in degrees a minute: 6 after 90 seconds make 9 degrees.
            const double drift = device.answers.gyroDrift * Global<Clock>().RunningTime() / 60;
            const float offset = device.answers.gyroHeadingOffset + static_cast<float>(std::remainder(drift, 360));
            // Multiplied from the left, the turn is about the world's vertical: the heading is
            // off, while the tilt stays true. The minus matches Attitude, so a positive offset
            // adds to the azimuth.
            return Quaternion::AngleAxis(-offset, {0, 0, 1}) * device.answers.attitude;
        }
        Vector3 Gravity() const override { return ToDevice({0, 0, 9.81f}); }
        Vector3 Acceleration() const override { return Gravity(); }
        Vector3 Magnetic() const override {
            const Vector3 field = MagneticField(device.answers.place);
            // Turns the field about the vertical until its declination is the one that
            // MagneticDeclination reports, so that the needle and the reported angle agree. With a
            // field at 3 degrees and a set declination of 10, the turn is -7, which is 7 degrees
            // to the east. Strength and dip stay the same, and without a set declination the turn
            // is 0.
            return ToDevice(Quaternion::AngleAxis(DeclinationOf(field) - MagneticDeclination(), {0, 0, 1}) * field);
        }
        float MagneticDeclination() const override {
            return device.answers.magneticDeclination.value_or(DeclinationOf(MagneticField(device.answers.place)));
        }

        static float DeclinationOf(const Vector3& field) {
            // Degrees east of north: equal parts of x and y give 45.
            return std::atan2(field.x, field.y) * 180 / std::numbers::pi_v<float>;
        }
        // The attitude leads from device to world axes, so its inverse is needed here.
        Vector3 ToDevice(const Vector3& world) const { return device.answers.attitude.Inverse() * world; }
    };

    struct CameraPart final : Part, Cameras {
        explicit CameraPart(Part part) : Part(part) {}
        const std::vector<Camera>& List() const override { return device.answers.cameras; }
        // Null for an unknown name, and while the camera permission is not granted; List shows the
        // cameras even then.
        std::shared_ptr<CameraPicture> Open(const std::string& name, int width, int height) override {
            const auto camera = std::ranges::find(List(), name, &Camera::name);
            if (camera == List().end() || !memory.granted.contains(kCamera)) return nullptr;
            return std::make_shared<CameraPicture>(*camera, width, height);
        }
    };

    struct NetworkPart final : Part, Network {
        explicit NetworkPart(Part part) : Part(part) {}
        Reachability GetReachability() const override {
            // A prepared answer comes first; without one the desktop's interfaces are read again
            // at each call.
            return device.answers.network ? *device.answers.network : NetworkOfDesktop();
        }
    };

    struct NotificationPart final : Part, NotificationCenter {
        explicit NotificationPart(Part part) : Part(part) {}

        std::optional<Tap> lastTap;

        bool AreEnabled() const override { return device.answers.notificationsEnabled; }
        void Register(const NotificationChannel& channel) override {
            device.Record("NotificationCenter.Register", {channel.id, channel.name, channel.description});
        }
        // Remove also takes an earlier one out of those already shown, so the new one does not
        // stand beside it under the same id.
        void Send(const ScheduledNotification& notification) override {
            Remove(notification.id);
            memory.waiting.push_back(notification);
            memory.Save();
        }
        std::vector<int> Waiting() const override {
            std::vector<int> ids;
            for (const ScheduledNotification& notification : memory.waiting) ids.push_back(notification.id);
            return ids;
        }
        void Cancel(int id) override {
            if (Remove(id)) memory.Save();
        }
        std::optional<Tap> LastTap() const override { return lastTap; }

        bool Remove(int id) {
            const auto hasId = [id](const ScheduledNotification& n) { return n.id == id; };
            // A plus and not ||, which would skip the second list once the first had a match.
            return std::erase_if(memory.waiting, hasId) + std::erase_if(memory.shown, hasId) > 0;
        }

        // Shows what is due, earliest first; after a restart this includes what came due in the
        // meantime.
        void ShowDue() {
            const Clock::TimePoint now = Global<Clock>().Utc();
            while (true) {
                // Searched anew in each round: a listener of Arrived may send or cancel
                // notifications, and no iterator into the list would survive that.
                const auto due = std::ranges::min_element(memory.waiting, {}, &ScheduledNotification::time);
                if (due == memory.waiting.end() || due->time > now) return;
                // Taken out of the list before Arrived is raised, so that a listener does not find
                // it waiting any more.
                const ScheduledNotification notification = std::move(*due);
                memory.waiting.erase(due);
                // While notifications are switched off, a due one is dropped without being shown,
                // and switching them on later does not bring it back.
                if (AreEnabled()) {
                    memory.shown.push_back(notification);
                    // The oldest shown one gives way to the 51st.
                    if (memory.shown.size() > kMostShown) memory.shown.erase(memory.shown.begin());
                    Arrived();
                }
                memory.Save();
            }
        }

        // A waiting notification can be opened too, before its time. With an unknown id, lastTap
        // keeps the previous tap.
        void Open(int id) {
            for (const auto* list : {&memory.shown, &memory.waiting}) {
                const auto found = std::ranges::find(*list, id, &ScheduledNotification::id);
                if (found == list->end()) continue;
                // The data must be copied before Cancel, which erases the element that found
                // points to.
                lastTap = Tap{id, found->data};
                Cancel(id);
                return;
            }
            Log::Warning(fmt::format("SimulatedDevice.TapNotification: there is no notification {}", id));
        }
    };

    struct SharePart final : Part, ShareSheet {
        explicit SharePart(Part part) : Part(part) {}

        bool Mail(const std::string& subject, const std::string& text, const std::string& addressee,
                  const std::string& attachment) override {
            // Recorded before the answer is looked at, so the list also holds attempts that return
            // false.
            device.Record("ShareSheet.Mail", {subject, text, addressee, attachment});
            if (!device.answers.mailOpens) return false;
            device.Leave();
            device.Show("Email", {addressee, subject, text, attachment});
            return true;
        }
        void Open(const std::string& subject, const std::string& text, const std::string& attachment,
                  const std::string& contentType) override {
            device.Record("ShareSheet.Open", {subject, text, attachment, contentType});
            device.Leave();
            device.Show("Share", {subject, text, attachment});
        }
        bool OpenNetwork(const std::string& network, const std::string& text, const std::string& attachment,
                         const std::string& contentType) override {
            device.Record("ShareSheet.OpenNetwork", {network, text, attachment, contentType});
            device.Leave();
            device.Show("Share", {network, text, attachment});
            // The prepared answer alone decides the result; the dialog that Show puts up has no
            // influence on it.
            return device.answers.networkPanelOpens;
        }
        void SaveToGallery(const std::string& title, const std::string& description, const std::string& album,
                           const std::string& picture, std::function<void(int)> answer) override {
            device.Record("ShareSheet.SaveToGallery", {title, description, album, picture});
            device.Show("Save to the gallery", {title, description, picture});
            // No picture is copied anywhere. The number is read when the work runs, so it can
            // still be set after the call. Unlike the answer of a permission request, this one
            // comes without another thread.
            device.Later([this, answer = std::move(answer)] { answer(device.answers.gallery); });
        }
        void UpdateThumbnail(const std::string& picture) override {
            device.Record("ShareSheet.UpdateThumbnail", {picture});
        }
    };

    struct SystemPart final : Part, SystemActions {
        explicit SystemPart(Part part) : Part(part) {}

        std::string launchLink;

        void OpenLink(const std::string& link) override {
            device.Record("SystemActions.OpenLink", {link});
            device.Leave();
            // Person::Open refuses other kinds of links and fails without a desktop or an opener;
            // the person then at least sees the link.
            if (!Person::Open(link)) device.Show("This link opens on a phone.", {link});
        }
        void PlayVideo(const std::string& address) override {
            device.Record("SystemActions.PlayVideo", {address});
            device.Leave();
            // With ask set, Show itself pauses the application around its dialog. Without it Show
            // does nothing, so an empty pause stands for the time in the player.
            if (device.ask) {
                device.Show("A video is playing.", {address});
            } else {
                device.Later([] { WithApplicationPaused([] {}); });
            }
        }
        void OpenSettings() override {
            device.Record("SystemActions.OpenSettings", {});
            device.Leave();
            device.Later([this] { WithApplicationPaused([this] { ShowSettings(); }); });
        }
        // Runs while the application is paused, so that it finds the new permissions when it
        // resumes.
        void ShowSettings() {
            bool allows = device.answers.settingsAllowEverything;
            if (device.ask) {
                std::vector<std::string> page = Describe(memory.refused, &Access::name);
                // page.empty() is evaluated before the insertion and so still tells whether
                // anything was refused.
                page.insert(page.begin(), {"App permissions", page.empty() ? "Nothing is refused." : "Not allowed:"});
                // Only the first button allows; "Close" and a negative number change nothing.
                allows = device.Ask(std::move(page), {"Allow all", "Close"}) == 0;
            }
            if (!allows) return;
            // merge leaves behind the names that granted already has, hence the clear after it.
            memory.granted.merge(memory.refused);
            memory.refused.clear();
            device.answers.notificationsEnabled = true;
            memory.Save();
        }
        void Vibrate() override { device.Record("SystemActions.Vibrate", {}); }
        void MoveToBack() override {
            device.Record("SystemActions.MoveToBack", {});
            Person::MinimiseWindow();
        }
        void KeepScreenOn(bool on) override {
            device.Record("SystemActions.KeepScreenOn", {on ? "on" : "off"});
            Person::KeepScreenOn(on);
        }
        std::string LaunchLink() const override { return launchLink; }
        void ClearLaunchLink() override { launchLink.clear(); }
        void RequestReview(std::function<void(int)> answer) override {
            device.Record("SystemActions.RequestReview", {});
            // The error number is read in the later frame, whereas LaunchReview gives its own at
            // once.
            device.Later([this, answer = std::move(answer)] { answer(device.answers.reviewRequestError); });
        }
        int LaunchReview() override {
            device.Record("SystemActions.LaunchReview", {});
            return device.answers.reviewLaunchError;
        }
    };

    struct KitsPart final : Part, ServiceKits {
        explicit KitsPart(Part part) : Part(part) {}

        // Puts the parameters behind the other arguments as "key=value", so that a pair of "level"
        // and "3" reads "level=3". The calls for statistics, crash reports and topics end in the
        // device's list and do nothing else.
        void Record(const char* name, std::vector<std::string> arguments, const Parameters& parameters = {}) {
            for (const auto& [key, value] : parameters) arguments.push_back(key + "=" + value);
            device.Record(std::string("ServiceKits.") + name, std::move(arguments));
        }

        void CheckDependencies(std::function<void(const std::string&)> answer) override {
            device.Later([this, answer = std::move(answer)] {
                AnswerFromAnotherThread("ServiceKits.CheckDependencies", [&] { answer(device.answers.kitsProblem); });
            });
        }
        void StartStatistics(const std::string& key, const std::string& version) override {
            Record("StartStatistics", {key, version});
        }
        void LogEvent(const std::string& name, const Parameters& parameters) override {
            Record("LogEvent", {name}, parameters);
        }
        void BeginTimedEvent(const std::string& name, const Parameters& parameters) override {
            Record("BeginTimedEvent", {name}, parameters);
        }
        void EndTimedEvent(const std::string& name, const Parameters& parameters) override {
            Record("EndTimedEvent", {name}, parameters);
        }
        void SetDataCollection(bool on) override { Record("SetDataCollection", {on ? "on" : "off"}); }
        void SetUserProperty(const std::string& name, const std::string& value) override {
            Record("SetUserProperty", {name, value});
        }
        void LogForCrash(const std::string& line) override { Record("LogForCrash", {line}); }
        void RecordException(const std::string& message) override { Record("RecordException", {message}); }
        void SetCrashKey(const std::string& key, const std::string& value) override {
            Record("SetCrashKey", {key, value});
        }
        void SubscribeTopic(const std::string& topic) override { Record("SubscribeTopic", {topic}); }
        void UnsubscribeTopic(const std::string& topic) override { Record("UnsubscribeTopic", {topic}); }
        void StartSecondPush(const std::string& applicationId) override { Record("StartSecondPush", {applicationId}); }
        void ActivateSocialNetwork() override { Record("ActivateSocialNetwork", {}); }
    };

    // Load runs after all parts are built, so their constructors must not read the memory yet.
    explicit Parts(SimulatedDevice& device) : common{device, memory} { memory.Load(); }

    // The order of the members counts, as they are built from top to bottom: common refers to
    // memory, the parts copy common, and hearing takes the permissions.
    DeviceMemory memory;
    Part common;
    PermissionPart permissions{common};
    LocationPart location{common};
    OrientationPart orientation{common};
    CameraPart cameras{common};
    NetworkPart network{common};
    NotificationPart notifications{common};
    SharePart sharing{common};
    SystemPart system{common};
    SimulatedHearing hearing{common.device, permissions};
    SimulatedVoice speaking{common.device};
    KitsPart kits{common};
};

// Later sources win: the desktop's language first, then what device.json names. The subscription
// comes last, so that the first frame finds the facts complete.
SimulatedDevice::SimulatedDevice() : parts_(std::make_unique<Parts>(*this)) {
    TakeLanguage(facts);
    if (const std::optional<std::string> profile =
            Files::Read(Files::Join(Global<Folders>().Persistent(), "device.json"))) {
        Log::Guard("SimulatedDevice: device.json", [&] { TakeFacts(RequireJson(*profile), facts); });
    }
    frameBegins_ = Global<Scene>().FrameBegins.Subscribe([this] { BeginFrame(); });
}

// Stands here because unique_ptr needs the complete type Parts to delete it.
SimulatedDevice::~SimulatedDevice() = default;

void SimulatedDevice::BeginFrame() {
    // The list is emptied before its work runs. What this work adds to later_ waits for the next
    // frame, and the loop does not walk through a list that grows under it.
    for (const auto& work : std::exchange(later_, {})) Log::Guard("SimulatedDevice", work);
    ShowDueNotifications();
}

void SimulatedDevice::ShowDueNotifications() {
    parts_->notifications.ShowDue();
}

// Called after Record and before anything opens, so that listeners of Leaving still run in the
// application's normal state. Mail skips it when no mail program opens.
void SimulatedDevice::Leave() {
    parts_->system.Leaving();
}

void SimulatedDevice::Record(std::string name, std::vector<std::string> arguments) {
    calls_.push_back({std::move(name), std::move(arguments)});
    // A long run keeps the newest 1000 calls.
    if (calls_.size() > kCallsKept) calls_.pop_front();
}

std::string SimulatedDevice::Translate(const std::string& text) const {
    std::string language = facts.language;
    // Chinese has two scripts, and the country decides: Taiwan, Hong Kong and Macau get "zh_TW",
    // any other or none "zh_CN".
    if (language == "zh") {
        const bool isTraditional = facts.country == "TW" || facts.country == "HK" || facts.country == "MO";
        language = isTraditional ? "zh_TW" : "zh_CN";
    }
    const Json& texts = Global<Translations>().texts;
    // The English text stands in where the text or its language is missing. The test with contains
    // must come first, since a constant Json cannot be indexed with a key it lacks.
    return texts.contains(text) ? texts[text].value(language, text) : text;
}

// Needs ask to be set. The choices are translated in place and keep their order, so the returned
// number fits the caller's list.
int SimulatedDevice::Ask(std::vector<std::string> lines, std::vector<std::string> choices) const {
    for (auto* texts : {&lines, &choices}) {
        for (std::string& text : *texts) text = Translate(text);
    }
    return ask(fmt::format("{}", fmt::join(lines, "\n")), choices);
}

// Translates the title alone, since the lines are content from the application. Empty ones, such
// as a missing attachment, are left out.
void SimulatedDevice::Show(const std::string& title, const std::vector<std::string>& lines) {
    if (!ask) return;
    std::string text = Translate(title);
    for (const std::string& line : lines) {
        if (line.empty()) continue;
        // Bytes of the form 10xxxxxx continue a UTF-8 character. If one of three bytes starts at
        // index 299, the cut moves from 300 back to 299 and drops it whole.
        std::size_t end = std::min(line.size(), kLongestTextShown);
        while (end < line.size() && (line[end] & 0xC0) == 0x80) --end;  // whole characters
        text += "\n" + line.substr(0, end) + (end < line.size() ? "…" : "");
    }
    // Put off, so that the method that called Show returns before the application is paused. The
    // person's choice is not used.
    Later([this, text = std::move(text)] { WithApplicationPaused([&] { ask(text, {Translate("Close")}); }); });
}

// The rightmost turn comes first: roll about the screen's axis, then the tilt, then the heading.
// With all angles 0 the device stands upright with its back to the north. Altitude -90 lays it
// flat with the screen up, and azimuth 90 turns its back to the east. The azimuth is negated
// because it runs clockwise, against the mathematical sense about z.
Quaternion SimulatedDevice::Attitude(float azimuth, float altitude, float roll) {
    return Quaternion::AngleAxis(-azimuth, {0, 0, 1}) * Quaternion::AngleAxis(90 + altitude, {1, 0, 0}) *
           Quaternion::AngleAxis(roll, {0, 0, 1});
}

void SimulatedDevice::TapNotification(int id) {
    // Comes before the pause, so that LastTap is already set when the application resumes.
    parts_->notifications.Open(id);
    Later([] { WithApplicationPaused([] {}); });
}

// A reference to the living list: it changes with ShowDue, Send and Cancel.
const std::vector<ScheduledNotification>& SimulatedDevice::ShownNotifications() const {
    return parts_->memory.shown;
}

void SimulatedDevice::OpenApplication(const std::string& link) {
    // Set at once and read after the resume. It stays until ClearLaunchLink or the next link.
    parts_->system.launchLink = link;
    Later([] { WithApplicationPaused([] {}); });
}

DeviceServices::DeviceServices() : DeviceServices(Global<SimulatedDevice>()) {}

// The interfaces are abstract, so these members refer to the parts inside the device, which must
// outlive this object.
DeviceServices::DeviceServices(SimulatedDevice& device)
    : facts(device.facts),
      permissions(device.parts_->permissions),
      location(device.parts_->location),
      orientation(device.parts_->orientation),
      cameras(device.parts_->cameras),
      network(device.parts_->network),
      notifications(device.parts_->notifications),
      sharing(device.parts_->sharing),
      system(device.parts_->system),
      hearing(device.parts_->hearing),
      speaking(device.parts_->speaking),
      kits(device.parts_->kits) {}

}  // namespace Engine
