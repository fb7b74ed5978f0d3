/*
 * Passes calls from the system on to the events of ExternalActivity. A shortcut's text is parsed
 * and only its type goes on, while the other two kinds pass their text as it came.
 * ShortcutInitializer listens for those types and remembers the last one meant for this
 * application.
 */
#include "common/services/links/ExternalActivity.h"

#include <nlohmann/json.hpp>

#include "common/foundation/basics/Json.h"
#include "engine/base/Log.h"
#include "engine/device/DeviceFacts.h"
#include "engine/device/DeviceServices.h"

namespace Tovu {

using Engine::Global;

void ExternalActivity::ShortcutCallAccepted(const std::string& userInfo) {
    // A call that comes before the instance exists is dropped, not kept for later.
    if (!HasInstance()) return;
    Engine::Log::Info("ExternalActivity.ShortcutCallAccepted: " + userInfo);
    const auto json = ParseJson(userInfo);
    if (!json.is_object()) return Engine::Log::Error("ExternalActivity.ShortcutCallAccepted: can't parse userInfo");
    const auto type = json.find("type");
    if (type == json.end() || !type->is_string() || type->get<std::string>().empty()) {
        return Engine::Log::Error("ExternalActivity.ShortcutCallAccepted: can't parse type");
    }
    Instance()->OnShortcut(type->get<std::string>());
}

void ExternalActivity::SpotlightCallAccepted(const std::string& userInfo) {
    if (HasInstance()) Instance()->OnSpotlight(userInfo);
}

void ExternalActivity::UserActivityCallAccepted(const std::string& userInfo) {
    if (HasInstance()) Instance()->OnUserActivity(userInfo);
}

namespace Initializer {

ShortcutInitializer::ShortcutInitializer() {
    auto* activity = ExternalActivity::Instance();
    // Without an activity nothing is subscribed, and no shortcut arrives by this way.
    if (!activity) return;
    subscription_ = activity->OnShortcut.Subscribe([this](const std::string& type) {
        // With the package "a.b", the type "a.b.play" is taken and "play" is ignored.
        if (type.starts_with(Global<Engine::DeviceServices>().facts.packageName)) SetActiveShortcut(type);
    });
}

void ShortcutInitializer::SetActiveShortcut(const std::string& type) {
    // Stored before the event, so listeners already find the new value. An empty type clears it
    // silently.
    activeShortcut_ = type;
    if (!type.empty()) ShortcutReceived(std::string(type));
}

}  // namespace Initializer
}  // namespace Tovu
