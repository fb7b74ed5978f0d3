#pragma once

#include <filesystem>

// Calculates the series of the moons that share a way around Saturn with a large one, and writes the file that
// HTC20Orbit includes. It takes a minute.
void CompileTrojanSeries(const std::filesystem::path& output);
