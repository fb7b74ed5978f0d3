#pragma once

#include <filesystem>

// Reads the tables of VSOP87 and writes the source of Vsop87Tables, truncated to what matters for the eye.
void CompilePlanetSeries(const std::filesystem::path& tables, const std::filesystem::path& output);
