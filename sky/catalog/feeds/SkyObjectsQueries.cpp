/*
 * Builds the GraphQL texts about the catalogue out of shared pieces, so that a list of fields
 * stands in one place. Names between percent signs are slots: Fragments fills those in the
 * fragment definitions, WithObjectFields puts the field list and the definitions into a query, and
 * WholeObjects does both with nothing left out. Each public function builds its text on the first
 * call, keeps it in a local static and returns a reference to that, which stays good for later
 * calls.
 */
#include "sky/catalog/feeds/SkyObjectsQueries.h"

#include "common/foundation/basics/Extensions.h"

namespace Tovu::Sky::SkyObjectsQueries {
namespace {

constexpr const char* kCommonFields = R"(__typename
id
name
l10nTag)";

// %TLE% becomes the elements block or nothing. When it becomes nothing, its line stays behind as a
// blank one, and the server's hash covers that too.
constexpr const char* kSatelliteFields = R"(noradId
cosparId
intrinsicMagnitude
maximumMagnitude
modelId
%TLE%)";

constexpr const char* kElements = R"(elements {
  tle1
  tle2
})";

// Belongs with the spread "...quenvarField": GraphQL rejects a spread without its fragment, and
// equally a fragment that nothing spreads.
constexpr const char* kOrbitFragment = R"(fragment quenvarField on SkyObjectWithQuenvarElements {
  quenvarElements {
    JD
    EC
    QR
    IN
    OM
    W
    Tp
    N
    MA
    TA
    A
    AD
    PR
  }
})";

constexpr const char* kConstellationIds = R"(constellations {
  id
})";

// A spread takes effect only on records that its type fits, so one list serves a mixed answer:
// starFields adds nothing to a comet. __typename, among the common fields, says which kind a
// record is.
constexpr const char* kObjectFields = R"(%SKY_OBJECT_COMMON_FIELDS%
...starFields
...constellationFields
...meteorShowerFields
...satelliteFields
...radiusAndAlbedoFields
...planetFields
...dwarfFields
...asteroidFields
...cometFields
...deepSpaceFields)";

constexpr const char* kFragments = R"(fragment starFields on Star {
  starCatalogs {
    HIP
    HR
    HD
    Tycho2
  }
  ra
  dec
  magnitude
  bv
  distance
  spectralType
  %CONSTELLATION_IDS%
}
fragment constellationFields on Constellation {
  latinName
  constellationType
  ra
  dec
  magnitude
  imageScale
  imageRa
  imageDec
  imageAngle
  modelId
  starPairs {
    fromStar {
      id
    }
    toStar {
      id
    }
  }
  stars {
    id
  }
  numberOfStars
}
fragment meteorShowerFields on MeteorShower {
  ra
  dec
  speed
  rating
  startDay
  finishDay
  peakDay
  magnitude
  solarLongitude
  zhr
  constellation {
    id
  }
}
fragment satelliteFields on Satellite {
  %SATELLITE_UNIQUE_FIELDS%
}
fragment radiusAndAlbedoFields on SkyObjectWithRadiusAndAlbedo {
  radius
  albedo
}
fragment planetFields on Planet {
  parent {
    id
  }
  selectable
  hasMissions
  hasModel
}
fragment dwarfFields on Dwarf {
  modelType
  textureType
  %QUENVAR_FIELD%
}
fragment asteroidFields on Asteroid {
  modelType
  textureType
  %QUENVAR_FIELD%
}
fragment cometFields on Comet {
  modelType
  textureType
  observationJd
  absoluteMagnitude
  slopeParameter
  angularComaDiameter
  comaMagnitude
  %QUENVAR_FIELD%
}
fragment deepSpaceFields on DeepSpace {
  deepSpaceType
  deepSpaceCatalogs {
    NGC
    IC
    M
    C
    B
    Sh2
    VdB
    RCW
    LDN
    LBN
    Cr
    Mel
    PGC
    UGC
    Ced
    Arp
    VV
    PK
    PN
    SNR
    ACO
    HCG
    ESO
    VdBH
    DWB
    Tr
    St
    Ru
    VdBHa
  }
  ra
  dec
  magnitude
  distance
  majorSize
  minorSize
  orientationAngle
  constellation {
    id
  }
}
%QUENVAR_FRAGMENT%)";

