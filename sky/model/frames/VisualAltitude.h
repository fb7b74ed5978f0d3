#pragma once

#include <memory>
#include <type_traits>

namespace Tovu::Sky {

// Any function of the date, borrowed for the length of a call: how high something stands above its threshold.
class VisualAltitude {
public:
    template <class F, class = std::enable_if_t<!std::is_same_v<std::remove_cvref_t<F>, VisualAltitude>>>
    VisualAltitude(const F& function)
        : function_(std::addressof(function)),
          call_([](const void* f, double jd) -> double { return (*static_cast<const F*>(f))(jd); }) {}

    double operator()(double jd) const { return call_(function_, jd); }

private:
    const void* function_;
    double (*call_)(const void*, double);
};

}  // namespace Tovu::Sky
