#pragma once

#include <functional>
#include <memory>
#include <string>

#include "engine/Engine.h"

// The four pictures that explain the main screen. A set ships; one in the person's language comes from the server and
// shows from the next start on.
namespace Tovu::Quenvar::UI::DescriptionProvider {

inline constexpr int ItemCount = 4;

// Fetches the set, once in a run, from this folder of the server: "Quenvar/v1/". Without a server, what is there stays.
void PrepareDescription(const std::string& url);
// Whether a whole set lies on the device.
bool LocalizedImagesExist(const std::string& language);
// In a later frame, because pictures of this size take longer than one. All come from one set; null stands for a
// picture that is not there.
void LoadTexture(int index, std::function<void(std::shared_ptr<Engine::Texture>)> complete);

}  // namespace Tovu::Quenvar::UI::DescriptionProvider
