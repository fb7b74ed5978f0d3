/*
 * Sorts a link by its address and derives from that its icon, its title and whether it shows. The
 * constructor takes the kind from KindOf, and for the two app schemes it then looks for the name
 * of the object behind the link.
 */
#include "common/content/pages/LinkVisibilityInfo.h"

#include <algorithm>

#include "common/content/news/NewsFeedFormatter.h"
#include "common/foundation/texts/Localization.h"

namespace Tovu::Interface::NewsFeed {

namespace NewsFeedFormatter = Service::NewsFeed::NewsFeedFormatter;

namespace {

constexpr const char* kStore = "play.google.com";
constexpr const char* kOtherStores[] = {"itunes.apple.com", "apps.apple.com"};

struct Kind {
    LinkType type;
    const char* iconName;
    const char* title;
};

bool LeadsToOtherStore(const std::string& url) {
    return std::ranges::any_of(kOtherStores, [&](const char* host) { return url.find(host) != url.npos; });
}

// The first match wins, so an author's link into a store counts as Store. Links to the other
// stores get this kind too, but the constructor keeps them invisible.
Kind KindOf(const Service::Gallery::MediaLink& link) {
    if (NewsFeedFormatter::IsLumivex2Scheme(link.Url)) return {LinkType::Lumivex2, "Lumivex2", "COMMON_IN_SKY"};
    if (NewsFeedFormatter::IsOrbivex2Scheme(link.Url)) return {LinkType::Orbivex2, "Orbivex2", "COMMON_IN_SPACE"};
    if (link.Url.find(kStore) != std::string::npos || LeadsToOtherStore(link.Url)) {
        return {LinkType::Store, "GooglePlay", "COMMON_INSTALL"};
    }
    if (link.IsAuthor()) return {LinkType::Copyright, "Web", "COMMON_SOURCE"};
    return {LinkType::External, "Web", "COMMON_URL"};
}

}  // namespace

LinkVisibilityInfo::LinkVisibilityInfo(const Service::Gallery::MediaLink& link) : secondaryTitle(link.Title) {
    const Kind kind = KindOf(link);
    type = kind.type;
    iconName = kind.iconName;
    localizedTitle = Localization::Common(kind.title);
    visible = link.IsRelated() && !LeadsToOtherStore(link.Url);
    const auto& nameOf = NewsFeedFormatter::GetObjectNameByURL();
    // The lookup may be unset, and an empty name leaves the link's own title. Title() uses either
    // only when useSecondaryTitle is set.
    if ((type != LinkType::Lumivex2 && type != LinkType::Orbivex2) || !nameOf) return;
    if (const std::string name = nameOf(link.Url); !name.empty()) secondaryTitle = name;
}

}  // namespace Tovu::Interface::NewsFeed
