/*
 * Answers questions about a catalogue object in words, as a pure interface that a service
 * implements and callers reach by its type. The key, a pair of kind and number, is enough for the
 * naming and classifying questions, so callers need no live object there. GetValueForKey also
 * depends on the moment and the place, so it takes the date, the object, the Sun and the navigator
 * too. Texts are returned by value, so a caller may keep an answer.
 */
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "astronomy/mechanics/time/AstroDate.h"
#include "sky/catalog/records/Records.h"
#include "sky/model/fixed/DeepSpaceObject.h"

namespace Tovu::Sky {

// Everything that is said about an object of the catalogue, in words:
//
//   auto* texts = ServiceInitializer::Instance<ISkyObjectsInfoProvider>();
//   texts->GetTitle(KeyOf(*object));
//   texts->GetValueForKey(KeyOf(*object), "ALT", date, object, sun, navigator);
//
// Any thread may ask. What does not apply to an object, or is not known, is empty.
class ISkyObjectsInfoProvider {
public:
    using Texts = std::vector<std::string>;

    virtual ~ISkyObjectsInfoProvider() = default;

    virtual Texts GetTags(const SkyObjectKey& skyObject) = 0;
    virtual std::string GetMainTag(const SkyObjectKey& skyObject) = 0;
    virtual std::string GetGalleryTag(const SkyObjectKey& skyObject) = 0;
    virtual std::string GetAnalyticsTag(const SkyObjectKey& skyObject) = 0;
    virtual std::string GetName(const SkyObjectKey& skyObject) = 0;
    virtual std::string GetTitle(const SkyObjectKey& skyObject) = 0;
    virtual std::string GetShortTitle(const SkyObjectKey& skyObject) = 0;
    virtual std::string GetComment(const SkyObjectKey& skyObject) = 0;
    virtual std::string GetEnglishTitle(const SkyObjectKey& skyObject) = 0;
    virtual Texts GetAlternativeNames(const SkyObjectKey& skyObject) = 0;
    virtual Texts GetSpecialNames(const SkyObjectKey& skyObject) = 0;
    virtual Texts GetLocalizedTypes(const SkyObjectKey& skyObject) = 0;
    virtual Texts GetEnglishTypes(const SkyObjectKey& skyObject) = 0;
    virtual std::string GetFiguresKind(const SkyObjectKey& skyObject) = 0;
    virtual std::string GetInfographicsKind(const SkyObjectKey& skyObject) = 0;
    virtual Texts GetFactsIdentifiers(const SkyObjectKey& skyObject) = 0;
    // A bool has no empty state, so a caller cannot tell a plain no from an answer that is not
    // known.
    virtual bool GetAtlasAvailability(const SkyObjectKey& skyObject) = 0;
    // The key and thisSkyObject have to name the same object, as in the example above: the
    // signature does not tie them together.
    virtual std::string GetValueForKey(const SkyObjectKey& skyObject, const std::string& key,
                                       const Astronomy::AstroDate& date, const SkyObject& thisSkyObject,
                                       const SkyObject& sun, const INavigator& navigator) = 0;

    // Of stars and deep-sky objects.
    virtual std::string GetCatalogName(const SkyObjectKey& skyObject) = 0;
    virtual Texts GetCatalogNames(const SkyObjectKey& skyObject) = 0;
    virtual std::string GetOtherCatalog(const SkyObjectKey& skyObject) = 0;
    // Takes a bare number because the kind is implied, so a caller must first know that it has a
    // deep-sky object.
    virtual std::optional<DeepSpaceObject::GlobalType> GetGlobalDeepSpaceObjectType(int id) = 0;
    virtual bool GetIsMoon(const SkyObjectKey& skyObject) = 0;
    // Of satellites.
    virtual std::string GetFullName(const SkyObjectKey& skyObject) = 0;
};

}  // namespace Tovu::Sky
