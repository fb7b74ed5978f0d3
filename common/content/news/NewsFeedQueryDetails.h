#pragma once

#include <string>

// What is asked about news. The server knows a query by the hash of its text, so that every blank and every tab of
// these counts, those at the ends of lines too.
namespace Tovu::Service::NewsFeed::NewsFeedQueryDetails {

std::string NewsFeedDetails();    // a page of the feed
std::string SingleNewsDetails();  // one article
std::string NewsDetails();        // its texts as they were written

}  // namespace Tovu::Service::NewsFeed::NewsFeedQueryDetails
