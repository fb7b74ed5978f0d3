/*
 * Builds one GraphQL question about satellites out of parts and delivers the answers. Categories,
 * Satellite, Satellites, CategorySatellites and Search each keep a completion and add a tag with
 * its variables; then Post asks the server, or Local reads the cache. Both ways lead to Answer,
 * which picks the handler by tag. Satellites in an answer go through TakeSatellites, which also
 * merges them into the store of sky objects when there is one.
 */
#include "sky/catalog/feeds/SatelliteRequest.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>

#include "common/foundation/basics/Extensions.h"
#include "common/foundation/basics/Json.h"
#include "common/foundation/startup/ServiceInitializer.h"
#include "common/services/server/QueryPool.h"
#include "engine/base/Log.h"
#include "engine/files/Files.h"
#include "engine/files/Folders.h"
#include "sky/catalog/feeds/JsonBytes.h"
#include "sky/catalog/feeds/ServerObjectReader.h"
#include "sky/catalog/feeds/ServerQuestion.h"
#include "sky/catalog/feeds/SkyObjectsQueries.h"
#include "sky/catalog/objects/SkyObjectsDataProvider.h"
#include "sky/catalog/records/JsonHelper.h"
#include "sky/model/satellites/Convert.h"

namespace Tovu::Sky::Satellites {
namespace {

namespace Files = Engine::Files;
using JsonHelper::Member;
using Service::Core::GraphQL::QueryRequest;

// Also the tag under which Post hears that the request as a whole has failed, so no part may bear
// this name.
constexpr const char* kOperation = "satelliteRequest";
// These two share a folder with the files named after categories, which is why IsFileName refuses
// both names.
constexpr const char* kCategoriesFile = "Categories.json";
constexpr const char* kListFile = "list.json";

// The parts of the question, byte for byte as the server knows them.
struct Part {
    // Both the key of the part and the name under which its answer comes back to Answer.
    std::string_view tag;
    // The word satelliteData is a placeholder, which Schema replaces with the list of fields.
    std::string_view text;
};
constexpr Part kParts[] = {
    {"satellite", R"(
			satellite(id: $id) {
				satelliteData
			}
		)"},
    {"satellites", R"(
			satellites(ids: $ids) {
				satelliteData
			}
		)"},
    {"satelliteCategory", R"(
			satelliteCategory(id: $categoryId) {
				content(langCode: $langCode) {
					name
				}
				id
				satellites (after: $satelliteInCategoryAfter) {
					totalCount
					edges {
						cursor
						node {
							satelliteData
						}
					}
				}
			}
		)"},
    {"searchSatellite", R"(
			searchSatellite(key: $searchKey, bookmark: $searchBookmark) {
				bookmark
				satellites {
					satelliteData
				}
			}
		)"},
    {"satelliteMasterCategories", R"(
			satelliteMasterCategories {
				id
				content(langCode: $langCode) {
					name
				}
				categories {
					id
					content(langCode: $langCode) {
						name
					}
					satellites {
						totalCount
					}
				}
			}
		)"},
};

// Schema looks up every variable here without checking that it was found, so a variable newly
// passed to Add needs an entry.
constexpr std::pair<std::string_view, std::string_view> kVariableTypes[] = {
    {"langCode", "LangCode"},
    {"id", "SatelliteID!"},
    {"ids", "[SatelliteID!]!"},
    {"categoryId", "SatelliteCategoryID!"},
    {"satelliteInCategoryAfter", "SatelliteCursor"},
    {"searchKey", "String!"},
    {"searchBookmark", "String"},
};

// Pads with zeros to five digits: 694 becomes "00694", while 123456 stays as it is.
std::string PaddedId(int id) {
    return fmt::format("{:0>5}", id);
}

// An empty file name gives the folder itself, which Save uses to create it.
std::string PathOf(const std::string& file) {
    return Files::Join(Engine::Global<Engine::Folders>().TemporaryCache(), "satellites_v2/" + file);
}

// A server names the categories; only what is one plain name, and no other file of the cache, becomes a file.
bool IsFileName(const std::string& id) {
    // The cast matters for names beyond ASCII: where char is signed, their bytes are negative and
    // would count as control characters.
    const auto isPlain = [](char c) { return static_cast<unsigned char>(c) >= ' ' && c != '/' && c != '\\'; };
    return !id.empty() && id[0] != '.' && std::ranges::all_of(id, isPlain) && id != kCategoriesFile && id != kListFile;
}

std::string TextOf(const Json& node, const char* name) {
    return JsonHelper::ParseString(Member(node, name)).value_or("");
}

void LogUnreadable(const char* operation, const char* what, const Json& node) {
    Engine::Log::Error(fmt::format("SatelliteRequest.{}: can't parse: {} json: {}", operation, what, JsonText(node)));
}

// None for what has no name of its own.
std::shared_ptr<Category> ParseCategory(const Json& node) {
    // Without an id the category is dropped together with everything below it, and its parent
    // counts it as invalid.
    const std::string id = TextOf(node, "id");
    if (id.empty()) {
        LogUnreadable("ParseCategory", "no id", node);
        return nullptr;
    }
    const int totalCount = JsonHelper::ParseInt(Member(Member(node, "satellites"), "totalCount")).value_or(0);
    auto category = std::make_shared<Category>(id, TextOf(Member(node, "content"), "name"), totalCount);
    const Json& parts = Member(node, "categories");
    if (!parts.is_array()) return category;
    for (const Json& part : parts) {
        if (auto subCategory = ParseCategory(part)) category->SubCategories.push_back(std::move(subCategory));
    }
    // Of 5 parts with 4 readable ones, 1 is invalid.
    category->InvalidCount = static_cast<int>(parts.size() - category->SubCategories.size());
    return category;
}

}  // namespace

Request& Request::Categories(CategoriesLoadedCompletionHandler completion) {
    categoriesLoaded_ = std::move(completion);
    return Add("satelliteMasterCategories", {{"langCode", states_->Language()}});
}

Request& Request::Satellite(int id, SatelliteLoadedCompletionHandler completion) {
    satelliteLoaded_ = std::move(completion);
    return Add("satellite", {{"id", PaddedId(id)}});
}

Request& Request::Satellites(const std::vector<int>& ids, SatellitesLoadedCompletionHandler completion) {
    satellitesLoaded_ = std::move(completion);
    Json padded = Json::array();
    // The server gets the ids as padded texts, as in Satellite.
    for (const int id : ids) padded.push_back(PaddedId(id));
    return Add("satellites", {{"ids", padded}});
}

Request& Request::CategorySatellites(const std::string& categoryId, const std::string& cursor,
                                     CategoryLoadedCompletionHandler completion) {
    categoryLoaded_ = std::move(completion);
    // An empty cursor is sent as null and asks for the first page; AnswerCategory tests for this
    // null before it saves.
    return Add("satelliteCategory", {{"langCode", states_->Language()},
                                     {"categoryId", categoryId},
                                     {"satelliteInCategoryAfter", ServerQuestion::TextOrNull(cursor)}});
}

Request& Request::Search(const std::string& key, const std::string& bookmark, SearchEndedCompletionHandler completion) {
    searchEnded_ = std::move(completion);
    return Add("searchSatellite", {{"searchKey", key}, {"searchBookmark", ServerQuestion::TextOrNull(bookmark)}});
}

Request& Request::Add(const std::string& tag, std::initializer_list<std::pair<const char*, Json>> variables) {
    // Each tag is asked for once, and variables are shared by name: langCode serves two parts, and
    // a later value replaces an earlier one.
    if (std::ranges::find(tags_, tag) == tags_.end()) tags_.push_back(tag);
    for (const auto& [name, value] : variables) variables_[name] = value;
    return *this;
}

// Satellite(694) alone gives "query satelliteRequest($id: SatelliteID!) { ... }"; the value
// "00694" travels separately, in the variables.
std::string Request::Schema() const {
    std::string variables;
    for (const auto& [name, value] : variables_.items()) {
        const auto type =
            std::ranges::find(kVariableTypes, name, &std::pair<std::string_view, std::string_view>::first);
        variables += fmt::format("{}${}: {}", variables.empty() ? "" : ", ", name, type->second);
    }
    std::string text;
    for (const std::string& tag : tags_) {
        // The tag has to be one of kParts, as the result is used unchecked.
        const std::string_view part = std::ranges::find(kParts, tag, &Part::tag)->text;
        text += Replace(std::string(part), "satelliteData", SkyObjectsQueries::SatelliteFields()) + "\n";
    }
    return "query " + std::string(kOperation) + "(" + variables + ") { " + text + " }";
}

void Request::Post(Cache cache) {
    // Set before the copy below is made, because it is the copy that saves the answers.
    cache_ = cache;
    QueryRequest request(kOperation, Schema(),
                         [answer = *this](const std::string& tag, Status status, const Json& node) {
                             if (tag == kOperation) return answer.Fail();
                             // A part that isn't complete is answered with null, which the
                             // handlers take as a failure.
                             answer.Answer(tag, status == Status::Complete ? &node : nullptr);
                         });
    request.tags = tags_;
    Service::Core::GraphQL::QueryPool::Post(std::move(request), variables_, *states_);
}

void Request::Local() {
    const auto answer = [this](const std::string& tag, const std::string& file) {
        const auto bytes = Files::Read(PathOf(file));
        // Without a cached file the completion is not called at all, and neither is it for a
        // damaged one, which is only logged.
        if (!bytes) return;
        if (const auto node = JsonBytes::Read(*bytes)) return Answer(tag, &*node);
        Engine::Log::Error("SatelliteRequest.Local: can't load: " + file);
    };
    // Empty when no category was asked for, which IsFileName refuses.
    const std::string category = TextOf(variables_, "categoryId");
    if (categoriesLoaded_) answer("satelliteMasterCategories", kCategoriesFile);
    if (categoryLoaded_ && IsFileName(category)) answer("satelliteCategory", category);
    if (satellitesLoaded_) answer("satellites", kListFile);
}

// The categories that are known still hold.
void Request::Fail() const {
    for (const std::string& tag : tags_) {
        // Every other completion is called with nothing, so its caller learns of the failure; that
        // of the categories is not called.
        if (tag != "satelliteMasterCategories") Answer(tag, nullptr);
    }
}

// A null node stands for a failure and gives the completion no list, which differs from an empty
// list.
void Request::Answer(const std::string& tag, const Json* node) const {
    if (tag == "satelliteMasterCategories") AnswerCategories(node);
    if (tag == "satelliteCategory") AnswerCategory(node);
    if (tag == "satellites") {
        const SatelliteList satellites = node ? TakeSatellites(*node) : std::nullopt;
        // The server's node is saved as it came, so Local can send it down the same path later.
        if (satellites) Save(kListFile, *node);
        satellitesLoaded_(satellites);
    }
    if (tag == "satellite") {
        // Wrapped in a list so that a single satellite takes the same way as many; null is
        // reported if it can't be read.
        const SatelliteList satellites = node ? TakeSatellites(Json::array({*node})) : std::nullopt;
        satelliteLoaded_(satellites && !satellites->empty() ? satellites->front() : nullptr);
    }
    if (tag == "searchSatellite") {
        const SatelliteList satellites = node ? TakeSatellites(Member(*node, "satellites")) : std::nullopt;
        // The key comes from the question, because the answer doesn't repeat it.
        searchEnded_(TextOf(variables_, "searchKey"), node ? TextOf(*node, "bookmark") : "", satellites);
    }
}

void Request::AnswerCategories(const Json* node) const {
    std::vector<CategoryPtr> categories;
    if (node && node->is_array()) {
        for (const Json& element : *node) {
            if (auto category = ParseCategory(element)) categories.push_back(std::move(category));
        }
        Save(kCategoriesFile, *node);
    } else if (node) {
        LogUnreadable("ParseCategoriesResponse", "no list", *node);
    }
    categoriesLoaded_(std::move(categories));
}

void Request::AnswerCategory(const Json* node) const {
    const std::string id = TextOf(variables_, "categoryId");
    // The category handed out with a failure knows only its id; the missing list tells the caller
    // not to use the rest.
    if (!node) return categoryLoaded_(std::make_shared<Category>(id), std::nullopt);
    const Json& list = Member(*node, "satellites");
    const Json& edges = Member(list, "edges");
    if (!edges.is_array()) {
        LogUnreadable("ParseCategoryResponse", "no list", *node);
        return categoryLoaded_(std::make_shared<Category>(id), std::nullopt);
    }
    auto category = std::make_shared<Category>(id, TextOf(Member(*node, "content"), "name"), 0);
    // An empty page is a success with nothing in it. It returns before saving, so a cached page is
    // not overwritten.
    if (edges.empty()) return categoryLoaded_(category, std::vector<SatellitePtr>());

    Json nodes = Json::array();
    for (const Json& edge : edges) {
        nodes.push_back(Member(edge, "node"));
        // Overwritten by each edge, so the cursor of the last one remains, behind which the next
        // page begins.
        category->Cursor = TextOf(edge, "cursor");
    }
    const SatelliteList satellites = TakeSatellites(nodes);
    for (const SatellitePtr& satellite : *satellites) category->AddOrReplace(satellite);
    category->TotalCount = JsonHelper::ParseInt(Member(list, "totalCount")).value_or(0);
    // Of 100 edges with 97 usable satellites, 3 are invalid.
    category->InvalidCount = static_cast<int>(edges.size() - satellites->size());
    // Only the first page is kept: there is one file for each category, and a later page would
    // replace the beginning.
    if (variables_["satelliteInCategoryAfter"].is_null() && IsFileName(id)) Save(id, *node);
    categoryLoaded_(category, satellites);
}

Request::SatelliteList Request::TakeSatellites(const Json& list) const {
    // Only something that is no list gives nothing; a list without a usable satellite gives an
    // empty one.
    if (!list.is_array()) return std::nullopt;
    std::vector<Data::AnyObject> records;
    for (const Json& node : list) {
        auto record = ServerObjectReader::ParseSkyObject(node);
        // Records of other kinds and unreadable nodes are skipped one by one, without failing the
        // list.
        if (record && std::holds_alternative<Data::Satellite>(*record)) records.push_back(*std::move(record));
    }
    // The store gets the records as parsed, including those that can't be converted below.
    if (auto* store = Initializer::ServiceInitializer::Instance<SkyObjectsDataProvider>()) store->Merge(records);
    std::vector<SatellitePtr> satellites;
    for (const Data::AnyObject& record : records) {
        // The parent object and the valid period come from whoever made the request; a record that
        // yields no satellite is left out.
        if (auto satellite = Data::Convert(std::get<Data::Satellite>(record), earth_, validPeriod_)) {
            satellites.push_back(std::move(satellite));
        }
    }
    return satellites;
}

void Request::Save(const std::string& file, const Json& node) const {
    if (cache_ == Cache::Ignore) return;
    const std::string path = PathOf(file);
    Files::MakeFolder(PathOf(""));
    // A failed write is only logged, since the answer is delivered whether or not it could be
    // cached.
    if (!Files::Write(path, JsonBytes::Write(node), Files::Flush::Start)) {
        Engine::Log::Error("SatelliteRequest.Save: can't save: " + file);
    }
}

}  // namespace Tovu::Sky::Satellites
