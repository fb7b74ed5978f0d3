/*
 * Reads items of the gallery from two shapes of JSON into one MediaItem. FromDocument takes a
 * document with texts in several languages and attachments with a type each; FromEdge takes an
 * edge whose texts are filed under the active language. Both refuse an item without an id, and
 * both use AddSize and DefaultLocalization, so sizes and shown texts come about in the same way.
 * The content types stored here later decide the extensions of files, through ContentType and
 * Extension.
 */
#include "common/content/media/GalleryItem.h"

#include <algorithm>
#include <charconv>
#include <nlohmann/json.hpp>
#include <optional>
#include <stdexcept>

#include "common/foundation/basics/Extensions.h"
#include "common/foundation/basics/JsonFields.h"
#include "common/foundation/texts/Localization.h"

namespace Tovu::Service::Gallery {
namespace {

using JsonFields::Member;
using JsonFields::Text;

// The number must fill the whole text: "640px", an empty text and a number too large for an int
// give nothing.
std::optional<int> Whole(const std::string& text) {
    int number = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    return error == std::errc() && end == text.data() + text.size() ? std::optional(number) : std::nullopt;
}

// Attachments with a picture are named by its size: "640x480".
void AddSize(const std::string& attachment, std::vector<MathLib::Vector2I>& sizes) {
    const auto parts = Split(attachment, 'x');
    // Attachments with other names are passed over without an error; they are just no size.
    if (parts.size() != 2) return;
    const auto width = Whole(parts[0]);
    const auto height = Whole(parts[1]);
    if (width && height) sizes.emplace_back(*width, *height);
}

// The text itself is English; others stand in a list beside it.
template <class T>
std::map<std::string, T> ParseLocalized(const Json& data, const char* tag) {
    std::map<std::string, T> texts;
    const auto add = [&](const std::string& language, const Json& value) {
        if constexpr (std::is_same_v<T, bool>) {
            if (value.is_boolean()) texts[language] = value.template get<bool>();
        } else {
            if (value.is_string()) texts[language] = value.template get<T>();
        }
    };
    add(Localization::DefaultLanguage, Member(data, tag));
    // The list comes after the text itself, so an entry for the default language replaces it, and
    // of two for one language the last counts. A value of the wrong type adds nothing, which lets
    // DefaultLocalization fall back to another language.
    for (const Json& entry : Member(data, "localization")) {
        if (const std::string language = Text(entry, "language"); !language.empty()) add(language, Member(entry, tag));
    }
    return texts;
}

// Changes ASCII letters only, so the bytes of other UTF-8 characters stay intact.
std::string ToLower(std::string text) {
    std::ranges::transform(text, text.begin(),
                           [](char c) { return c >= 'A' && c <= 'Z' ? static_cast<char>(c + 32) : c; });
    return text;
}

std::vector<MediaLink> ParseLinks(const Json& data) {
    std::vector<MediaLink> links;
    for (const Json& link : Member(data, "links")) {
        const Json& address = Member(link, "href");
        const Json& relations = Member(link, "rel");
        if (!address.is_string() || !relations.is_string()) continue;
        // One "rel" can hold several words: "Canonical Author" gives "canonical" and "author",
        // which Is() compares in lower case.
        links.push_back(
            {Text(link, "title"), address.get<std::string>(), Split(ToLower(relations.get<std::string>()), ' ')});
    }
    return links;
}

MediaLink AuthorLink(const Json& copyright, const char* of) {
    return {Text(copyright, "author"), Text(copyright, "url"), {"author", of}};
}

}  // namespace

bool MediaLink::Is(const char* relation) const {
    // A link without an address has no relation at all. FromEdge relies on this, as it adds its
    // two author links whether or not there is a url.
    return !Url.empty() && std::ranges::count(Relations, relation);
}

std::string DefaultLocalization(const std::map<std::string, std::string>& texts) {
    for (const std::string& language : {Localization::ActiveLanguage(), std::string(Localization::DefaultLanguage)}) {
        // A text that is present but empty counts as found, so English does not take its place.
        if (const auto found = texts.find(language); found != texts.end()) return found->second;
    }
    return {};
}

std::vector<std::string> ParseTags(const Json& data, const std::string& tag) {
    const std::string tags = Text(data, tag.c_str());
    return tags.empty() ? std::vector<std::string>() : Split(tags, ' ');
}

MediaItem MediaItem::FromDocument(const Json& document) {
    MediaItem item;
    item.ID = Text(document, "_id");
    if (item.ID.empty()) throw std::runtime_error("Document id is null");
    item.MediaID = item.ID;

    const Json& data = Member(document, "data");
    if (!data.is_object()) throw std::runtime_error("Document data is null");
    item.Names = ParseLocalized<std::string>(data, "name");
    item.Descriptions = ParseLocalized<std::string>(data, "description");
    item.AutoLocalization = ParseLocalized<bool>(data, "auto");
    item.Name = DefaultLocalization(item.Names);
    item.Description = DefaultLocalization(item.Descriptions);
    item.Copyright = Text(data, "copyright");
    item.Links = ParseLinks(data);
    for (const MediaLink& link : item.Links) {
        // Of several canonical links the last one counts.
        if (link.IsCanonical()) item.ShareURL = link.Url;
    }

    const Json& attachments = Member(document, "_attachments");
    if (!attachments.is_object()) throw std::runtime_error("Document attachments are null");
    for (const auto& [id, attachment] : attachments.items()) {
        AddSize(id, item.Sizes);
        // One attachment without a type spoils the whole item, so the caller never gets half of
        // one.
        if (!attachment.is_object() || !attachment.contains("content_type")) {
            throw std::runtime_error("Attachment without type: " + id);
        }
        item.Types[id] = Text(attachment, "content_type");
    }
    return item;
}

MediaItem MediaItem::FromEdge(const Json& edge) {
    const Json& node = Member(edge, "node");
    const Json& content = Member(node, "content");
    const Json& image = Member(content, "mediaItem");
    const std::string language = Localization::ActiveLanguage();

    MediaItem item;
    item.ID = item.MediaID = Text(node, "id");
    if (item.ID.empty()) throw std::runtime_error("Document id is null");
    // Filed under the language read above, where DefaultLocalization looks first.
    item.Names[language] = Text(content, "title");
    item.Descriptions[language] = Text(content, "text");
    // Comparing with a JSON true makes a missing value, or one of another type, count as false.
    item.AutoLocalization[language] = Member(content, "auto") == Json(true);
    item.Name = DefaultLocalization(item.Names);
    item.Description = DefaultLocalization(item.Descriptions);
    item.Links = {AuthorLink(Member(image, "copyright"), "image"), AuthorLink(Member(node, "copyright"), "text")};
    for (const Json& thumbnail : Member(image, "thumbnails")) {
        if (!thumbnail.is_string()) continue;
        std::string attachment = thumbnail.get<std::string>();
        // Leaves the bare name: "/640x480/" becomes "640x480", which AddSize can read and which is
        // joined to SourceURL for a download.
        std::erase_if(attachment, [](char c) { return c == '/' || c == '"'; });
        AddSize(attachment, item.Sizes);
        // The thumbnails of an image share one content type.
        item.Types[attachment] = Text(image, "thumbnailContentType");
    }
    item.ShareURL = Text(node, "shareUrl");
    item.SourceURL = Text(image, "sourceUrl");
    item.Cursor = Text(edge, "cursor");
    return item;
}

std::string MediaItem::Extension(const std::string& attachmentId) const {
    const std::string type = ContentType(attachmentId);
    const bool isShown = type.starts_with("video/") || type.starts_with("image/");
    // Both prefixes have 6 characters, so "image/png" gives ".png" and "video/mp4" gives ".mp4".
    return isShown ? "." + type.substr(6) : std::string();
}

std::string MediaItem::ContentType(const std::string& attachmentId) const {
    const auto found = Types.find(attachmentId);
    // Unknown attachments fall back as well, so Extension gives them ".jpeg".
    return found == Types.end() || found->second.empty() ? "image/jpeg" : found->second;
}

}  // namespace Tovu::Service::Gallery
