#pragma once

#include <cstddef>
#include <map>
#include <tuple>
#include <utility>

#include "sky/model/search/SkyParams.h"

namespace Tovu::Quenvar {

// The results of a calculation, by place and date. Dates within a quarter of a second are the same one.
template <class T>
class ResultCache {
public:
    static constexpr std::size_t CacheLimit = 100000;  // then it starts anew

    template <class Calculate>
    const T& GetOrCalc(const Sky::SkyParams& param, Calculate calculate) {
        constexpr double tolerance = Sky::SkyParams::Second / 4;
        const auto key = [&](double jd) {
            return Key(param.Location.Altitude, param.Location.Longitude, param.Location.Latitude, jd);
        };
        const auto found = results_.lower_bound(key(param.Jd - tolerance));
        if (found != results_.end() && found->first <= key(param.Jd + tolerance)) return found->second;
        T result = calculate();
        if (results_.size() >= CacheLimit) results_.clear();
        return results_.emplace(key(param.Jd), std::move(result)).first->second;
    }

private:
    using Key = std::tuple<double, double, double, double>;  // altitude, longitude, latitude, date
    std::map<Key, T> results_;
};

}  // namespace Tovu::Quenvar
