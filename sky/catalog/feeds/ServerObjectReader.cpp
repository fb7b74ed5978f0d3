#include "sky/catalog/feeds/ServerObjectReader.h"

#include <cmath>
#include <nlohmann/json.hpp>

#include "common/foundation/basics/Json.h"
#include "sky/catalog/records/EnumNames.h"
#include "sky/catalog/records/JsonHelper.h"

namespace Tovu::Sky::ServerObjectReader {
namespace {

using JsonHelper::Member;

// Each type of field has its own way. Nothing in the sky has a number as large as that, in any of our units.
void Read(const Json& value, std::optional<double>& field) {
    constexpr double kMost = 1e12;
    field = JsonHelper::ParseDouble(value);
    if (field && !(std::abs(*field) < kMost)) field.reset();
}
void Read(const Json& value, double& field) {
    std::optional<double> number;
    Read(value, number);
    field = number.value_or(0);
}
void Read(const Json& value, int& field) {
    field = JsonHelper::ParseInt(value).value_or(0);
}
void Read(const Json& value, std::string& field) {
    field = JsonHelper::ParseString(value).value_or("");
}
void Read(const Json& value, bool& field) {
    field = value == true;
}
void Read(const Json& value, std::optional<bool>& field) {
    field = value.is_boolean() ? std::optional(value.get<bool>()) : std::nullopt;
}
template <class E>
requires std::is_enum_v<E>
void Read(const Json& value, std::optional<E>& field) {
    field = value.is_string() ? EnumByName<E>(value.get_ref<const std::string&>()) : std::nullopt;
}
template <class E>
requires std::is_enum_v<E>
bool ReadRequired(const Json& value, E& field) {
    std::optional<E> named;
    Read(value, named);
    field = named.value_or(field);
    return named.has_value();
}

// {"id": 5}
std::optional<int> IdOf(const Json& link) {
    return JsonHelper::ParseInt(Member(link, "id"));
}

template <class T>
struct Field {
    const char* name;
    T& value;
};
template <class T>
Field(const char*, T&) -> Field<T>;

template <class... T>
void ReadAll(const Json& node, Field<T>... fields) {
    (Read(Member(node, fields.name), fields.value), ...);
}

// Calls add for each element of what may be an array.
template <class Add>
void ForEach(const Json& list, Add add) {
    if (!list.is_array()) return;
    for (const Json& element : list) add(element);
}

bool ReadFields(const Json& node, Data::Star& star) {
    ReadAll(node, Field{"ra", star.Ra}, Field{"dec", star.Dec}, Field{"magnitude", star.Magnitude},
            Field{"bv", star.Bv}, Field{"distance", star.Distance}, Field{"spectralType", star.SpectralType});
    ReadAll(Member(node, "starCatalogs"), Field{"HIP", star.Hip}, Field{"HR", star.Hr}, Field{"HD", star.Hd},
            Field{"Tycho2", star.Tycho2}, Field{"Gaia", star.Gaia});
    ForEach(Member(node, "constellations"), [&](const Json& element) {
        const auto id = element.is_object() ? IdOf(element) : JsonHelper::ParseInt(element);
        if (id) star.ConstellationIds.push_back(*id);
    });
    return true;
}

bool ReadFields(const Json& node, Data::Constellation& figure) {
    if (!ReadRequired(Member(node, "constellationType"), figure.ConstellationType)) return false;
    ReadAll(node, Field{"ra", figure.Ra}, Field{"dec", figure.Dec}, Field{"magnitude", figure.Magnitude},
            Field{"latinName", figure.LatinName}, Field{"numberOfStars", figure.NumberOfStars},
            Field{"imageScale", figure.ImageScale}, Field{"imageRa", figure.ImageRa},
            Field{"imageDec", figure.ImageDec}, Field{"imageAngle", figure.ImageAngle}, Field{"modelId", figure.Model});
    ForEach(Member(node, "stars"), [&](const Json& star) {
        if (const auto id = IdOf(star)) figure.StarIds.push_back(*id);
    });
    ForEach(Member(node, "starPairs"), [&](const Json& line) {
        const auto from = IdOf(Member(line, "fromStar"));
        const auto to = IdOf(Member(line, "toStar"));
        if (from && to) figure.StarPairs.emplace_back(*from, *to);
    });
    return true;
}

bool ReadFields(const Json& node, Data::MeteorShower& shower) {
    ReadAll(node, Field{"ra", shower.Ra}, Field{"dec", shower.Dec}, Field{"speed", shower.Speed},
            Field{"rating", shower.Rating}, Field{"startDay", shower.StartDay}, Field{"finishDay", shower.FinishDay},
            Field{"peakDay", shower.PeakDay}, Field{"magnitude", shower.Magnitude},
            Field{"solarLongitude", shower.SolarLongitude}, Field{"zhr", shower.Zhr});
    shower.ConstellationId = IdOf(Member(node, "constellation"));
    return true;
}

bool ReadFields(const Json& node, Data::Satellite& satellite) {
    ReadAll(node, Field{"noradId", satellite.NoradId}, Field{"cosparId", satellite.CosparId},
            Field{"intrinsicMagnitude", satellite.IntrinsicMagnitude},
            Field{"maximumMagnitude", satellite.MaximumMagnitude}, Field{"modelId", satellite.Model});
    satellite.Tle = ParseTle(Member(node, "elements"));
    return true;
}

bool ReadFields(const Json& node, Data::Planet& planet) {
    ReadAll(node, Field{"radius", planet.Radius}, Field{"albedo", planet.Albedo},
            Field{"selectable", planet.Selectable}, Field{"hasMissions", planet.HasMissions},
            Field{"hasModel", planet.HasModel});
    planet.ParentId = IdOf(Member(node, "parent"));
    return true;
}

bool ReadFields(const Json& node, Data::EllipticalObject& body) {
    ReadAll(node, Field{"radius", body.Radius}, Field{"albedo", body.Albedo}, Field{"modelType", body.ModelType},
            Field{"textureType", body.TextureType});
    body.Orbit = ParseOrbit(Member(node, "quenvarElements"));
    return true;
}

bool ReadFields(const Json& node, Data::Comet& comet) {
    ReadAll(node, Field{"observationJd", comet.ObservationJd}, Field{"absoluteMagnitude", comet.AbsoluteMagnitude},
            Field{"slopeParameter", comet.Slope}, Field{"angularComaDiameter", comet.AngularComaDiameter},
            Field{"comaMagnitude", comet.ComaMagnitude});
    return ReadFields(node, static_cast<Data::EllipticalObject&>(comet));
}

bool ReadFields(const Json& node, Data::DeepSpace& object) {
    if (!ReadRequired(Member(node, "deepSpaceType"), object.DeepSpaceType)) return false;
    ReadAll(node, Field{"ra", object.Ra}, Field{"dec", object.Dec}, Field{"magnitude", object.Magnitude},
            Field{"distance", object.Distance}, Field{"majorSize", object.MajorSize},
            Field{"minorSize", object.MinorSize}, Field{"orientationAngle", object.OrientationAngle});
    object.ConstellationId = IdOf(Member(node, "constellation"));
    object.Catalogs = DeepSpaceCatalogCollection::Parse(Member(node, "deepSpaceCatalogs")).value_or(object.Catalogs);
    return true;
}

// The alternative of a variant that has this kind.
template <std::size_t I = 0>
std::optional<Data::AnyObject> EmptyRecord(SkyObjectType type) {
    if constexpr (I < std::variant_size_v<Data::AnyObject>) {
        using Record = std::variant_alternative_t<I, Data::AnyObject>;
        return Record::Type == type ? std::optional<Data::AnyObject>(Record()) : EmptyRecord<I + 1>(type);
    } else {
        return std::nullopt;
    }
}

bool HasWhatItNeeds(const Data::AnyObject& object) {
    return std::visit(
        [](const auto& record) {
            if constexpr (requires { record.Tle; }) return record.Tle.has_value();
            if constexpr (requires { record.Orbit; }) return record.Orbit.has_value();
            return true;
        },
        object);
}

// The orbits of a list by the ids of their bodies; a later one replaces an earlier one.
template <class T, class Parse>
std::optional<std::map<int, T>> ParseOrbitList(const Json& list, const char* name, Parse parse) {
    if (!list.is_array()) return std::nullopt;
    std::map<int, T> orbits;
    for (const Json& element : list) {
        const auto id = IdOf(element);
        const std::optional<T> orbit = parse(Member(element, name));
        if (id && orbit) orbits.insert_or_assign(*id, *orbit);
    }
    return orbits;
}

}  // namespace

std::optional<Data::AnyObject> ParseSkyObject(const Json& node) {
    std::optional<SkyObjectType> type;
    Read(Member(node, "__typename"), type);
    const auto id = IdOf(node);
    if (!type || !id) return std::nullopt;
    std::optional<Data::AnyObject> object = EmptyRecord(*type);
    if (!object) return std::nullopt;
    const bool isWhole = std::visit(
        [&](auto& record) {
            record.Id = *id;
            ReadAll(node, Field{"name", record.Name}, Field{"l10nTag", record.L10nTag});
            return ReadFields(node, record);
        },
        *object);
    return isWhole ? object : std::nullopt;
}

std::optional<Data::Tle> ParseTle(const Json& node) {
    Data::Tle tle;
    ReadAll(node, Field{"tle1", tle.Line1}, Field{"tle2", tle.Line2});
    return tle.Line1.empty() || tle.Line2.empty() ? std::nullopt : std::optional(tle);
}

std::optional<OrbitalElements> ParseOrbit(const Json& node) {
    OrbitalElements o;
    const std::pair<const char*, double&> fields[] = {
        {"JD", o.epoch},         {"EC", o.eccentricity},       {"QR", o.periapsisDistance}, {"IN", o.inclination},
        {"OM", o.ascendingNode}, {"W", o.argumentOfPeriapsis}, {"Tp", o.periapsisTime},     {"N", o.meanMotion},
        {"MA", o.meanAnomaly},   {"TA", o.trueAnomaly},        {"A", o.semiMajorAxis},      {"AD", o.apoapsisDistance},
        {"PR", o.period}};
    for (const auto& [name, field] : fields) {
        const auto value = JsonHelper::ParseDouble(Member(node, name));
        if (!value) return std::nullopt;
        field = *value;
    }
    return o;
}

std::optional<ChangesPage<SkyObjectsChanges>> ParseChangesFeed(const Json& node) {
    return ParsePage<SkyObjectsChanges>(node, [](SkyObjectsChanges& changes, const Json& changed, bool isRemoved) {
        if (auto object = ParseSkyObject(changed)) {
            const SkyObjectKey key = KeyOf(*object);
            changes.insert_or_assign(key, isRemoved ? std::nullopt : std::move(object));
        }
    });
}

std::optional<OrbitsUpdate> ParseOrbits(const Json& node) {
    if (!node.is_object()) return std::nullopt;
    OrbitsUpdate update{ParseOrbitList<Data::Tle>(Member(node, "satellites"), "elements", ParseTle), std::nullopt};
    for (const auto& [name, type] :
         {std::pair("dwarfs", SkyObjectType::Dwarf), std::pair("asteroids", SkyObjectType::Asteroid),
          std::pair("comets", SkyObjectType::Comet)}) {
        const auto orbits = ParseOrbitList<OrbitalElements>(Member(node, name), "quenvarElements", ParseOrbit);
        if (!orbits) continue;
        if (!update.SmallBodies) update.SmallBodies.emplace();
        for (const auto& [id, orbit] : *orbits) update.SmallBodies->insert_or_assign({type, id}, orbit);
    }
    return update;
}

std::optional<SearchResult> ParseSearchResult(const Json& node) {
    const Json& nodes = Member(node, "nodes");
    if (!nodes.is_array()) return std::nullopt;
    SearchResult result;
    ReadAll(node, Field{"bookmark", result.Bookmark});
    for (const Json& found : nodes) {
        if (auto object = ParseWholeObject(found)) result.SkyObjects.push_back(*std::move(object));
    }
    return result;
}

std::optional<Data::AnyObject> ParseWholeObject(const Json& node) {
    auto object = ParseSkyObject(node);
    return object && HasWhatItNeeds(*object) ? object : std::nullopt;
}

std::optional<std::vector<std::optional<Data::AnyObject>>> ParseWholeObjects(const Json& node) {
    if (!node.is_array()) return std::nullopt;
    std::vector<std::optional<Data::AnyObject>> objects;
    for (const Json& element : node) objects.push_back(ParseWholeObject(element));
    return objects;
}

}  // namespace Tovu::Sky::ServerObjectReader
