#pragma once

#include <string>

#include "common/foundation/startup/ServiceInitializer.h"
#include "common/foundation/startup/Singleton.h"

namespace Tovu {

// Ways into the application that are no links. The phone's side calls the three operations.
class ExternalActivity : public Singleton<ExternalActivity> {
public:
    Engine::Event<const std::string&> OnShortcut;      // the type of the shortcut
    Engine::Event<const std::string&> OnSpotlight;     // what was found in the system's search
    Engine::Event<const std::string&> OnUserActivity;  // what another device began

    // {"type": "com.tovuworks.quenvar.search"}
    static void ShortcutCallAccepted(const std::string& userInfo);
    static void SpotlightCallAccepted(const std::string& userInfo);
    static void UserActivityCallAccepted(const std::string& userInfo);
};

namespace Initializer {

// Keeps the shortcut of the home screen that opened the application; a service of the locator.
class ShortcutInitializer : public Service {
public:
    ShortcutInitializer();

    // Empty for none.
    const std::string& ActiveShortcut() const { return activeShortcut_; }
    void SetActiveShortcut(const std::string& type);
    void ResetShortcut() { activeShortcut_.clear(); }
    // Tells it again, for those who came later.
    void CheckShortcut() { SetActiveShortcut(activeShortcut_); }
    Engine::Event<const std::string&> ShortcutReceived;

private:
    std::string activeShortcut_;
    Engine::Subscription subscription_;
};

}  // namespace Initializer
}  // namespace Tovu
