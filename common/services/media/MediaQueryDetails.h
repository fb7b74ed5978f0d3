#pragma once

#include <string_view>

// What queries for pictures and videos have in common. Servers know a query by the hash of its text, so that every
// blank and every tab of these counts.
namespace Tovu::Service::Media {

// Id and content of a picture; goes inside its braces. The query has a variable $langCode.
inline constexpr std::string_view kMediaItemContentDetails = R"(id
        content (langCode: $langCode) {
          langCode
          name
          description
          sourceUrl
          downloadUrl
          copyrights {
            author
            url
          }
          thumbnails {
            fileName
            etag
            width
            height
            length
            contentType
          }
        })";

// Stands behind a query that asks for "...mediaFile".
inline constexpr std::string_view kMediaFileFragment = R"(
			fragment mediaFile on MediaFile {
				fileName
				etag
				width
				height
				length
				contentType
			}
		)";

}  // namespace Tovu::Service::Media
