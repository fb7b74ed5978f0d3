#pragma once

#include <string>

// The questions about the catalogue as its server knows them: byte for byte, because it names them by their hashes.
namespace Tovu::Sky::SkyObjectsQueries {

const std::string& ChangesFeed();
const std::string& Orbits();  // of satellites and small bodies
const std::string& Search();
const std::string& GetOne();
const std::string& GetMany();

// What to ask for each satellite, for questions made elsewhere.
const std::string& SatelliteFields();

}  // namespace Tovu::Sky::SkyObjectsQueries
