#pragma once

#include <string>

// The store of the device.
namespace Tovu::Market {

// The page of one of the maker's applications, by its name or bundle identifier; a search for the maker's applications
// for any other text; a whole address as it is. "%BUNDLE_ID%" stands for this application, "%TOVU_APPS%" for all.
void OpenMarket(std::string path, const std::string& source = {}, const std::string& campaign = {});

}  // namespace Tovu::Market
