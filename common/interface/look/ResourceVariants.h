#pragma once

#include <memory>
#include <string_view>

#include "engine/Engine.h"

namespace Tovu::Interface {

// Interface pictures exist for several pixel scales: "clock@1", "clock@2", "clock@3". These find the one for a scale:
// the first at or above it and below twice of it, otherwise the largest below it. Null when there is none.
std::shared_ptr<Engine::Texture> AppropriateTexture(std::string_view name, std::string_view folder, float pixelScale);

// The same for one that is at hand: a picture made for scale 1 ("clock@1") gives its variant, any other itself.
std::shared_ptr<Engine::Texture> AppropriateTexture(const std::shared_ptr<Engine::Texture>& origin,
                                                    std::string_view folder, float pixelScale);

// The scale in a picture's name; 1 without one.
float VariantScale(std::string_view name);

inline constexpr std::string_view kInterfaceTextures = "Textures/Interface";

}  // namespace Tovu::Interface
