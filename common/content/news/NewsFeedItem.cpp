#include "common/content/news/NewsFeedItem.h"

#include <nlohmann/json.hpp>
#include <stdexcept>

#include "common/foundation/basics/JsonFields.h"
#include "common/foundation/texts/Localization.h"
#include "common/foundation/texts/UtcText.h"

namespace Tovu::Service::NewsFeed {
namespace {

using JsonFields::Member;
using JsonFields::Text;

// The element type is whatever parse returns; the call inside decltype is not executed. Anything
// but an array gives an empty list.
template <class Parse>
auto ParseList(const Json& node, const char* key, Parse parse) {
    std::vector<decltype(parse(node))> list;
    const Json& array = Member(node, key);
    if (!array.is_array()) return list;
    list.reserve(array.size());
    for (const Json& entry : array) list.push_back(parse(entry));
    return list;
}

SkyObjectId ParseSkyObject(const Json& node) {
    return {Text(node, "__typename"), Text(node, "id")};
}

NewsFeedCalendarEvent ParseCalendarEvent(const Json& node) {
    return {Text(node, "id"), Text(node, "eventType"), Text(node, "startDate"), Text(node, "endDate"),
            ParseList(node, "skyObjects", ParseSkyObject)};
}

NewsFeedAction ParseAction(const Json& node) {
    return {Text(node, "id"), Text(node, "title"), Text(node, "iconName"), Text(node, "url")};
}

Engine::Clock::TimePoint ParseDate(const std::string& text) {
    const auto date = UtcText::Parse(text);
    return date ? *date : throw std::runtime_error("Date is wrong: \"" + text + "\"");
}

std::vector<Gallery::MediaLink> ParseLinks(const NewsFeedItem& item) {
    if (!item.Image.Content || !item.Image.Content->Copyrights) throw std::runtime_error("Image has no copyrights");
    std::vector<Gallery::MediaLink> links;
    for (const Media::Copyright& copyright : *item.Image.Content->Copyrights) {
        links.push_back({copyright.Author, copyright.Url, {"author", "image"}});
    }
    links.push_back({item.Copyright.Author, item.Copyright.Url, {"author", "text"}});
    return links;
}

}  // namespace

NewsFeedItem NewsFeedItem::Parse(const Json& edge) {
    const Json& node = Member(edge, "node");
    const Json& content = Member(node, "content");
    const std::string language = Localization::ActiveLanguage();

    NewsFeedItem item;
    item.Cursor = Text(edge, "cursor");
    item.ID = Text(node, "id");
    item.Date = ParseDate(Text(node, "date"));
    item.ShareURL = Text(node, "shareUrl");
    item.Tags = ParseList(node, "tags",
                          [](const Json& tag) { return tag.is_string() ? tag.get<std::string>() : std::string(); });
    item.Copyright = Media::Copyright::Parse(Member(node, "copyright"));
    item.SkyObjects = ParseList(node, "skyObjects", ParseSkyObject);
    item.CalendarEvents = ParseList(node, "events", ParseCalendarEvent);
    item.Actions = ParseList(node, "actions", ParseAction);
    item.Preview = Text(content, "preview");
    item.ReadingTime = JsonFields::Number(content, "readingTime").value_or(0);
    item.Names[language] = Text(content, "title");
    item.Descriptions[language] = Text(content, "text");
    // Only the JSON value true counts; null or the text "true" gives false.
    item.AutoLocalization[language] = Member(content, "auto") == Json(true);
    // Chooses from the maps, so they have to be filled first; here they hold just the one
    // language.
    item.Name = Gallery::DefaultLocalization(item.Names);
    item.Description = Gallery::DefaultLocalization(item.Descriptions);
    item.ContentTitle = Text(content, "tocHeader");
    item.Image = Media::MediaItem<Media::ImageContent>::Parse(Member(node, "image"));
    item.Links = ParseLinks(item);
    return item;
}

// "news_2026_aurora_1" is "aurora".
std::string NewsFeedItem::ShortID() const {
    // In the example the underscores are at 4, 9 and 16, so six characters are taken from 10 on.
    // Without a third underscore the length becomes huge and substr stops at the end, so
    // "news_2026_aurora" is "aurora" too. With fewer than two the whole ID comes back.
    const std::size_t first = ID.find('_');
    const std::size_t second = first == ID.npos ? ID.npos : ID.find('_', first + 1);
    return second == ID.npos ? ID : ID.substr(second + 1, ID.find('_', second + 1) - second - 1);
}

}  // namespace Tovu::Service::NewsFeed
