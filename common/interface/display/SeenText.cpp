/*
 * Rewrites a tagged text from stored order into the order in which it is seen. The constructor
 * reads the tags into characters and spans, finds which character shows at each place, and writes
 * runs of one look, each within its own tags. Along the way it notes where each character went,
 * and from that fills the map from stored to shown places.
 */
#include "common/interface/display/SeenText.h"

#include <fmt/format.h>

#include <algorithm>
#include <numeric>

#include "common/interface/look/ColorHexExtension.h"
#include "engine/base/Utf8.h"
#include "engine/text/ReadingOrder.h"
#include "engine/text/RichText.h"

namespace Tovu::Interface {
namespace {

using Engine::RichText;

// The tags before and behind characters of one look.
struct TagPair {
    explicit TagPair(const RichText::Span& look) {
        if (look.style.bold) Add("b");
        if (look.style.italic) Add("i");
        if (look.pixelSize != 0) Add("size", fmt::format("={}", look.pixelSize));
        if (look.color) Add("color", "=#" + Hex(*look.color));
    }
    void Add(std::string_view name, std::string_view value = "") {
        opening += fmt::format("<{}{}>", name, value);
        // Closing tags go in front of the earlier ones, so that they nest: bold and italic give
        // "<b><i>" and "</i></b>".
        closing = fmt::format("</{}>", name) + closing;
    }

    std::string opening;
    std::string closing;
};

}  // namespace

SeenText::SeenText(const std::string& stored) : text(stored) {
    const RichText rich = Engine::ReadRichText(stored, true, {});
    const Engine::ReadingOrder order(rich.characters);
    std::vector<std::size_t> sources(rich.characters.size());  // which character shows at each place
    // Turns the order round: Place tells where a character goes, sources tells which character a
    // place takes.
    for (std::size_t i = 0; i < sources.size(); ++i) sources[static_cast<std::size_t>(order.Place(i))] = i;
    places.resize(static_cast<std::size_t>(rich.places.back()) + 1);
    // Nothing changes its place, so the stored text stays as it is and each place maps to itself.
    // An empty text ends here too.
    if (std::ranges::is_sorted(sources)) {
        std::iota(places.begin(), places.end(), 0);
        return;
    }

    std::vector<const RichText::Span*> looks;  // of each character
    for (std::size_t i = 1; i < rich.spans.size(); ++i) {
        // Fills only the new entries, so each span covers the characters up to the next one's
        // begin. Spans that begin at 0 and 2 give the first look to characters 0 and 1.
        looks.resize(static_cast<std::size_t>(rich.spans[i].begin), &rich.spans[i - 1]);
    }
    looks.resize(sources.size(), &rich.spans.back());

    text.clear();
    int length = 0;
    std::vector<int> shown(sources.size() + 1);  // where each character went
    for (std::size_t at = 0; at < sources.size();) {
        // Looks are compared as pointers to spans. A span that the reordering tears apart is
        // written as several runs, each with its own pair of tags.
        const RichText::Span* look = looks[sources[at]];
        const TagPair tags(*look);
        text += tags.opening;
        // Lengths count characters, not bytes. The tags are plain ASCII, where both are the same.
        length += static_cast<int>(tags.opening.size());
        for (; at < sources.size() && looks[sources[at]] == look; ++at) {
            Engine::AppendUtf8(text, order.Shown()[at]);
            shown[sources[at]] = length++;
        }
        text += tags.closing;
        length += static_cast<int>(tags.closing.size());
    }
    shown.back() = length;
    std::size_t next = 0;
    // Places of tags take the position of the next character. In "<b>אב</b> ג" places 0 to 3 all
    // lead to 6, where the first letter now stands, and the end leads to the new length, 11.
    for (int place = 0; place <= rich.places.back(); ++place) {
        places[static_cast<std::size_t>(place)] = shown[next];
        if (place == rich.places[next]) ++next;
    }
}

}  // namespace Tovu::Interface
