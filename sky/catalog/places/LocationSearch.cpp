#include "sky/catalog/places/LocationSearch.h"

#include <unicode/normalizer2.h>
#include <unicode/uchar.h>
#include <unicode/unistr.h>

#include <algorithm>
#include <functional>
#include <iterator>
#include <numeric>
#include <utility>

#include "engine/base/Utf8.h"

namespace Tovu::Sky {
namespace {

// Letters that Unicode does not take apart into a plain one and a mark, and characters that names have in either form:
// "臺北" and "台北", "鎌ヶ谷" and "鎌ケ谷", "塩竈" and "塩釜".
constexpr std::pair<char32_t, std::string_view> kPlainLetters[] = {
    {U'ß', "ss"}, {U'æ', "ae"},  {U'œ', "oe"},  {U'ø', "o"},   {U'đ', "d"},   {U'ð', "d"},
    {U'þ', "th"}, {U'ł', "l"},   {U'ı', "i"},   {U'’', "'"},   {U'ʻ', "'"},   {U'‐', "-"},
    {U'–', "-"},  {U'臺', "台"}, {U'ヶ', "ケ"}, {U'龍', "竜"}, {U'竈', "釜"}, {U'竃', "釜"},
};

// What people in East Asia put behind the name of a city, district, county, town or village. The names in the list come
// without it, "札幌" for "札幌市".
constexpr std::string_view kKinds[] = {"특별자치시", "특별시", "광역시", "시", "군", "구", "읍", "면", "市", "区", "區",
                                       "县",         "縣",     "町",     "村", "镇", "鎮", "乡", "鄉", "都", "府"};

// What "St. Moritz" and "St Malo" are written out as.
constexpr std::string_view kSaints[] = {"saint", "sankt", "sint"};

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
    static const icu::Normalizer2* const canonical = [] {
        UErrorCode error = U_ZERO_ERROR;
        return icu::Normalizer2::getNFDInstance(error);
    }();
    constexpr char32_t kEndOfAlphabets = 0x2000;
    icu::UnicodeString parts;
    if (c < kEndOfAlphabets && canonical && canonical->getDecomposition(static_cast<UChar32>(c), parts)) {
        for (int i = 0; i < parts.length(); ++i) AppendPlain(folded, parts[i]);
    } else {
        AppendPlain(folded, c);
    }
}

void AppendFolded(std::string& folded, std::string_view text) {
    for (std::size_t at = 0; at < text.size();) {
        const char32_t c = Engine::NextCodePoint(text, at);
        if (u_isUWhiteSpace(static_cast<UChar32>(c))) {
            if (!folded.empty() && folded.back() != ' ') folded += ' ';
            continue;
        }
        if (c == '.') continue;  // "St. Ives" and "Washington DC" are written in both ways
        // As in Turkish, where "İ" is the capital of "i": both of its letters end as a plain one.
        const auto small = static_cast<char32_t>(u_foldCase(static_cast<UChar32>(c), U_FOLD_CASE_EXCLUDE_SPECIAL_I));
        if (small < 0x80) {
            folded += static_cast<char>(small);
        } else {
            AppendWithoutAccents(folded, small);
        }
    }
}

// Keyboards of East Asia also have wide Latin letters and narrow kana: "Ｐａｒｉｓ", "ﾊﾟﾘ".
std::string WithUsualWidths(std::string_view text) {
    UErrorCode error = U_ZERO_ERROR;
    const icu::Normalizer2* usual = icu::Normalizer2::getNFKCInstance(error);
    const auto typed = icu::UnicodeString::fromUTF8({text.data(), static_cast<int>(text.size())});
    std::string result;
    if (U_SUCCESS(error)) usual->normalize(typed, error).toUTF8String(result);
    return U_SUCCESS(error) ? result : std::string(text);
}

// People leave hyphens and apostrophes out, or add them: "Saint Étienne", "L Aquila", "New-York".
constexpr bool IsBetweenWords(char c) {
    return c == ' ' || c == '-' || c == '\'';
}

// Where "st" stands before another word.
std::size_t FindSaint(std::string_view name) {
    std::size_t at = name.find("st");
    for (; at != name.npos; at = name.find("st", at + 1)) {
        const std::size_t end = at + 2;
        if ((at == 0 || IsBetweenWords(name[at - 1])) && end < name.size() && IsBetweenWords(name[end])) break;
    }
    return at;
}

bool BeginsWith(std::string_view words, std::string_view name) {
    if (words.size() < name.size()) return false;
    return std::ranges::equal(words.substr(0, name.size()), name,
                              [](char a, char b) { return a == b || (IsBetweenWords(a) && IsBetweenWords(b)); });
}

}  // namespace

