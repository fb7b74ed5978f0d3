/*
 * Reads and replaces the pictures of a sky object or an event in SQLite. What a picture says is
 * kept in the image table by language, while object_media and event_media tell which owner shows
 * it and where. The public methods go through Get or Update, which make an Album for one owner and
 * let it Read the present state. Get then copies that out, and Update has the Album Replace it
 * with what is wanted, all in one transaction.
 */
#include "sky/catalog/objects/MediaDB.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "common/foundation/basics/Json.h"
#include "engine/base/Log.h"
#include "sky/catalog/records/JsonHelper.h"

namespace Tovu {
namespace {

// A picture in one language.
struct ImageRow {
    std::string id;
    std::string langCode;
    std::string name;
    std::string description;
    std::string sourceUrl;
    std::string downloadUrl;
    std::string copyrights;  // lists, as JSON
    std::string thumbnails;
};

// Where one of somebody's pictures is shown.
struct Link {
    // The number of a SkyObjectMediaType or a CalendarEventMediaType, depending on the table: 3 is
    // Hint for an object but Scheme for an event. Reordering either enum would change the meaning
    // of rows already stored.
    int mediaType = 0;
    std::string mediaId;

    // Both fields count: a picture shown in the info card and in the gallery has two links, but
    // one entry in Album::contents.
    friend bool operator==(const Link&, const Link&) = default;
};

}  // namespace

namespace SQLite {

template <>
Table Describe(const ImageRow& row) {
    return {"image",
            {{"id", row.id},
             {"langCode", row.langCode},
             {"name", row.name},
             {"description", row.description},
             {"sourceUrl", row.sourceUrl},
             {"downloadUrl", row.downloadUrl},
             {"copyrights", row.copyrights},
             {"thumbnails", row.thumbnails}}};
}

template <>
Table Describe(const Link& row) {
    // No table name, because links come from either of two tables and Album writes the SQL for
    // them itself.
    return {"", {{"mediaType", row.mediaType}, {"mediaId", row.mediaId}}};
}

}  // namespace SQLite

namespace Sky {
namespace {

using Service::Media::ImageContent;
using Service::Media::MediaItemContent;

// Null both for no text and for text that cannot be parsed, so a damaged list reads like a missing
// one.
Json Parse(const std::string& list) {
    return list.empty() ? Json() : JsonHelper::ParseToJsonTree(list).value_or(Json());
}

// Null is stored as empty text, which Parse turns back into null.
std::string Dump(const Json& list) {
    return list.is_null() ? std::string() : JsonText(list);
}

ImageContent ToContent(const ImageRow& row) {
    ImageContent content{{row.langCode, row.name, row.description, {}, row.sourceUrl, {}}, row.downloadUrl};
    content.Copyrights = MediaItemContent::ParseCopyrights(Parse(row.copyrights));
    // A list without any good file is none: then the server's next answer replaces it.
    Engine::Log::Guard("MediaDB.ToContent",
                       [&] { content.Thumbnails = MediaItemContent::ParseThumbnails(row.id, Parse(row.thumbnails)); });
    return content;
}

ImageRow ToRow(const std::string& id, const ImageContent& content) {
    return {id,
            content.LangCode.empty() ? "en" : content.LangCode,  // nobody would find one without
            content.Name,
            content.Description,
            content.SourceUrl,
            content.DownloadUrl,
            Dump(MediaItemContent::ToJson(content.Copyrights)),
            Dump(MediaItemContent::ToJson(content.Thumbnails))};
}

// All pictures of one object or event: the rows of its table with these values in the columns.
class Album {
public:
    // Columns, question marks and owner values must agree in number and order: two of each here,
    // one of each for an event.
    Album(SQLite::SQLiteConnection& connection, SkyObjectKey object)
        : connection_(connection),
          table_("object_media"),
          columns_("objectType, objectId"),
          places_("?, ?"),
          owner_{SQLite::ToValue(object.first), object.second} {}
    Album(SQLite::SQLiteConnection& connection, const std::string& eventId)
        : connection_(connection), table_("event_media"), columns_("eventId"), places_("?"), owner_{eventId} {}

    // Comes before Replace, which compares with the links and contents found here; without it
    // every picture would look new and no old link would go.
    void Read(const std::string& language) {
        const std::string links = " FROM " + table_ + " WHERE (" + columns_ + ") = (" + places_ + ")";
        // Values are bound in the order of the question marks: the owner's first, for the inner
        // query, then the language.
        for (const ImageRow& row : connection_.Query<ImageRow>(
                 "SELECT * FROM image WHERE id IN (SELECT mediaId" + links + ") AND langCode IN (?, 'en')",
                 With({language}))) {
            // The rows come in no fixed order. Asked for "de", an English row that comes first is
            // taken and later gives way to the German one; if the German row came first, the
            // English one is passed over.
            const auto [found, isFirst] = contents.try_emplace(row.id);
            if (isFirst || found->second.LangCode != language) found->second = ToContent(row);
        }
        this->links = connection_.Query<Link>("SELECT mediaType, mediaId" + links + " ORDER BY rowid", owner_);
        // Drops links whose picture has no row in the language or in English, so that each
        // remaining link has contents. Replace does not see the dropped ones either, so its
        // deletions pass them by.
        std::erase_if(this->links, [&](const Link& link) { return !contents.contains(link.mediaId); });
    }

