#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "common/foundation/basics/Json.h"

// The pictures and videos of the maker's media service, as its answers and the stored copies of them hold them.
//
//   const auto item = MediaItem<ImageContent>::Parse(node);
//   if (item.Content) show(item.Content->Name, item.Content->Thumbnails);
//
// A missing text is empty. Lists tell whether they are empty or missing. Whatever is broken inside an item is logged
// and left out; reading throws std::runtime_error only where it says so.
namespace Tovu::Service::Media {

// Whom a picture is owed to.
struct Copyright {
    std::string Author;
    std::string Url;

    static Copyright Parse(const Json& node);
    Json ToJson() const;

    friend bool operator==(const Copyright&, const Copyright&) = default;
};

// One size of a picture, or one rendition of a video.
struct MediaFile {
    std::string Id;  // of the item that it belongs to; files of two items can be equal
    std::string FileName;
    std::string Etag;
    int Width = 0;
    int Height = 0;
    int Length = 0;
    std::string ContentType;

    // Throws when something is missing.
    static MediaFile Parse(std::string_view id, const Json& node);
    Json ToJson() const;

    friend bool operator==(const MediaFile& a, const MediaFile& b);
};

// What all contents have: an item in one language.
struct MediaItemContent {
    std::string LangCode;
    std::string Name;
    std::string Description;
    std::optional<std::vector<Copyright>> Copyrights;
    std::string SourceUrl;  // the folder of the files: their addresses begin with it
    std::optional<std::vector<MediaFile>> Thumbnails;

    // The lists as they are stored. Nothing where there is no list.
    static std::optional<std::vector<Copyright>> ParseCopyrights(const Json& node);
    // Throws when no file of a list can be used.
    static std::optional<std::vector<MediaFile>> ParseThumbnails(std::string_view id, const Json& node);
    static Json ToJson(const std::optional<std::vector<Copyright>>& copyrights);
    static Json ToJson(const std::optional<std::vector<MediaFile>>& thumbnails);

    friend bool operator==(const MediaItemContent&, const MediaItemContent&) = default;
};

struct ImageContent : MediaItemContent {
    std::string DownloadUrl;  // the full picture

    // Throws when something is missing, as does the next one.
    static ImageContent Parse(std::string_view id, const Json& node);

    friend bool operator==(const ImageContent&, const ImageContent&) = default;
};

struct VideoContent : MediaItemContent {
    std::string HttpStreamPlaylist;
    std::optional<std::vector<MediaFile>> Videos;

    static VideoContent Parse(std::string_view id, const Json& node);

    friend bool operator==(const VideoContent&, const VideoContent&) = default;
};

// A picture or a video, in the language that was asked for and perhaps in others.
template <class Kind>
struct MediaItem {
    std::string Id;
    std::optional<std::vector<std::string>> CurrentLangs;  // all in which the service has it
    std::optional<Kind> Content;
    std::optional<std::vector<Kind>> Contents;

    // Throws when the item has no id.
    static MediaItem Parse(const Json& node);
    // Logs what is wrong with a content that cannot be used.
    static std::optional<Kind> ParseMediaItemContent(std::string_view id, const Json& node);

    friend bool operator==(const MediaItem&, const MediaItem&) = default;
};

}  // namespace Tovu::Service::Media
