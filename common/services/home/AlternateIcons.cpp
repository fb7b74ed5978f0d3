/*
 * Switches between the icons of a given list and remembers the current one.
 */
#include "common/services/home/AlternateIcons.h"

#include <algorithm>

namespace Tovu {

AlternateIcons::AlternateIcons(std::vector<std::string> icons, std::string defaultIcon,
                               std::unique_ptr<IconChanger> changer)
    : alternateIcons_(std::move(icons)), currentIcon_(std::move(defaultIcon)), iconChanger_(std::move(changer)) {}

bool AlternateIcons::IsAvailable(const std::string& icon) const {
    if (icon == currentIcon_ || std::ranges::find(alternateIcons_, icon) == alternateIcons_.end()) return false;
    // Stands if no listener objects; a listener can set it to false.
    bool isAvailable = true;
    AvailableIconEvent(icon, isAvailable);
    return isAvailable;
}

bool AlternateIcons::SetIcon(const std::string& icon) {
    // An unavailable icon never reaches the changer, and the current one is replaced only after
    // the changer has succeeded.
    if (!IsAvailable(icon) || !iconChanger_->ChangeIcon(icon)) return false;
    currentIcon_ = icon;
    return true;
}

}  // namespace Tovu
