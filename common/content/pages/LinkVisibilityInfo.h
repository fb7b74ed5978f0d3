#pragma once

#include <string>

#include "common/content/media/GalleryItem.h"

namespace Tovu::Interface::NewsFeed {

enum class LinkType { Lumivex2, Orbivex2, Store, Copyright, External };

// How a link of an item would show, for hosts that have buttons of their own.
struct LinkVisibilityInfo {
    explicit LinkVisibilityInfo(const Service::Gallery::MediaLink& link);

    std::string Title() const { return useSecondaryTitle && !secondaryTitle.empty() ? secondaryTitle : localizedTitle; }

    std::string localizedTitle;  // what it leads to
    std::string secondaryTitle;  // its own title, or the name of what it shows in the sky
    std::string iconName;
    LinkType type;
    bool visible = false;
    bool useSecondaryTitle = false;
};

}  // namespace Tovu::Interface::NewsFeed
