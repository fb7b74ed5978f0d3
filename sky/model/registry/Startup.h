#pragma once

namespace Tovu::Sky {

// Lets start-up data name the services of the sky: the records before the registry, and the update manager before both.
void RegisterServiceTypes();

}  // namespace Tovu::Sky
