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
const Table<Sky::Data::Star>& TableOf<Sky::Data::Star>();
template <>
const Table<Sky::Data::Constellation>& TableOf<Sky::Data::Constellation>();
template <>
const Table<Sky::Data::MeteorShower>& TableOf<Sky::Data::MeteorShower>();
template <>
const Table<Sky::Data::Satellite>& TableOf<Sky::Data::Satellite>();
template <>
const Table<Sky::Data::Planet>& TableOf<Sky::Data::Planet>();
template <>
const Table<Sky::Data::Dwarf>& TableOf<Sky::Data::Dwarf>();
template <>
const Table<Sky::Data::Asteroid>& TableOf<Sky::Data::Asteroid>();
template <>
const Table<Sky::Data::Comet>& TableOf<Sky::Data::Comet>();
template <>
const Table<Sky::Data::DeepSpace>& TableOf<Sky::Data::DeepSpace>();
template <>
const Table<Sky::Rows::StarInConstellation>& TableOf<Sky::Rows::StarInConstellation>();
template <>
const Table<Sky::Rows::StarPair>& TableOf<Sky::Rows::StarPair>();
template <>
const Table<Sky::Rows::Tle>& TableOf<Sky::Rows::Tle>();
template <>
const Table<Sky::Rows::Orbit>& TableOf<Sky::Rows::Orbit>();

}  // namespace Tovu::SQLite