LocationSearch::LocationSearch(const std::vector<LocationService::Location>& places) : places_(places.size()) {
    std::iota(places_.begin(), places_.end(), 0);
    std::ranges::stable_sort(places_, std::greater(), [&](std::uint32_t i) { return places[i].Population; });
    largest_.assign(places_.begin(), places_.begin() + static_cast<std::ptrdiff_t>(std::min(Unasked, places_.size())));
    std::ranges::sort(largest_);
    ends_.reserve(places.size());
    for (const std::uint32_t i : places_) {
        const std::size_t begin = words_.size() - 1;
        for (std::string_view names : {std::string_view(places[i].Search), std::string_view(places[i].Name)}) {
            while (!names.empty()) {
                const std::string_view name = names.substr(0, names.find('\t'));
                names.remove_prefix(std::min(names.size(), name.size() + 1));
                std::string line = "\n ";
                AppendFolded(line, name);
                line += '\n';
                if (words_.find(line, begin) == words_.npos) words_.append(line, 1);
            }
        }
        ends_.push_back(static_cast<std::uint32_t>(words_.size()));
    }
    for (std::uint32_t at = 1; at < words_.size(); ++at) {
        if (words_[at - 1] == ' ') BeginningsWith(words_[at]).push_back(at);
    }
}

std::vector<std::size_t> LocationSearch::Find(std::string_view text) const {
    std::string wanted;
    AppendFolded(wanted, WithUsualWidths(text));
    const bool isComplete = wanted.ends_with(' ');  // keyboards put one behind a word that they complete
    if (isComplete) wanted.pop_back();
    if (wanted.empty()) return largest_;
    enum Match : std::uint8_t { Whole, WithoutKind, Beginning, Inside, None };
    std::vector<Match> matches(places_.size(), None);
    const auto compare = [&](std::string_view name, Match whole, Match beginning, Match inside) {
        std::size_t place = 0;
        for (const std::uint32_t at : BeginningsWith(name[0])) {
            if (!BeginsWith(std::string_view(words_).substr(at), name)) continue;
            while (ends_[place] <= at) ++place;
            const char next = words_[at + name.size()];
            if (isComplete && next != '\n' && !IsBetweenWords(next)) continue;
            const bool isBeginning = words_[at - 2] == '\n';
            matches[place] = std::min(matches[place], !isBeginning ? inside : next == '\n' ? whole : beginning);
        }
    };
    compare(wanted, Whole, Beginning, Inside);
    if (const std::size_t at = FindSaint(wanted); at != wanted.npos) {
        for (const std::string_view saint : kSaints)
            compare(std::string(wanted).replace(at, 2, saint), Whole, Beginning, Inside);
    }
    for (const std::string_view kind : kKinds) {
        if (wanted.size() <= kind.size() || !wanted.ends_with(kind)) continue;
        compare(std::string_view(wanted).substr(0, wanted.size() - kind.size()), WithoutKind, None, None);
        break;
    }
    std::vector<std::size_t> found;
    for (const Match match : {Whole, WithoutKind, Beginning, Inside}) {
        for (std::size_t i = 0; i < matches.size(); ++i) {
            if (matches[i] == match) found.push_back(places_[i]);
        }
    }
    return found;
}

}  // namespace Tovu::Sky
