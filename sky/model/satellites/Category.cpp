/*
 * Looks up, replaces and clears a category's satellites by number, and takes over page details.
 */
#include "sky/model/satellites/Category.h"

#include "sky/model/satellites/Satellite.h"

namespace Tovu::Sky::Satellites {

std::shared_ptr<Sky::Satellite> Category::Satellite(int id) const {
    const auto found = satellites_.find(id);
    return found == satellites_.end() ? nullptr : found->second;
}

void Category::AddOrReplace(std::shared_ptr<Sky::Satellite> satellite) {
    const int id = satellite->id;
    satellites_.insert_or_assign(id, std::move(satellite));
}

void Category::RemoveAll() {
    satellites_.clear();
    InvalidCount = 0;
}

void Category::Fill(const Category& page) {
    if (!(*this == page)) return;
    Name = page.Name;
    TotalCount = page.TotalCount;
    Cursor = page.Cursor;
    // Each page reports its own useless entries, so they add up: 3 held and 2 new make 5, which
    // IsLoaded subtracts from TotalCount.
    InvalidCount += page.InvalidCount;
}

}  // namespace Tovu::Sky::Satellites
