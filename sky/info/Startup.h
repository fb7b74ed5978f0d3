#pragma once

namespace Tovu::Sky {

// Lets start-up data name what tells about objects, after the records, and what has their pictures.
void RegisterInfoServiceTypes();

}  // namespace Tovu::Sky
