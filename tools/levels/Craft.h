#pragma once

#include <functional>
#include <map>
#include <string>

#include "engine/render/Mesh.h"

// Takes the name that the loader asks for, and the files of the archive.
using WriteModel = std::function<void(const std::string& name, const std::map<std::string, std::string>& files)>;

// Where the feet of all that has landed are, in the model's own space.
inline constexpr float kGround = -0.45f;

// A model from the workshop as an archive.
void WriteCraft(const WriteModel& write, const std::string& name, const Engine::Mesh& mesh);

// Spacecraft that one knows by their outline, for each body that they are at: "Missions/Mars/Rover".
void PackCraft(const WriteModel& write);