// The query needs both slots: the fields inside its selection, the fragments after its last brace,
// since GraphQL defines fragments beside an operation and not within it.
std::string WithObjectFields(std::string query, const std::string& fieldFragments) {
    query = Replace(query, "%SKY_OBJECT_FIELDS%", Replace(kObjectFields, "%SKY_OBJECT_COMMON_FIELDS%", kCommonFields));
    return Replace(query, "%SKY_OBJECT_FIELD_FRAGMENTS%", fieldFragments);
}

// The satellite fields go in first because they bring %TLE% with them; filled later, that slot
// would stay in the text. orbitField and orbit are either both given or both empty.
std::string Fragments(const char* constellations, const char* tle, const char* orbitField, const char* orbit) {
    std::string text = Replace(kFragments, "%SATELLITE_UNIQUE_FIELDS%", kSatelliteFields);
    text = Replace(text, "%CONSTELLATION_IDS%", constellations);
    text = Replace(text, "%TLE%", tle);
    text = Replace(text, "%QUENVAR_FIELD%", orbitField);
    return Replace(text, "%QUENVAR_FRAGMENT%", orbit);
}

// With everything that a record holds.
std::string WholeObjects(const char* query) {
    return WithObjectFields(query, Fragments(kConstellationIds, kElements, "...quenvarField", kOrbitFragment));
}

}  // namespace

const std::string& ChangesFeed() {
    // The four empty texts leave out the constellations of stars and the elements of satellites
    // and small bodies; Orbits asks for those elements.
    static const std::string text =
        WithObjectFields(R"(query GetSkyObjectsChangesFeed($first: Int!, $after: SkyObjectsChangesFeedCursor) {
  skyObjectsChangesFeed(first: $first, after: $after) {
    totalCount
    offset
    edges {
      cursor
      removed
      node {
        %SKY_OBJECT_FIELDS%
      }
    }
  }
}
%SKY_OBJECT_FIELD_FRAGMENTS%)",
                         Fragments("", "", "", ""));
    return text;
}

const std::string& Orbits() {
    // Neither inserted piece has a slot of its own, so these two replacements could run in either
    // order.
    static const std::string text = Replace(Replace(R"(query GetTleAndQuenvar {
  satellites {
    id
    %TLE%
  }
  dwarfs {
    id
    ...quenvarField
  }
  asteroids {
    id
    ...quenvarField
  }
  comets {
    id
    ...quenvarField
  }
}
%QUENVAR_FRAGMENT%)",
                                                    "%TLE%", kElements),
                                            "%QUENVAR_FRAGMENT%", kOrbitFragment);
    return text;
}

const std::string& Search() {
    static const std::string text = WholeObjects(
        R"(query SearchSkyObjects($key: SkyObjectSearchKey!, $first: Int!, $after: SkyObjectSearchBookmark, $langCode: LangCode) {
  searchSkyObjects(key: $key, first: $first, after: $after, langCode: $langCode) {
    bookmark
    nodes {
      %SKY_OBJECT_FIELDS%
    }
  }
}
%SKY_OBJECT_FIELD_FRAGMENTS%)");
    return text;
}

const std::string& GetOne() {
    static const std::string text = WholeObjects(R"(query GetSkyObject($type: SkyObjectTypename!, $id: SkyObjectID!) {
  skyObject(typename:$type, id:$id) {
    %SKY_OBJECT_FIELDS%
  }
}
%SKY_OBJECT_FIELD_FRAGMENTS%)");
    return text;
}

const std::string& GetMany() {
    static const std::string text = WholeObjects(R"(query GetSkyObjects($connections: [SkyObjectConnectionInput!]!) {
  skyObjects(connections:$connections) {
    %SKY_OBJECT_FIELDS%
  }
}
%SKY_OBJECT_FIELD_FRAGMENTS%)");
    return text;
}

const std::string& SatelliteFields() {
    // Bare fields, to be placed in a selection by the caller. Without the line break, the last
    // common field and the first of the satellite would run together as "l10nTagnoradId".
    static const std::string text = std::string(kCommonFields) + "\n" + Replace(kSatelliteFields, "%TLE%", kElements);
    return text;
}

}  // namespace Tovu::Sky::SkyObjectsQueries
