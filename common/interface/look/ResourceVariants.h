#pragma once

#include <memory>
#include <string_view>

namespace Tovu::Interface {

// Interface pictures and materials exist for several pixel scales: "clock@1", "clock@2", "clock@3". These find the one
// for a scale: the first at or above it and below twice of it, otherwise the largest below it. Null when there is none.
//
// Asset is Engine::Texture or Engine::Material.
template <class Asset>
std::shared_ptr<Asset> AppropriateResource(std::string_view name, std::string_view folder, float pixelScale);

// The same for one that is at hand: an asset made for scale 1 ("clock@1") gives its variant, any other itself.
template <class Asset>
std::shared_ptr<Asset> AppropriateResource(const std::shared_ptr<Asset>& origin, std::string_view folder,
                                           float pixelScale);

// The scale in an asset's name; 1 without one.
float VariantScale(std::string_view name);

inline constexpr std::string_view kInterfaceTextures = "Textures/Interface";
inline constexpr std::string_view kInterfaceMaterials = "Materials/Interface";

}  // namespace Tovu::Interface
