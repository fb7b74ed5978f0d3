#pragma once

#include "sky/catalog/records/Records.h"
#include "sky/catalog/sqlite/SQLiteTable.h"

// The tables of "sky_objects.sqlite": one for each kind of record, and these beside them.
namespace Tovu::Sky::Rows {

struct StarInConstellation {
    int starId = 0;
    int constellationId = 0;
};

// A line of a figure. The rows are in drawing order.
struct StarPair {
    int constellationId = 0;
    int star1Id = 0;
    int star2Id = 0;
};

struct Tle : Data::Tle {
    int satelliteId = 0;
};

// An orbit, by the kind and the number of its body.
struct Orbit : OrbitalElements {
    SkyObjectType objectType = SkyObjectType::None;
    int objectId = 0;
};

}  // namespace Tovu::Sky::Rows

namespace Tovu::SQLite {

template <>
Table Describe(const Sky::Data::Star& row);
template <>
Table Describe(const Sky::Data::Constellation& row);
template <>
Table Describe(const Sky::Data::MeteorShower& row);
template <>
Table Describe(const Sky::Data::Satellite& row);
template <>
Table Describe(const Sky::Data::Planet& row);
template <>
Table Describe(const Sky::Data::Dwarf& row);
template <>
Table Describe(const Sky::Data::Asteroid& row);
template <>
Table Describe(const Sky::Data::Comet& row);
template <>
Table Describe(const Sky::Data::DeepSpace& row);
template <>
Table Describe(const Sky::Rows::StarInConstellation& row);
template <>
Table Describe(const Sky::Rows::StarPair& row);
template <>
Table Describe(const Sky::Rows::Tle& row);
template <>
Table Describe(const Sky::Rows::Orbit& row);

}  // namespace Tovu::SQLite
