#pragma once

#include <initializer_list>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "astronomy/mechanics/time/AstroDate.h"
#include "sky/catalog/records/Records.h"
#include "sky/model/fixed/DeepSpaceObject.h"

namespace Tovu::Sky {

// What is said about one object: the texts that stay, written in the person's language when the object is first asked
// for, and the values of a moment. Each kind says it in its own way; what does not apply is empty.
class InfoSkyObject {
public:
    using Texts = std::vector<std::string>;

    InfoSkyObject() = default;
    InfoSkyObject(const InfoSkyObject&) = delete;
    InfoSkyObject& operator=(const InfoSkyObject&) = delete;
    virtual ~InfoSkyObject() = default;

    // Under which its texts are kept, the best one first.
    Texts Tags;
    std::string GalleryTag;
    std::string AnalyticsTag;

    std::string Name;
    std::string Title;
    std::string ShortTitle;  // empty when the title is short enough
    std::string EnglishTitle;
    std::string FullName;
    // By which one finds it.
    Texts AlternativeNames;
    Texts SpecialNames;
    Texts LocalizedTypes;
    Texts EnglishTypes;
    // In catalogues, "HIP 32349".
    Texts CatalogNames;

    // Which values, graphics and facts there are for it.
    std::string FiguresKind;
    std::string InfographicsKind;
    Texts FactsIdentifiers;
    bool AtlasAvailability = false;
    bool IsMoon = false;
    std::optional<DeepSpaceObject::GlobalType> GlobalObjectType;

    const std::string& MainTag() const;
    std::string OtherCatalog() const;
    // A line below the title.
    virtual std::string Comment() const { return comment_; }

    // A moment, and who looks at the object.
    struct Moment {
        const Astronomy::AstroDate& date;
        const SkyObject& object;
        const SkyObject& sun;
        const INavigator& navigator;
        double jd = date.JulianDate();
    };
    virtual std::string GetValueForKey(const std::string& key, const Moment& moment) const;

protected:
    InfoSkyObject(SkyObjectType type, const Data::SkyObject& record, Texts tags);

    // The tags that every record gives.
    static Texts RecordTags(const Data::SkyObject& record);
    static std::string FixTag(std::string text);
    // Under the keys of the table "astroterms".
    void AddTypes(std::initializer_list<const char*> keys, const char* table = "astroterms");

    std::string comment_;
};

}  // namespace Tovu::Sky