    // Whether that changed anything.
    bool Replace(const std::vector<std::pair<Link, const ImageContent*>>& wanted) {
        // The members links and contents keep what Read found, whatever is written below, so a
        // second Replace would need a new Read.
        bool isChanged = false;
        for (const auto& [link, content] : wanted) {
            const auto stored = contents.find(link.mediaId);
            // What is stored may be the English row, as contents holds one language for each
            // picture. The new row is written under the language of the wanted content.
            if (stored == contents.end() || stored->second != *content) {
                connection_.InsertOrReplace(ToRow(link.mediaId, *content));
                isChanged = true;
            }
            // A link that exists already is not written again, so it keeps its rowid and with it
            // its place in the order that Read gives.
            if (std::ranges::count(links, link) > 0) continue;
            Execute("INSERT OR REPLACE INTO " + table_ + " (" + columns_ + ", mediaType, mediaId) VALUES (" + places_ +
                        ", ?, ?)",
                    link);
            isChanged = true;
        }
        for (const Link& link : links) {
            if (std::ranges::count(wanted, link, &std::pair<Link, const ImageContent*>::first) > 0) continue;
            // Only the link goes. The row in image stays, since another owner may show the same
            // picture.
            Execute("DELETE FROM " + table_ + " WHERE (" + columns_ + ", mediaType, mediaId) = (" + places_ + ", ?, ?)",
                    link);
            isChanged = true;
        }
        return isChanged;
    }

    std::vector<Link> links;
    std::map<std::string, ImageContent> contents;  // by the id of the picture

private:
    void Execute(const std::string& sql, const Link& link) {
        connection_.Execute(sql, With({link.mediaType, link.mediaId}));
    }
    std::vector<SQLite::Value> With(std::initializer_list<SQLite::Value> more) const {
        std::vector<SQLite::Value> all = owner_;
        all.insert(all.end(), more);
        return all;
    }

    SQLite::SQLiteConnection& connection_;
    std::string table_;
    std::string columns_;
    std::string places_;
    std::vector<SQLite::Value> owner_;
};

template <class Type, class Owner>
MediaDB::Images<Type> Get(ShippedDatabase& database, const Owner& owner, const std::string& language) {
    MediaDB::Images<Type> images;
    if (language.empty()) return images;
    Album album(database.Get(), owner);
    album.Read(language);
    for (const auto& [type, id] : album.links) {
        // at() finds an entry for each link because Read has dropped those without one. Within a
        // type, the pictures keep the order of the links.
        images[static_cast<Type>(type)].push_back({.Id = id, .Content = album.contents.at(id)});
    }
    return images;
}

template <class Type, class Owner>
bool Update(ShippedDatabase& database, const Owner& owner, const std::string& language,
            const MediaDB::Images<Type>& media) {
    if (language.empty()) return false;
    std::vector<std::pair<Link, const ImageContent*>> wanted;
    for (const auto& [type, images] : media) {
        for (const MediaDB::Image& image : images) {
            // The pointers lead into media, which outlives this call's use of them. An image
            // without content is not wanted, so a link it had is deleted.
            if (image.Content) wanted.emplace_back(Link{static_cast<int>(type), image.Id}, &*image.Content);
        }
    }
    bool isChanged = false;
    SQLite::SQLiteConnection& connection = database.Get();
    // Reading inside the transaction makes the comparison hold for the state that is changed. An
    // empty media is no special case: nothing is wanted, so all links that Read found are deleted.
    connection.RunInTransaction([&] {
        Album album(connection, owner);
        album.Read(language);
        isChanged = album.Replace(wanted);
    });
    return isChanged;
}

}  // namespace

MediaDB::Images<SkyObjectMediaType> MediaDB::GetMedia(SkyObjectKey object, const std::string& language) {
    return Get<SkyObjectMediaType>(database_, object, language);
}

MediaDB::Images<CalendarEventMediaType> MediaDB::GetMedia(const std::string& eventId, const std::string& language) {
    return Get<CalendarEventMediaType>(database_, eventId, language);
}

bool MediaDB::UpdateMedia(SkyObjectKey object, const std::string& language, const Images<SkyObjectMediaType>& media) {
    return Update(database_, object, language, media);
}

bool MediaDB::UpdateMedia(const std::string& eventId, const std::string& language,
                          const Images<CalendarEventMediaType>& media) {
    // Without an id there is no owner to file the pictures under, so the database is not touched.
    return !eventId.empty() && Update(database_, eventId, language, media);
}

}  // namespace Sky
}  // namespace Tovu
