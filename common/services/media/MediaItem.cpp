/*
 * Reads media items from JSON and writes their parts back, losing as little as possible to bad
 * data. A broken entry of a list is logged and left out, and a broken content leaves its item
 * without one, but an error in the item's own id goes on to the caller. The id is read first and
 * handed down, because the files' JSON doesn't carry it. Lists are optional throughout, so that a
 * missing list and an empty one stay different.
 */
#include "common/services/media/MediaItem.h"

#include <nlohmann/json.hpp>
#include <stdexcept>
#include <tuple>

#include "common/foundation/basics/JsonFields.h"
#include "engine/base/Log.h"

namespace Tovu::Service::Media {
namespace {

using JsonFields::Member;
using JsonFields::RequiredNumber;
using JsonFields::RequiredText;
using JsonFields::Text;

Json TextNode(const std::string& text) {
    return text.empty() ? Json() : Json(text);
}

// What parse makes of each entry; those on which it throws are logged and left out.
template <class Parse>
auto ParseList(const Json& node, const char* what, Parse parse) -> std::optional<std::vector<decltype(parse(node))>> {
    // No array gives no list, while an array whose entries all fail gives an empty one;
    // ParseThumbnails relies on that difference.
    if (!node.is_array()) return std::nullopt;
    std::vector<decltype(parse(node))> list;
    for (const Json& entry : node) {
        try {
            list.push_back(parse(entry));
        } catch (const std::exception& error) {
            Engine::Log::Error(std::string("Can't parse ") + what + ": " + error.what());
        }
    }
    return list;
}

template <class T>
Json ListNode(const std::optional<std::vector<T>>& list) {
    if (!list) return {};
    // Json::array() is needed for a list without entries, which would otherwise be written as null
    // like a missing one.
    Json node = Json::array();
    for (const T& entry : *list) node.push_back(entry.ToJson());
    return node;
}

void ParseCommon(std::string_view id, const Json& node, MediaItemContent& content) {
    content.LangCode = Text(node, "langCode");
    content.Name = Text(node, "name");
    content.Description = Text(node, "description");
    content.Copyrights = MediaItemContent::ParseCopyrights(Member(node, "copyrights"));
    // An exception here or in the thumbnails ends the whole content, not just the field; the
    // callers further up catch it.
    content.SourceUrl = RequiredText(node, "sourceUrl", "SourceUrl");
    content.Thumbnails = MediaItemContent::ParseThumbnails(id, Member(node, "thumbnails"));
}

}  // namespace

Copyright Copyright::Parse(const Json& node) {
    return {Text(node, "author"), Text(node, "url")};
}

Json Copyright::ToJson() const {
    // Braces around pairs that begin with a string make a JSON object. An empty text is written as
    // null.
    return {{"author", TextNode(Author)}, {"url", TextNode(Url)}};
}

MediaFile MediaFile::Parse(std::string_view id, const Json& node) {
    MediaFile file;
    // The id is that of the item the file belongs to. ToJson doesn't write it, so whoever reads
    // the file back must supply it again.
    file.Id = id;
    file.FileName = RequiredText(node, "fileName", "FileName");
    file.Etag = RequiredText(node, "etag", "Etag");
    file.Width = RequiredNumber(node, "width", "Width");
    file.Height = RequiredNumber(node, "height", "Height");
    file.Length = RequiredNumber(node, "length", "Length");
    file.ContentType = RequiredText(node, "contentType", "ContentType");
    return file;
}

Json MediaFile::ToJson() const {
    return {{"fileName", TextNode(FileName)},
            {"etag", TextNode(Etag)},
            {"width", Width},
            {"height", Height},
            {"length", Length},
            {"contentType", TextNode(ContentType)}};
}

bool operator==(const MediaFile& a, const MediaFile& b) {
    const auto key = [](const MediaFile& file) {
        // The id is left out, so the same file under two items counts as equal. A new field of the
        // file has to be added here to be compared.
        return std::tie(file.FileName, file.Etag, file.Width, file.Height, file.Length, file.ContentType);
    };
    return key(a) == key(b);
}

std::optional<std::vector<Copyright>> MediaItemContent::ParseCopyrights(const Json& node) {
    return ParseList(node, "Copyright", &Copyright::Parse);
}

std::optional<std::vector<MediaFile>> MediaItemContent::ParseThumbnails(std::string_view id, const Json& node) {
    if (id.empty()) return std::nullopt;
    auto files = ParseList(node, "Thumbnail", [&](const Json& file) { return MediaFile::Parse(id, file); });
    // One broken thumbnail of three leaves two, but an array that is empty or wholly broken throws
    // and so costs the content. A missing array is accepted.
    if (files && files->empty()) throw std::runtime_error("No Thumbnail");
    return files;
}

Json MediaItemContent::ToJson(const std::optional<std::vector<Copyright>>& copyrights) {
    return ListNode(copyrights);
}

Json MediaItemContent::ToJson(const std::optional<std::vector<MediaFile>>& thumbnails) {
    return ListNode(thumbnails);
}

ImageContent ImageContent::Parse(std::string_view id, const Json& node) {
    ImageContent content;
    ParseCommon(id, node, content);
    content.DownloadUrl = Text(node, "downloadUrl");
    return content;
}

VideoContent VideoContent::Parse(std::string_view id, const Json& node) {
    VideoContent content;
    ParseCommon(id, node, content);
    content.HttpStreamPlaylist = RequiredText(node, "httpStreamPlaylist", "HttpStreamPlaylist");
    // Unlike the thumbnails, an empty list of videos is no error here.
    content.Videos =
        ParseList(Member(node, "videos"), "Video", [&](const Json& file) { return MediaFile::Parse(id, file); });
    return content;
}

template <class Kind>
std::optional<Kind> MediaItem<Kind>::ParseMediaItemContent(std::string_view id, const Json& node) {
    // A missing content is normal and not logged; one that can't be parsed is logged, and both
    // give nothing.
    if (node.is_null()) return std::nullopt;
    try {
        return Kind::Parse(id, node);
    } catch (const std::exception& error) {
        Engine::Log::Error(std::string("Can't parse Content: ") + error.what());
        return std::nullopt;
    }
}

template <class Kind>
MediaItem<Kind> MediaItem<Kind>::Parse(const Json& node) {
    MediaItem item;
    item.Id = RequiredText(node, "id", "Id");
    if (const Json& languages = Member(node, "contentLangs"); languages.is_array()) {
        // Made before the loop, so that an empty array gives an empty list and not a missing one.
        // Entries that are no strings are skipped.
        item.CurrentLangs.emplace();
        for (const Json& language : languages) {
            if (language.is_string()) item.CurrentLangs->push_back(language.get<std::string>());
        }
    }
    item.Content = ParseMediaItemContent(item.Id, Member(node, "content"));
    // Here each content fails alone: with two of them and one broken, the list keeps the other.
    item.Contents = ParseList(Member(node, "contents"), "Content",
                              [&](const Json& content) { return Kind::Parse(item.Id, content); });
    return item;
}

// The template's members are defined in this source, so other sources can link only the kinds
// named here. A new kind needs its own line.
template struct MediaItem<ImageContent>;
template struct MediaItem<VideoContent>;

}  // namespace Tovu::Service::Media
