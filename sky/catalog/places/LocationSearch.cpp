#include "sky/catalog/places/LocationSearch.h"

#include <unicode/uchar.h>

#include <algorithm>
#include <numeric>

#include "engine/base/Utf8.h"

namespace Tovu::Sky {
namespace {

// Ends a text, so that nothing typed can match beyond it.
constexpr char textEnd = '\n';

void AppendFolded(std::string& folded, std::string_view text) {
    for (std::size_t at = 0; at < text.size();) {
        const char32_t c = Engine::NextCodePoint(text, at);
        if (u_isUWhiteSpace(static_cast<UChar32>(c))) {
            folded += ' ';
        } else {
            Engine::AppendUtf8(folded, static_cast<char32_t>(u_foldCase(static_cast<UChar32>(c), U_FOLD_CASE_DEFAULT)));
        }
    }
}

}  // namespace

LocationSearch::LocationSearch(const std::vector<LocationService::Location>& places) {
    ends_.reserve(places.size());
    for (const LocationService::Location& place : places) {
        for (const std::string* text : {&place.Search, &place.Name}) {
            words_ += ' ';
            AppendFolded(words_, *text);
            words_ += textEnd;
        }
        ends_.push_back(words_.size());
    }
}

std::vector<std::size_t> LocationSearch::Find(std::string_view text) const {
    std::vector<std::size_t> found;
    if (text.empty()) {
        found.resize(ends_.size());
        std::iota(found.begin(), found.end(), 0);
        return found;
    }
    std::string wanted = " ";
    AppendFolded(wanted, text);
    auto end = ends_.begin();
    for (std::size_t at = 0; (at = words_.find(wanted, at)) != words_.npos; at = *end) {
        end = std::upper_bound(end, ends_.end(), at);
        found.push_back(static_cast<std::size_t>(end - ends_.begin()));
    }
    return found;
}

}  // namespace Tovu::Sky
