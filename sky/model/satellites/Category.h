#pragma once

#include <map>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "sky/Sky.h"

namespace Tovu::Sky::Satellites {

// A chapter of the satellite catalogue, with the satellites that were fetched so far.
class Category {
public:
    static constexpr int UnknownCount = -1;

    explicit Category(std::string identifier, std::string name = {}, int totalCount = UnknownCount,
                      int invalidCount = 0)
        : Name(std::move(name)),
          TotalCount(totalCount),
          InvalidCount(invalidCount),
          identifier_(std::move(identifier)) {}

    const std::string& Identifier() const { return identifier_; }
    std::string Name;
    int TotalCount;      // as the server counts
    int InvalidCount;    // what it sent that was of no use
    std::string Cursor;  // after which the next page starts
    std::vector<std::shared_ptr<Category>> SubCategories;

    int Count() const { return static_cast<int>(satellites_.size()); }
    bool IsLoaded() const { return Count() == TotalCount - InvalidCount; }

    const std::map<int, std::shared_ptr<Sky::Satellite>>& Satellites() const { return satellites_; }
    std::shared_ptr<Sky::Satellite> Satellite(int id) const;
    bool Contains(int id) const { return satellites_.contains(id); }
    void AddOrReplace(std::shared_ptr<Sky::Satellite> satellite);
    void RemoveAll();

    // Takes what the next page of the same category says, but not its satellites.
    void Fill(const Category& page);

    friend bool operator==(const Category& a, const Category& b) { return a.identifier_ == b.identifier_; }

private:
    std::string identifier_;
    std::map<int, std::shared_ptr<Sky::Satellite>> satellites_;
};

}  // namespace Tovu::Sky::Satellites
