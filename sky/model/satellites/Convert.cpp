/*
 * Turns catalogue records into model objects: a satellite record into a satellite on its orbit,
 * and pairs of star records into a graph. A satellite that cannot be built gives null instead of
 * an exception.
 */
#include "sky/model/satellites/Convert.h"

#include <fmt/format.h>

#include <charconv>
#include <exception>
#include <map>

#include "engine/base/Log.h"
#include "sky/model/satellites/Satellite.h"

namespace Tovu::Sky::Data {

std::shared_ptr<Sky::Satellite> Convert(const Satellite& record, const std::shared_ptr<const SolarObject>& earth,
                                        double validPeriod) {
    if (!earth) return nullptr;
    try {
        // Missing lines become empty ones, on which the constructor throws, at the latest when it
        // reads the launch year; the handler below makes that null.
        const Data::Tle lines = record.Tle.value_or(Data::Tle());
        auto satellite = std::make_shared<Sky::Satellite>(
            Satellites::RawData{record.Id, CatalogNumber(record.NoradId), record.CosparId, lines.Line1, lines.Line2},
            record.Name, earth, validPeriod);
        if (record.IntrinsicMagnitude) satellite->StdMagnitude = static_cast<float>(*record.IntrinsicMagnitude);
        satellite->ModelId = record.Model;
        return satellite;
    } catch (const std::exception& e) {
        Engine::Log::Error(fmt::format("Data.Convert: ID={} exception on Satellite creation: {}", record.Id, e.what()));
        return nullptr;
    }
}

MathLib::Graph<std::shared_ptr<Sky::Star>> Convert(const std::vector<std::pair<Star, Star>>& starPairs) {
    std::map<int, std::shared_ptr<Sky::Star>> stars;
    const auto vertex = [&](const Star& record) {
        // The map hands out one object per number, so pairs 1-2 and 2-3 meet in the same star 2
        // and the figure stays connected.
        auto& star = stars[record.Id];
        if (!star) star = std::make_shared<Sky::Star>(record);
        return star;
    };
    std::vector<std::pair<std::shared_ptr<Sky::Star>, std::shared_ptr<Sky::Star>>> arcs;
    for (const auto& [from, to] : starPairs) arcs.emplace_back(vertex(from), vertex(to));
    return MathLib::Graph(std::move(arcs));
}

}  // namespace Tovu::Sky::Data
