#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/base/Event.h"

namespace Tovu {

// The system's side of AlternateIcons.
class IconChanger {
public:
    virtual ~IconChanger() = default;
    virtual bool IsSupportOnDevice() const = 0;
    // True when the icon was changed.
    virtual bool ChangeIcon(const std::string& name) = 0;
};

// Android gives an application one icon.
class AlternateIconsChanger : public IconChanger {
public:
    bool IsSupportOnDevice() const override { return false; }
    bool ChangeIcon(const std::string&) override { return false; }
};

// Icons for the home screen among which the person may choose.
class AlternateIcons {
public:
    AlternateIcons(std::vector<std::string> icons, std::string defaultIcon,
                   std::unique_ptr<IconChanger> changer = std::make_unique<AlternateIconsChanger>());

    // Setting it changes nothing on the home screen.
    const std::string& CurrentIcon() const { return currentIcon_; }
    void SetCurrentIcon(std::string icon) { currentIcon_ = std::move(icon); }

    bool IsSupportOnDevice() const { return iconChanger_->IsSupportOnDevice(); }
    // Whether another icon of the list may be chosen.
    bool IsAvailable(const std::string& icon) const;
    // True when the home screen shows it now.
    bool SetIcon(const std::string& icon);

    // Whoever locks icons writes the answer; the last word counts.
    Engine::Event<const std::string& /*icon*/, bool& /*isAvailable*/> AvailableIconEvent;

private:
    std::vector<std::string> alternateIcons_;
    std::string currentIcon_;
    std::unique_ptr<IconChanger> iconChanger_;
};

}  // namespace Tovu
