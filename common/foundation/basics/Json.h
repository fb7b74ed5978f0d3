#pragma once

#include "engine/base/Json.h"

namespace Tovu {

using Engine::Json;
using Engine::JsonText;
using Engine::ParseJson;
using Engine::RequireJson;

}  // namespace Tovu
