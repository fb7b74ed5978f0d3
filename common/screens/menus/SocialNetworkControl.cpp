/*
 * Ties buttons to web addresses from the settings, looked up by the button's name at the moment of
 * the tap.
 */
#include "common/screens/menus/SocialNetworkControl.h"

#include <utility>

#include "common/foundation/startup/Settings.h"
#include "common/services/links/OpenURLManager.h"
#include "engine/base/Global.h"

namespace Tovu::Interface::Menu {

std::string SocialNetworkControl::GetHref(const std::string& buttonName) {
    // Names must match exactly: "TwitterButton" reads "twitterUrl", while "twitterButton" gets an
    // empty text, which the click handler ignores. Another network needs a pair here.
    constexpr std::pair<const char*, const char*> kSettings[] = {{"FacebookButton", "facebookUrl"},
                                                                 {"InstagramButton", "instagramUrl"},
                                                                 {"TwitterButton", "twitterUrl"},
                                                                 {"MediumButton", "mediumUrl"},
                                                                 {"YouTubeButton", "youTubeUrl"}};
    for (const auto& [button, setting] : kSettings) {
        if (buttonName == button) return Engine::Global<Settings>().Text(setting);
    }
    return {};
}

void SocialNetworkControl::OnCreate() {
    for (const auto& button : socialNetworks) {
        // The handler captures nothing and works from the pressed button alone. Entries are used
        // without a check, so the template must set each one.
        button->OnButtonClick.Assign([](Button& pressed) {
            const std::string address = GetHref(pressed.Name());
            if (!address.empty()) OpenURLManager::OpenURL(address);
        });
    }
}

}  // namespace Tovu::Interface::Menu
