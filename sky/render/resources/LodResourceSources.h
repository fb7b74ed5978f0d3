#pragma once

#include "sky/render/resources/LodResourceLoader.h"

namespace Tovu::Sky {

// Loads one level of one resource out of the one place that the request names. It completes with null at once when the
// place does not serve the kind, or is known to lack it.
template <class T, class Params>
LodWork<LodResource<T>> LoadFromSource(const LodResourceLoaderHelper& helper, const Params& params);

}  // namespace Tovu::Sky
