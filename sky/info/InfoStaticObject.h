/*
 * Declares what is shown for things that stay fixed among the stars: constellations, meteor
 * showers, stars and deep-space objects. InfoStaticObject adds only helpers for its derived
 * classes and leaves GetValueForKey as InfoSkyObject has it. Each derived class keeps its own
 * record or star from construction on, and overrides GetValueForKey for the keys of its kind.
 */
#pragma once

#include <atomic>
#include <optional>
#include <string>

#include "sky/info/InfoSkyObject.h"
#include "sky/model/fixed/Star.h"

namespace Tovu::Sky {

class SkyObjectsDataProvider;

// What keeps its place among the stars.
class InfoStaticObject : public InfoSkyObject {
protected:
    using InfoSkyObject::InfoSkyObject;

    static std::string ConstellationName(const Data::Constellation* constellation);
    // Empty when there is no id or no record for it.
    static std::string ConstellationName(std::optional<int> id, SkyObjectsDataProvider& records);
    static std::string FormatDistance(double parsecs);
    // For one whose name is in none of our tables.
    void SetFallbackTitle(const Data::SkyObject& record, SkyObjectType type);
    // The title as one types it, where that makes a difference.
    void AddSpelling(const std::string& spelled);
};

class InfoConstellation : public InfoStaticObject {
public:
    explicit InfoConstellation(const Data::Constellation& record);
    std::string GetValueForKey(const std::string& key, const Moment& moment) const override;

private:
    // A copy, so the caller's record may go after the constructor.
    const Data::Constellation record_;
};

class InfoMeteor : public InfoStaticObject {
public:
    InfoMeteor(const Data::MeteorShower& record, SkyObjectsDataProvider& records);
    std::string GetValueForKey(const std::string& key, const Moment& moment) const override;

private:
    const Data::MeteorShower record_;
    // Declared after record_, because it is initialised from the ConstellationId there.
    const std::string constellation_;
};

class InfoStar : public InfoStaticObject {
public:
    // What the comments of all stars are about: Global<InfoStar::Comments>().
    struct Comments {
        enum class CommentType { Default = 0, Distance = 1, Radius = 2, Brightness = 3 };
        // Atomic, so that one thread may change it while others read it in Comment().
        std::atomic<CommentType> CurrentCommentType = CommentType::Default;
    };

    InfoStar(const Data::Star& record, SkyObjectsDataProvider& records);
    std::string Comment() const override;
    std::string GetValueForKey(const std::string& key, const Moment& moment) const override;

private:
    // Made from the record once; catalogue numbers, distance and magnitudes are taken from it.
    const Star star_;
    // Not const, unlike in InfoMeteor, since it is set in the body of the constructor.
    std::string constellation_;
};

class InfoDeepSpaceObject : public InfoStaticObject {
public:
    InfoDeepSpaceObject(const Data::DeepSpace& record, SkyObjectsDataProvider& records);
    std::string GetValueForKey(const std::string& key, const Moment& moment) const override;

private:
    const Data::DeepSpace record_;
    const std::string constellation_;
};

}  // namespace Tovu::Sky
