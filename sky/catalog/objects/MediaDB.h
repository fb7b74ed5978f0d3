#pragma once

#include <map>
#include <string>
#include <vector>

#include "common/services/media/MediaItem.h"
#include "sky/catalog/records/Records.h"
#include "sky/catalog/sqlite/ShippedDatabase.h"

namespace Tovu::Sky {

// Where the pictures of an object or an event are shown.
enum class SkyObjectMediaType { InfoCard = 0, Gallery, Banner, Hint, VisibleTonight };
enum class CalendarEventMediaType { InfoCard = 0, Duskmere, InfoGallery, Scheme, Hint, VisibleTonight };

// The pictures that a server showed us: Engine::Global<MediaDB>(). Everything throws when the database fails.
class MediaDB {
public:
    using Image = Service::Media::MediaItem<Service::Media::ImageContent>;
    template <class Type>
    using Images = std::map<Type, std::vector<Image>>;

    // The database that ships with the application.
    MediaDB() : MediaDB(std::string()) {}
    explicit MediaDB(std::string dbPath) : database_("SQLiteMediaDB", "media", std::move(dbPath)) {}

    // In the language, or else in English; those that speak neither are left out.
    Images<SkyObjectMediaType> GetMedia(SkyObjectKey object, const std::string& language);
    Images<CalendarEventMediaType> GetMedia(const std::string& eventId, const std::string& language);

    // Puts a server's answer in the place of all that the object had. Whether that changed anything.
    bool UpdateMedia(SkyObjectKey object, const std::string& language, const Images<SkyObjectMediaType>& media);
    bool UpdateMedia(const std::string& eventId, const std::string& language,
                     const Images<CalendarEventMediaType>& media);

private:
    ShippedDatabase database_;
};

}  // namespace Tovu::Sky
