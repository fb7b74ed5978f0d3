#pragma once

#include <map>
#include <string>
#include <vector>

#include "common/foundation/basics/Json.h"
#include "mathlib/Vector2I.h"

// A picture of the gallery, with its texts in all languages and the sizes in which the server has it.
namespace Tovu::Service::Gallery {

struct MediaLink {
    std::string Title;
    std::string Url;
    std::vector<std::string> Relations;  // in lower case

    bool IsCanonical() const { return Is("canonical"); }
    bool IsRelated() const { return Is("related"); }
    bool IsAuthor() const { return Is("author"); }

private:
    bool Is(const char* relation) const;
};

struct MediaItem {
    std::string ID;
    std::string MediaID;
    std::map<std::string, std::string> Names;  // by language, like the next two
    std::map<std::string, std::string> Descriptions;
    std::map<std::string, bool> AutoLocalization;  // whether a program translated the texts
    std::string Name;                              // in the language of the moment in which the item was read
    std::string Description;
    std::string Copyright;
    std::vector<MediaLink> Links;
    std::string ShareURL;
    std::vector<MathLib::Vector2I> Sizes;
    std::map<std::string, std::string> Types;  // content types by attachment; empty for a missing one
    std::string SourceURL;                     // where its attachments are; empty for the attachment server
    std::string Cursor;

    // Both throw std::runtime_error for what is no such item.
    static MediaItem FromDocument(const Json& document);
    static MediaItem FromEdge(const Json& edge);

    bool CanBeShared() const { return !ShareURL.empty(); }
    // Of the attachment's file: ".png"; empty for what is neither picture nor film.
    std::string Extension(const std::string& attachmentId) const;
    std::string ContentType(const std::string& attachmentId) const;
};

// The value for the active language, or else for English, or else an empty one.
std::string DefaultLocalization(const std::map<std::string, std::string>& texts);

// The words of a text that holds tags; none when there is no text.
std::vector<std::string> ParseTags(const Json& data, const std::string& tag);

}  // namespace Tovu::Service::Gallery
