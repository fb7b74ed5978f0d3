#pragma once

#include <filesystem>

// Reads the tables of ELP 2000-82B and writes the file that LunarTables includes.
void CompileLunarSeries(const std::filesystem::path& tables, const std::filesystem::path& output);
