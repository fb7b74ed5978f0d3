#pragma once

#include <string>
#include <vector>

#include "common/interface/buttons/Button.h"

namespace Tovu::Interface::Menu {

// Buttons that open our pages on social networks. A button is known by its name, "YouTubeButton"; its address is a
// setting, "youTubeUrl". One without an address does nothing.
class SocialNetworkControl : public Control {
public:
    std::vector<Engine::Ref<Button>> socialNetworks;  // set by a template

    static std::string GetHref(const std::string& buttonName);

    void OnCreate() override;
};

}  // namespace Tovu::Interface::Menu
