#include "sky/catalog/places/LocationSearch.h"

#include <unicode/uchar.h>
#include <unicode/unorm2.h>

#include <algorithm>
#include <cstring>
#include <functional>
#include <iterator>
#include <numeric>
#include <utility>

#include "engine/base/Utf8.h"

namespace Tovu::Sky {
namespace {

// Ends a name, so that nothing typed can match beyond it.
constexpr char nameEnd = '\n';

// Letters that Unicode does not take apart into a plain one and a mark.
constexpr std::pair<char32_t, std::string_view> kPlainLetters[] = {
    {U'ß', "ss"}, {U'æ', "ae"}, {U'œ', "oe"}, {U'ø', "o"}, {U'đ', "d"},
    {U'ð', "d"},  {U'þ', "th"}, {U'ł', "l"},  {U'ı', "i"}, {U'’', "'"},
};

// Accents of the European scripts. The marks of others are no decoration.
constexpr bool IsAccent(char32_t c) {
    return c >= 0x300 && c <= 0x36F;
}

void AppendPlain(std::string& folded, char32_t c) {
    const auto plain = std::ranges::find(kPlainLetters, c, [](const auto& entry) { return entry.first; });
    if (plain != std::end(kPlainLetters)) {
        folded += plain->second;
    } else if (!IsAccent(c)) {
        Engine::AppendUtf8(folded, c);
    }
}

// Takes the accents off a letter, "ö" and "ọ̈" become "o".
void AppendWithoutAccents(std::string& folded, char32_t c) {
    static const UNormalizer2* const canonical = [] {
        UErrorCode error = U_ZERO_ERROR;
        return unorm2_getNFDInstance(&error);
    }();
    constexpr char32_t kEndOfAlphabets = 0x2000;
    UChar parts[8];
    UErrorCode error = U_ZERO_ERROR;
    const int length = c < kEndOfAlphabets && canonical
                           ? unorm2_getDecomposition(canonical, static_cast<UChar32>(c), parts, 8, &error)
                           : -1;
    if (length < 0 || U_FAILURE(error)) {
        AppendPlain(folded, c);
    } else {
        for (int i = 0; i < length; ++i) AppendPlain(folded, parts[i]);
    }
}

void AppendFolded(std::string& folded, std::string_view text) {
    for (std::size_t at = 0; at < text.size();) {
        const char32_t c = Engine::NextCodePoint(text, at);
        if (u_isUWhiteSpace(static_cast<UChar32>(c))) {
            folded += ' ';
            continue;
        }
        const auto small = static_cast<char32_t>(u_foldCase(static_cast<UChar32>(c), U_FOLD_CASE_DEFAULT));
        if (small < 0x80) {
            folded += static_cast<char>(small);
        } else {
            AppendWithoutAccents(folded, small);
        }
    }
}

// As std::string::find, which is five times slower where each word begins with what is looked for: a blank.
std::size_t FindFrom(std::size_t begin, const std::string& text, const std::string& wanted) {
    const void* found = memmem(text.data() + begin, text.size() - begin, wanted.data(), wanted.size());
    return found ? static_cast<std::size_t>(static_cast<const char*>(found) - text.data()) : text.npos;
}

}  // namespace

LocationSearch::LocationSearch(const std::vector<LocationService::Location>& places)
    : ranks_(places.size()), places_(places.size()) {
    ends_.reserve(places.size());
    for (const LocationService::Location& place : places) {
        for (std::string_view names : {std::string_view(place.Search), std::string_view(place.Name)}) {
            while (!names.empty()) {
                const std::string_view name = names.substr(0, names.find('\t'));
                names.remove_prefix(std::min(names.size(), name.size() + 1));
                words_ += ' ';
                AppendFolded(words_, name);
                words_ += nameEnd;
            }
        }
        ends_.push_back(words_.size());
    }
    std::iota(places_.begin(), places_.end(), 0);
    std::ranges::stable_sort(places_, std::greater(), [&](std::uint32_t i) { return places[i].Population; });
    for (std::uint32_t rank = 0; rank < places_.size(); ++rank) ranks_[places_[rank]] = rank;
}

std::vector<std::size_t> LocationSearch::Find(std::string_view text) const {
    std::vector<std::size_t> found;
    if (text.empty()) {
        found.assign(places_.begin(), places_.begin() + static_cast<std::ptrdiff_t>(std::min(Unasked, places_.size())));
        std::ranges::sort(found);
        return found;
    }
    std::string wanted = " ";
    AppendFolded(wanted, text);
    enum Match : std::uint8_t { Whole, Beginning, Inside, None };
    std::vector<Match> matches(places_.size(), None);  // by the sizes of the places
    std::size_t place = 0;
    for (std::size_t at = 0; (at = FindFrom(at, words_, wanted)) != words_.npos; ++at) {
        while (ends_[place] <= at) ++place;
        const bool isBeginning = at == 0 || words_[at - 1] == nameEnd;
        const bool isWhole = isBeginning && words_[at + wanted.size()] == nameEnd;
        Match& best = matches[ranks_[place]];
        best = std::min(best, isWhole ? Whole : isBeginning ? Beginning : Inside);
    }
    for (const Match match : {Whole, Beginning, Inside}) {
        for (std::size_t rank = 0; rank < matches.size(); ++rank) {
            if (matches[rank] == match) found.push_back(places_[rank]);
        }
    }
    return found;
}

}  // namespace Tovu::Sky
