#pragma once

namespace Tovu::Sky {

// Makes the templates of bodies and surfaces known, "Templates/Solar/..."; to be called before the first body.
void RegisterBodyTemplates();

}  // namespace Tovu::Sky
