#include "common/services/server/ServiceStates.h"

#include "common/foundation/basics/Extensions.h"
#include "common/foundation/startup/Identity.h"
#include "common/foundation/startup/Settings.h"
#include "common/foundation/startup/Versions.h"
#include "common/foundation/texts/Localization.h"
#include "engine/files/Preferences.h"

namespace Tovu::Service::Core {

using Engine::Global;

std::string BaseServiceStates::ServerUrl() const {
    return Global<Settings>().Text("apiUrl");
}

std::string BaseServiceStates::ViewerId() const {
    return ViewerState::Id();
}

std::string BaseServiceStates::ChannelId() const {
    return ApplicationIdentifier();
}

Version BaseServiceStates::AppVersion() const {
    return Global<Versions>().version;
}

std::string BaseServiceStates::Language() const {
    return Localization::FormatLanguage(Localization::ActiveLanguage());
}

std::string ViewerState::Id() {
    constexpr const char* kKey = "ViewerState.Id";
    auto& preferences = Global<Engine::Preferences>();
    std::string id = preferences.GetString(kKey);
    if (id.empty()) {
        id = NewGuid();
        preferences.SetString(kKey, id);
        preferences.Save();
    }
    return id;
}

}  // namespace Tovu::Service::Core
