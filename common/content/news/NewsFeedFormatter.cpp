#include "common/content/news/NewsFeedFormatter.h"

#include <algorithm>
#include <array>

#include "common/foundation/basics/Extensions.h"
#include "common/foundation/texts/DateTimeFormatter.h"
#include "common/foundation/texts/Localization.h"
#include "common/services/links/OpenURLManager.h"
#include "engine/base/Global.h"

namespace Tovu::Service::NewsFeed {
namespace {

constexpr const char* kSelf = "self://";
constexpr const char* kLumivex2 = "lumivex2://";
constexpr const char* kLumivex2Free = "lumivex2free://";
constexpr const char* kOrbivex2 = "orbivex2://";
constexpr const char* kOrbivex2Free = "orbivex2free://";
constexpr const char* kOrbivex2Edu = "orbivex2edu://";

// The other editions of an application, in the order in which they are looked for.
struct Edition {
    const char* full;
    const char* other;
};
constexpr std::array<Edition, 3> kEditions{{
    {kLumivex2, kLumivex2Free},
    {kOrbivex2, kOrbivex2Free},
    {kOrbivex2, kOrbivex2Edu},
}};

struct Host {
    std::string selfScheme;
    std::function<std::string(const std::string&)> objectName;
};

Host& TheHost() {
    return Engine::Global<Host>();
}

const std::string& Self() {
    return TheHost().selfScheme;
}

// Whether it opens one of these applications, be it this one.
bool Opens(const std::string& url, std::initializer_list<const char*> schemes) {
    return std::ranges::any_of(schemes, [&](const char* scheme) {
        return url.starts_with(scheme) || NewsFeedFormatter::IsSelfScheme(url, scheme);
    });
}

std::string InEnglish(const std::map<std::string, std::string>& texts) {
    return GetOrElse(texts, Localization::DefaultLanguage, "");
}

}  // namespace

std::string NewsFeedFormatter::SelfScheme() {
    return Self();
}

void NewsFeedFormatter::SetSelfScheme(std::string scheme) {
    TheHost().selfScheme = std::move(scheme);
}

// The reference lets a host assign its function. Until then it is an empty std::function, which
// throws when called, so test it first.
std::function<std::string(const std::string&)>& NewsFeedFormatter::GetObjectNameByURL() {
    return TheHost().objectName;
}

std::string NewsFeedFormatter::FormatName(const NewsFeedItem& item) {
    return item.Name;
}

std::string NewsFeedFormatter::FormatDescription(const NewsFeedItem& item) {
    return item.Description;
}

std::string NewsFeedFormatter::FormatOriginalName(const NewsFeedItem& item) {
    return InEnglish(item.Names);
}

std::string NewsFeedFormatter::FormatOriginalDescription(const NewsFeedItem& item) {
    return InEnglish(item.Descriptions);
}

std::string NewsFeedFormatter::FormatDate(const NewsFeedItem& item) {
    return Formatters::DateTimeFormatter::FormatDate(CalendarTime::Local(item.Date),
                                                     Formatters::DateTimeFormatterStyle::Medium);
}

bool NewsFeedFormatter::IsAutoTranslated(const NewsFeedItem& item) {
    return GetOrElse(item.AutoLocalization, Localization::ActiveLanguage(), false);
}

// Names gets an entry for the language that was active when the article was read. After a change
// of language this is therefore false until texts in the new one are there.
bool NewsFeedFormatter::IsTranslated(const NewsFeedItem& item) {
    const std::string language = Localization::ActiveLanguage();
    return language != Localization::DefaultLanguage && item.Names.contains(language);
}

bool NewsFeedFormatter::IsLumivex2Scheme(const std::string& url) {
    return Opens(url, {kLumivex2, kLumivex2Free});
}

bool NewsFeedFormatter::IsOrbivex2Scheme(const std::string& url) {
    return Opens(url, {kOrbivex2, kOrbivex2Free, kOrbivex2Edu});
}

bool NewsFeedFormatter::IsSelfScheme(const std::string& url, const std::string& scheme) {
    return url.starts_with(kSelf) && Self() == scheme;
}

bool NewsFeedFormatter::IsInternalUrl(const std::string& url) {
    return IsLumivex2Scheme(url) || IsOrbivex2Scheme(url) || (url.starts_with(kSelf) && !Self().empty());
}

bool NewsFeedFormatter::IsAllowedInternalUrl(const std::string& url) {
    return url.starts_with(kLumivex2) || url.starts_with(kOrbivex2) || (url.starts_with(kSelf) && !Self().empty());
}

std::string NewsFeedFormatter::FormatUrl(const MediaLink& link) {
    return IsInternalUrl(link.Url) ? FormatInternalUrl(link.Url) : link.Url;
}

std::string NewsFeedFormatter::FormatInternalUrl(const std::string& address) {
    std::string url = address;
    // An application sends its own links to its own edition.
    for (const Edition& edition : kEditions) {
        if (Self() == edition.other && !url.starts_with(kSelf)) url = Replace(url, edition.full, edition.other);
    }
    if (OpenURLManager::CanOpenURL(url)) return url;

    // Gives the address with its scheme exchanged if that can be opened. For an address with
    // another scheme the form is empty, and so is the result, whatever CanOpenURL says of it.
    const auto inForm = [&](const char* scheme, const std::string& other) {
        const std::string form = url.starts_with(scheme) ? Replace(url, scheme, other) : "";
        return OpenURLManager::CanOpenURL(form) ? form : "";
    };
    if (!Self().empty()) {
        if (std::string own = inForm(kSelf, Self()); !own.empty()) return own;
    }
    for (const Edition& edition : kEditions) {
        if (std::string form = inForm(edition.full, edition.other); !form.empty()) return form;
    }
    return {};
}

std::string NewsFeedFormatter::FormatInternalStoreParam(const std::string& url) {
    if (url.starts_with(kLumivex2)) return "Lumivex2Free";
    return url.starts_with(kOrbivex2) ? "Orbivex2Free" : "";
}

std::string NewsFeedFormatter::FormatLinkTitle(const MediaLink& link) {
    return link.Title.empty() ? FormatLinkTitleSimple(link) : link.Title;
}

std::string NewsFeedFormatter::FormatLinkTitleSimple(const MediaLink& link) {
    // The icon's name becomes part of the key: "NewsFeedOpenLumivex2", or "NewsFeedOpenExternal"
    // when there is none.
    const std::string application = FormatIcon(link);
    return Localization::Localize("NewsFeedOpen" + (application.empty() ? "External" : application), "newsfeed");
}

std::string NewsFeedFormatter::FormatIcon(const MediaLink& link) {
    if (IsLumivex2Scheme(link.Url)) return "Lumivex2";
    return IsOrbivex2Scheme(link.Url) ? "Orbivex2" : "";
}

}  // namespace Tovu::Service::NewsFeed
