/*
 * Declares the provider of spacecraft missions, which keeps them in three lists by kind and
 * answers a request for the missions of a body by filtering one of them.
 */
#pragma once

#include <vector>

#include "common/foundation/startup/ServiceInitializer.h"
#include "sky/model/bodies/IMissionsProvider.h"

namespace Tovu::Sky {

// All spacecraft of the catalogue, and the two that everybody knows although they only passed by.
class CatalogueMissions : public Initializer::Service, public IMissionsProvider {
public:
    // Of those that are in no catalogue.
    enum Id { MoonFerry = 301, Webb, Ace, Dawn, NewHorizons };

    CatalogueMissions();

    std::vector<Data::LandingMission> LandingMissions(const Key& parent) const override { return At(landed_, parent); }
    std::vector<Data::OrbitMission> OrbitMissions(const Key& parent) const override { return At(orbiting_, parent); }
    std::vector<Data::PassingMission> PassingMissions(const Key& parent) const override { return At(passing_, parent); }
    std::vector<std::string> MissionsTag(const Key& parent) const override;
    std::optional<Data::Mission> Mission(int id) const override;

private:
    // Compares the whole key and takes the parent's number as a Planet, whatever the body is, so a
    // key of another type finds nothing. The result is a new list in the stored order, empty when
    // nothing fits.
    template <class T>
    static std::vector<T> At(const std::vector<T>& missions, const Key& parent) {
        std::vector<T> found;
        for (const T& mission : missions) {
            if (parent == Key(SkyObjectType::Planet, mission.Parent)) found.push_back(mission);
        }
        return found;
    }

    std::vector<Data::LandingMission> landed_;
    std::vector<Data::OrbitMission> orbiting_;
    std::vector<Data::PassingMission> passing_;
};

}  // namespace Tovu::Sky
