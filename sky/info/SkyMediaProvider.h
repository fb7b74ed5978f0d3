#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "common/foundation/basics/Json.h"
#include "common/foundation/startup/ServiceInitializer.h"
#include "common/services/server/ServiceStates.h"
#include "sky/catalog/objects/MediaDB.h"

namespace Tovu::Sky {

// The pictures of objects and events, from the maker's server:
//
//   provider->SkyObjectMediaTypes = {SkyObjectMediaType::InfoCard, SkyObjectMediaType::Gallery};
//   provider->RequestMedia({SkyObjectType::Planet, 4}, [](SkyObjectMediaType type, const auto& images) { ... });
//
// What is known is handed over at once, one call for each kind of picture, and once more when the server's answer
// changed anything. All happens on the main thread.
class SkyMediaProvider : public Initializer::Service, public std::enable_shared_from_this<SkyMediaProvider> {
public:
    using States = Tovu::Service::Core::IBaseServiceStates;
    using Images = std::vector<MediaDB::Image>;
    using SkyObjectMediaCompletionHandler = std::function<void(SkyObjectMediaType type, const Images& media)>;
    using CalendarEventMediaCompletionHandler = std::function<void(CalendarEventMediaType type, const Images& media)>;

    // Asks the server that start-up knows.
    SkyMediaProvider();
    explicit SkyMediaProvider(const States& states) : states_(&states) {}

    // The kinds that requests ask for, in the order in which they are handed over; none at first.
    std::vector<SkyObjectMediaType> SkyObjectMediaTypes;
    std::vector<CalendarEventMediaType> CalendarEventMediaTypes;

    void RequestMedia(const SkyObjectKey& skyObject, SkyObjectMediaCompletionHandler completion);
    void RequestMedia(const std::string& eventId, CalendarEventMediaCompletionHandler completion);
    // Hands only one of the kinds over.
    void RequestMedia(const SkyObjectKey& skyObject, SkyObjectMediaType mediaType,
                      SkyObjectMediaCompletionHandler completion);
    void RequestMedia(const std::string& eventId, CalendarEventMediaType mediaType,
                      CalendarEventMediaCompletionHandler completion);

private:
    template <class Type>
    const std::vector<Type>& Kinds() const;
    template <class Type, class Key>
    void Request(const Key& key, Json variables, std::function<void(Type, const Images&)> completion);
    template <class Type, class Key>
    void Take(const Key& key, const Json& answer, const std::function<void(Type, const Images&)>& completion);
    template <class Type>
    void HandOver(const MediaDB::Images<Type>& media, const std::function<void(Type, const Images&)>& completion) const;

    const States* states_;
};

}  // namespace Tovu::Sky
