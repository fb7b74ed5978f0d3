/*
 * Builds the texts of three news queries. The page of the feed and the single article share one
 * list of fields, put in where a tag stands, so that both ask for items of the same shape. The
 * third stands alone and asks only for title and text.
 */
#include "common/content/news/NewsFeedQueryDetails.h"

#include "common/foundation/basics/Extensions.h"

namespace Tovu::Service::NewsFeed {
namespace {

constexpr const char* kSingleNewsTag = "SingleNewsData";
// Each query that takes these fields in must declare $langCode and $appTags, as they are used
// here. The blank after the id of the actions is part of the text.
constexpr const char* kSingleNewsData = R"(
						id
						date
						shareUrl (langCode: $langCode)
						tags
						events {
							id
							eventType
							startDate
							endDate
							skyObjects {
								__typename
								id
							}
						}
						skyObjects {
							__typename
							id
						}
						copyright
						{
							author
							url
						}
						actions (appTags: $appTags)
						{
							id 
							title (langCode: $langCode)
							iconName
							url
						}
						content (langCode: $langCode) {
							title
							preview
							text
							auto
							readingTime
							tocHeader
						}
						image {
							id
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
							}
						})";

}  // namespace

std::string NewsFeedQueryDetails::NewsFeedDetails() {
    // $after has no exclamation mark, so it may be null: one text can serve the first page and the
    // later ones.
    return Replace(R"(
		query newsFeed ($langCode: LangCode, $after: NewsCursor, $appTags: [String!]){
			newsFeed(after: $after) {
				totalCount
				offset
				edges {
					cursor
					node {
						SingleNewsData
					}
				}
			}
		})",
                   kSingleNewsTag, kSingleNewsData);
}

std::string NewsFeedQueryDetails::SingleNewsDetails() {
    return Replace(R"(
		query singleNews ($id: NewsID!, $langCode: LangCode, $appTags: [String!]){
			news(id: $id) {
				SingleNewsData
			}
		}
		)",
                   kSingleNewsTag, kSingleNewsData);
}

std::string NewsFeedQueryDetails::NewsDetails() {
    // Names no language, unlike the shared fields.
    return R"(
		query news ($id: NewsID!){
			news(id: $id) {
				content {
					title
					text
				}
			}
		})";
}

}  // namespace Tovu::Service::NewsFeed
