#pragma once

namespace Tovu {

// Makes the services of this library known by name. Every library with services has such a function.
void RegisterServiceTypes();

// Starts what "startup.json" lists, in its order. All types must be known.
void StartServices();

}  // namespace Tovu
