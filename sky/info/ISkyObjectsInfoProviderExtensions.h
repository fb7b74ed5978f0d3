/*
 * Lets callers put the provider's questions with pointers to a provider and an object, either of
 * which may be null. The template About wraps one member function of the provider: it checks both
 * pointers, derives the key from the object and passes the question on. Each constant below is
 * About for one question, while GetValueForKey is written out because it takes more than a key.
 */
#pragma once

#include "sky/model/frames/SkyObject.h"
#include "sky/model/registry/ISkyObjectsInfoProvider.h"

// The questions of ISkyObjectsInfoProvider about an object at hand. A missing provider or object gives an empty answer.
//
//   ISkyObjectsInfoProviderExtensions::GetTitle(texts, mars.get())
namespace Tovu::Sky::ISkyObjectsInfoProviderExtensions {

// Question must be a member function that is not overloaded, or its address could not be deduced.
// Its result has to be a value with a default constructor, as Answer() stands in when a pointer is
// null.
template <auto Question>
constexpr auto About = [](ISkyObjectsInfoProvider* provider, const SkyObject* skyObject) {
    using Answer = decltype((provider->*Question)(KeyOf(*skyObject)));
    // The decltype above is never evaluated, so the pointers are first followed here, after the
    // check.
    return provider && skyObject ? (provider->*Question)(KeyOf(*skyObject)) : Answer();
};

using Provider = ISkyObjectsInfoProvider;
inline constexpr auto GetTags = About<&Provider::GetTags>;
inline constexpr auto GetMainTag = About<&Provider::GetMainTag>;
inline constexpr auto GetGalleryTag = About<&Provider::GetGalleryTag>;
inline constexpr auto GetAnalyticsTag = About<&Provider::GetAnalyticsTag>;
inline constexpr auto GetName = About<&Provider::GetName>;
inline constexpr auto GetTitle = About<&Provider::GetTitle>;
inline constexpr auto GetShortTitle = About<&Provider::GetShortTitle>;
inline constexpr auto GetComment = About<&Provider::GetComment>;
inline constexpr auto GetEnglishTitle = About<&Provider::GetEnglishTitle>;
inline constexpr auto GetAlternativeNames = About<&Provider::GetAlternativeNames>;
inline constexpr auto GetSpecialNames = About<&Provider::GetSpecialNames>;
inline constexpr auto GetLocalizedTypes = About<&Provider::GetLocalizedTypes>;
inline constexpr auto GetEnglishTypes = About<&Provider::GetEnglishTypes>;
inline constexpr auto GetFiguresKind = About<&Provider::GetFiguresKind>;
inline constexpr auto GetInfographicsKind = About<&Provider::GetInfographicsKind>;
inline constexpr auto GetFactsIdentifiers = About<&Provider::GetFactsIdentifiers>;
inline constexpr auto GetAtlasAvailability = About<&Provider::GetAtlasAvailability>;
inline constexpr auto GetCatalogName = About<&Provider::GetCatalogName>;
inline constexpr auto GetCatalogNames = About<&Provider::GetCatalogNames>;
inline constexpr auto GetOtherCatalog = About<&Provider::GetOtherCatalog>;
// A null provider or object also gives false, so false alone does not prove that the object was
// asked about.
inline constexpr auto GetIsMoon = About<&Provider::GetIsMoon>;
inline constexpr auto GetFullName = About<&Provider::GetFullName>;

// The key is derived from the same object that is passed along, so the two cannot disagree. The
// Sun and the navigator are references and must exist even when the answer will be empty.
inline std::string GetValueForKey(ISkyObjectsInfoProvider* provider, const SkyObject* skyObject, const std::string& key,
                                  const Astronomy::AstroDate& date, const SkyObject& sun, const INavigator& navigator) {
    return provider && skyObject ? provider->GetValueForKey(KeyOf(*skyObject), key, date, *skyObject, sun, navigator)
                                 : std::string();
}

}  // namespace Tovu::Sky::ISkyObjectsInfoProviderExtensions
