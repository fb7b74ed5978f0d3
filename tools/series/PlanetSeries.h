#pragma once

#include <filesystem>

// Reads the tables of VSOP87 and writes the file that Vsop87Tables includes, truncated to what matters for the eye.
void CompilePlanetSeries(const std::filesystem::path& tables, const std::filesystem::path& output);
