#pragma once

namespace Tovu::Quenvar {

// Makes the templates of this application known under their paths.
void RegisterTemplates();

}  // namespace Tovu::Quenvar
