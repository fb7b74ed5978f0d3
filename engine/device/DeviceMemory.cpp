/*
 * Keeps permissions and notifications in a JSON file between two runs of the application. Save
 * writes the waiting and the shown notifications into one array with a flag, and Load sorts them
 * back into the two lists by that flag. Both name the same keys, so a key that changes in one has
 * to change in the other.
 */
#include "engine/device/DeviceMemory.h"

#include <cstdint>
#include <nlohmann/json.hpp>

#include "engine/base/Global.h"
#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "engine/files/Files.h"
#include "engine/files/Folders.h"
#include "engine/files/KeptFile.h"

namespace Engine {
namespace {

KeptFile File() {
    return {Files::Join(Global<Folders>().Persistent(), "device-memory.json"),
            [](std::string_view text) { return Json::accept(text); }};
}

}  // namespace

void DeviceMemory::Load() {
    const std::optional<std::string> text = File().Read();
    if (!text) return;
    // A key that is missing throws and ends the reading there; what was assigned before it stays.
    Log::Guard("SimulatedDevice.Load", [&] {
        const Json json = RequireJson(*text);
        granted = json.at("granted").get<std::set<std::string>>();
        refused = json.at("refused").get<std::set<std::string>>();
        // The sets above are replaced, but notifications are appended: loading into lists that are
        // already filled would double them.
        for (const Json& n : json.at("notifications")) {
            ScheduledNotification notification{
                n.at("id"),
                n.at("channel"),
                n.at("title"),
                n.at("text"),
                Clock::TimePoint(std::chrono::microseconds(n.at("time").get<std::int64_t>())),
                n.at("data")};
            (n.at("isShown").get<bool>() ? shown : waiting).push_back(std::move(notification));
        }
    });
}

void DeviceMemory::Save() const {
    Json notifications = Json::array();
    // The address of the list tells which one an entry comes from, and so sets its flag.
    for (const auto* list : {&shown, &waiting}) {
        for (const ScheduledNotification& n : *list) {
            notifications.push_back({{"id", n.id},
                                     {"channel", n.channel},
                                     {"title", n.title},
                                     {"text", n.text},
                                     {"time", n.time.time_since_epoch().count()},
                                     {"data", n.data},
                                     {"isShown", list == &shown}});
        }
    }
    const Json json{{"granted", granted}, {"refused", refused}, {"notifications", std::move(notifications)}};
    // The phone has a disk and a thread of its own.
    File().Write(JsonText(json, 1), {});
}

}  // namespace Engine
