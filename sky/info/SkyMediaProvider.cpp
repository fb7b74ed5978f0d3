/*
 * Fetches pictures of sky objects and calendar events, first from the local MediaDB and then by a
 * GraphQL query. The public overloads turn their key into query variables and meet in Request,
 * which hands over what MediaDB has and posts the query. The answer comes back to Take, which
 * parses it kind by kind, stores it and passes it to HandOver if the store reports a change. Wire
 * holds what differs between objects and events, so the templates are written once. The lists of
 * kinds steer both the query and the handing over, so they must be filled before a request.
 */
#include "sky/info/SkyMediaProvider.h"

#include <fmt/format.h>
#include <nlohmann/json.hpp>

#include <optional>
#include <stdexcept>
#include <utility>

#include "common/foundation/basics/Json.h"
#include "common/services/media/MediaQueryDetails.h"
#include "common/services/server/QueryPool.h"
#include "engine/base/Global.h"
#include "engine/base/Log.h"
#include "sky/catalog/records/EnumNames.h"
#include "sky/catalog/records/JsonHelper.h"

namespace Tovu::Sky {

using Engine::Global;
using Service::Core::GraphQL::QueryRequest;

namespace {

// What the server calls the two questions, their parts and the kinds of pictures.
template <class Type>
struct Wire;
template <>
struct Wire<SkyObjectMediaType> {
    static constexpr const char* operation = "getSkyObjectMediaItems";
    static constexpr const char* field = "skyObject";
    static constexpr const char* variables = "$typename: SkyObjectTypename!,\n\t\t\t\t$id: SkyObjectID!";
    static constexpr const char* arguments = "typename: $typename, id: $id";
    // TagOf picks from this list by the number of the enum value, so the order here must be that
    // of the enum. Index 1 gives "gallery" and thus the field "galleryMediaItems".
    static constexpr const char* kinds[] = {"infoCard", "gallery", "banner", "hint", "vt"};
};
template <>
struct Wire<CalendarEventMediaType> {
    static constexpr const char* operation = "getCalendarEventMediaItems";
    static constexpr const char* field = "event";
    static constexpr const char* variables = "$id: EventID!";
    static constexpr const char* arguments = "id: $id";
    static constexpr const char* kinds[] = {"infoCard", "duskmere", "infoGallery", "scheme", "hint", "vt"};
};

template <class Type>
std::string TagOf(Type type) {
    return std::string(Wire<Type>::kinds[static_cast<std::size_t>(type)]) + "MediaItems";
}

// Byte for byte as the server knows it.
template <class Type>
std::string QueryText(const std::vector<Type>& types) {
    std::string kinds;
    // Each kind becomes a field of its own that shares one fragment. With no kinds the query asks
    // for the id alone.
    for (const Type type : types) kinds += TagOf(type) + " {\n\t\t\t\t...mediaItemFields\n\t\t\t}\n\t\t\t";
    // Doubled braces come out as single ones; the single pairs take the arguments in turn.
    return fmt::format(
        "query {}(\n\t\t\t\t{},\n\t\t\t\t$langCode: LangCode) {{\n\t\t\t\t\t{}({}) {{\n\t\t\t\t\t\tid\n\t\t\t\t\t\t{}\n"
        "\t\t\t\t\t}}\n\t\t\t\t}}\n\t\t\tfragment mediaItemFields on Image {{\n\t\t\t\t{}\n\t\t\t}}",
        Wire<Type>::operation, Wire<Type>::variables, Wire<Type>::field, Wire<Type>::arguments, kinds,
        Service::Media::kMediaItemContentDetails);
}

// Nothing when one of them cannot be used.
std::optional<SkyMediaProvider::Images> ParseMediaItemsNode(const Json& node) {
    SkyMediaProvider::Images images;
    try {
        if (!node.is_array()) throw std::runtime_error("no list");
        // One item that fails to parse discards the whole list, so a kind is taken over complete
        // or not at all.
        for (const auto& item : node) images.push_back(MediaDB::Image::Parse(item));
        return images;
    } catch (const std::exception& error) {
        Engine::Log::Error(std::string("SkyMediaProvider.Parse: ") + error.what());
        return std::nullopt;
    }
}

template <class Type>
auto Only(Type wanted, std::function<void(Type, const SkyMediaProvider::Images&)> completion) {
    // This wrapper is not empty even when the completion is, so the test in HandOver cannot catch
    // that case and it is made here. The query still asks for every listed kind, and a wanted kind
    // that is not listed is not handed over.
    return [=](Type type, const SkyMediaProvider::Images& images) {
        if (type == wanted && completion) completion(type, images);
    };
}

const SkyMediaProvider::States& KnownStates() {
    // The provider keeps a pointer to these states, so they have to outlive it. Without them its
    // default constructor throws.
    const auto* states = Initializer::ServiceInitializer::Instance<SkyMediaProvider::States>();
    return states ? *states : throw std::logic_error("There is nobody to ask for pictures");
}

}  // namespace

SkyMediaProvider::SkyMediaProvider() : SkyMediaProvider(KnownStates()) {}

void SkyMediaProvider::RequestMedia(const SkyObjectKey& skyObject, SkyObjectMediaCompletionHandler completion) {
    const auto& [type, id] = skyObject;
    const std::string_view typeName = EnumNames<SkyObjectType>[static_cast<std::size_t>(type)];
    Request<SkyObjectMediaType>(skyObject,
                                {{"typename", typeName}, {"id", std::to_string(id)}, {"langCode", states_->Language()}},
                                std::move(completion));
}

void SkyMediaProvider::RequestMedia(const std::string& eventId, CalendarEventMediaCompletionHandler completion) {
    // An empty id goes to the server as null, while MediaDB is still asked with the empty string.
    const Json id = eventId.empty() ? Json() : Json(eventId);
    Request<CalendarEventMediaType>(eventId, {{"id", id}, {"langCode", states_->Language()}}, std::move(completion));
}

void SkyMediaProvider::RequestMedia(const SkyObjectKey& skyObject, SkyObjectMediaType mediaType,
                                    SkyObjectMediaCompletionHandler completion) {
    RequestMedia(skyObject, Only(mediaType, std::move(completion)));
}

void SkyMediaProvider::RequestMedia(const std::string& eventId, CalendarEventMediaType mediaType,
                                    CalendarEventMediaCompletionHandler completion) {
    RequestMedia(eventId, Only(mediaType, std::move(completion)));
}

// The two specialisations pick the public list that belongs to the type, so that the shared
// templates need not know its name.
template <>
const std::vector<SkyObjectMediaType>& SkyMediaProvider::Kinds() const {
    return SkyObjectMediaTypes;
}
template <>
const std::vector<CalendarEventMediaType>& SkyMediaProvider::Kinds() const {
    return CalendarEventMediaTypes;
}

template <class Type, class Key>
void SkyMediaProvider::Request(const Key& key, Json variables, std::function<void(Type, const Images&)> completion) {
    // This happens before the query is posted, so the completion may run before RequestMedia has
    // returned.
    Engine::Log::Guard("SkyMediaProvider.RequestMedia",
                       [&] { HandOver(Global<MediaDB>().GetMedia(key, states_->Language()), completion); });
    // The callback owns the provider, the key and the completion until the answer comes. For this
    // the provider must itself be held by a shared_ptr, or shared_from_this throws.
    QueryRequest request(Wire<Type>::operation, QueryText(Kinds<Type>()),
                         [self = shared_from_this(), key, completion](const std::string& tag,
                                                                      QueryRequest::Status status, const Json& answer) {
                             // An answer under another tag or one that is not complete ends here,
                             // and the caller hears nothing of it.
                             if (tag != Wire<Type>::field || status != QueryRequest::Status::Complete) return;
                             Engine::Log::Guard("SkyMediaProvider.RequestMedia",
                                                [&] { self->Take<Type>(key, answer, completion); });
                         });
    request.tags = {Wire<Type>::field};
    Tovu::Service::Core::GraphQL::QueryPool::Post(std::move(request), std::move(variables), *states_);
}

template <class Type, class Key>
void SkyMediaProvider::Take(const Key& key, const Json& answer,
                            const std::function<void(Type, const Images&)>& completion) {
    if (answer.is_null()) return;
    MediaDB::Images<Type> media;
    for (const Type type : Kinds<Type>()) {
        const Json& node = JsonHelper::Member(answer, TagOf(type));
        // A kind that is null or cannot be parsed stays out of the map. An empty list does go in,
        // as a kind without pictures.
        if (node.is_null()) continue;
        if (auto images = ParseMediaItemsNode(node)) media.insert_or_assign(type, *std::move(images));
    }
    if (Global<MediaDB>().UpdateMedia(key, states_->Language(), media)) HandOver(media, completion);
}

template <class Type>
void SkyMediaProvider::HandOver(const MediaDB::Images<Type>& media,
                                const std::function<void(Type, const Images&)>& completion) const {
    if (!completion) return;
    // The order is that of the list, not of the map. The loop runs over the public list itself, so
    // a completion must not change it.
    for (const Type type : Kinds<Type>()) {
        if (const auto found = media.find(type); found != media.end()) completion(type, found->second);
    }
}

}  // namespace Tovu::Sky
