#pragma once

#include <functional>
#include <string>

#include "common/content/news/NewsFeedItem.h"

// How news are shown, and where their links lead: to web pages, to the maker's other applications in whichever edition
// is installed, or into this one ("self://").
namespace Tovu::Service::NewsFeed::NewsFeedFormatter {

using Gallery::MediaLink;

// What the links of this application begin with, "quenvar://"; empty before the news have started.
std::string SelfScheme();
void SetSelfScheme(std::string scheme);

// What a link shows in the sky, for a host that knows; empty by itself.
std::function<std::string(const std::string& url)>& GetObjectNameByURL();

std::string FormatName(const NewsFeedItem& item);
std::string FormatDescription(const NewsFeedItem& item);
// Both in English; empty while the item has no English texts.
std::string FormatOriginalName(const NewsFeedItem& item);
std::string FormatOriginalDescription(const NewsFeedItem& item);
std::string FormatDate(const NewsFeedItem& item);
bool IsAutoTranslated(const NewsFeedItem& item);
bool IsTranslated(const NewsFeedItem& item);

bool IsLumivex2Scheme(const std::string& url);
bool IsOrbivex2Scheme(const std::string& url);
bool IsSelfScheme(const std::string& url, const std::string& scheme);
bool IsInternalUrl(const std::string& url);
bool IsAllowedInternalUrl(const std::string& url);

// A link in the form that can be opened now; empty when no application for it is installed.
std::string FormatUrl(const MediaLink& link);
std::string FormatInternalUrl(const std::string& url);
// The application whose page the store shows instead; empty for none.
std::string FormatInternalStoreParam(const std::string& url);

std::string FormatLinkTitle(const MediaLink& link);
// By where the link leads, whatever its own title is.
std::string FormatLinkTitleSimple(const MediaLink& link);
// Empty for a web page.
std::string FormatIcon(const MediaLink& link);

}  // namespace Tovu::Service::NewsFeed::NewsFeedFormatter
