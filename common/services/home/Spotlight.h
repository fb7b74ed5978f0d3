#pragma once

#include <functional>
#include <map>
#include <string>
#include <variant>
#include <vector>

// Offers things of the application to the system's own search. Android has no such index: every request is answered
// with false, at once. Who comes from that search is reported by ExternalActivity.
namespace Tovu::Spotlight {

// One text, or one for each language code.
using LocalizedAttribute = std::variant<std::string, std::map<std::string, std::string>>;

struct Item {
    explicit Item(std::string identifier);  // in the application's own domain
    Item(std::string identifier, std::string domain);

    std::string identifier;
    std::string domain;  // items of one domain belong together
    LocalizedAttribute name;
    LocalizedAttribute description;
    std::vector<LocalizedAttribute> alternateNames;
    std::vector<LocalizedAttribute> keywords;
    std::string thumbnailPath;
};

using OnIndexActionComplete = std::function<void(bool succeeded)>;

bool IsIndexingAvailable();
bool CheckAvailability(const OnIndexActionComplete& completion = {});
void IndexItems(const std::vector<Item>& items, const OnIndexActionComplete& completion = {});
void DeleteItems(const std::vector<std::string>& identifiers, const OnIndexActionComplete& completion = {});
void DeleteAllItems(const OnIndexActionComplete& completion = {});

}  // namespace Tovu::Spotlight
