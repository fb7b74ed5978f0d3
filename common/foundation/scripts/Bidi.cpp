/*
 * Finds the embedding level of each character of one paragraph, and from the levels the order in
 * which each line shows its characters, by the Unicode bidirectional algorithm. The constructor
 * does all the resolving in a fixed order of steps, each of which reads what the earlier ones
 * left. GetLevels and GetReordering then answer for given line breaks without changing the object,
 * so one paragraph can be broken in several ways. The original types are kept beside the resolved
 * ones, because late steps still ask what a character was.
 */
#include "common/foundation/scripts/Bidi.h"

#include <fmt/format.h>

#include <algorithm>
#include <numeric>
#include <stdexcept>

#include "common/foundation/scripts/BracketPairResolver.h"
#include "common/foundation/scripts/IsolatingRunSequence.h"

namespace Tovu {
namespace {

using enum BidiClass;

bool BeginsIsolate(BidiClass type) {
    return type == LRI || type == RLI || type == FSI;
}

// Explicit embeddings take no part once they have set the levels (rule X9).
bool IsRemovedByX9(BidiClass type) {
    return type == LRE || type == LRO || type == RLE || type == RLO || type == PDF || type == BN;
}

// What falls back to the paragraph level at the end of a line. Isolate marks and removed
// characters count too, or they would cut a stretch of trailing spaces short.
bool IsWhitespace(BidiClass type) {
    return type == WS || IsRemovedByX9(type) || BeginsIsolate(type) || type == PDI;
}

template <class... Arguments>
[[noreturn]] void Refuse(fmt::format_string<Arguments...> text, Arguments&&... arguments) {
    throw std::invalid_argument(fmt::format(text, std::forward<Arguments>(arguments)...));
}

void CheckInput(std::span<const BidiClass> types, std::span<const BracketType> pairTypes,
                std::span<const char32_t> pairValues, BidiLevel level) {
    for (std::size_t i = 0; i < types.size(); ++i) {
        // Relies on L being the first and PDI the last of the enumeration.
        if (types[i] < L || types[i] > PDI) Refuse("illegal type value at {}: {}", i, static_cast<int>(types[i]));
        // A paragraph separator may only come last, so longer text has to be split into paragraphs
        // beforehand.
        if (types[i] == B && i + 1 < types.size()) Refuse("B type before end of paragraph at index: {}", i);
    }
    for (std::size_t i = 0; i < pairTypes.size(); ++i) {
        if (pairTypes[i] < BracketType::None || pairTypes[i] > BracketType::Closing) {
            Refuse("illegal pairType value at {}: {}", i, static_cast<int>(pairTypes[i]));
        }
    }
    if (pairTypes.size() != pairValues.size()) Refuse("pairTypes is different length from pairValues");
    if (pairTypes.size() != types.size()) Refuse("pairTypes is different length from types");
    if (level < 0 || level > Bidi::kImplicitEmbeddingLevel) {
        Refuse("illegal paragraph embedding level: {}", static_cast<int>(level));
    }
}

void CheckLineBreaks(std::span<const std::size_t> lineBreaks, std::size_t length) {
    std::size_t previous = 0;
    for (std::size_t i = 0; i < lineBreaks.size(); ++i) {
        // A break is the exclusive end of a line and must lie beyond the one before: ten
        // characters in two lines may have 4 and 10. A leading 0 is refused too, so no line is
        // empty; empty text takes an empty list.
        if (lineBreaks[i] <= previous) Refuse("bad linebreak: {} at index: {}", lineBreaks[i], i);
        previous = lineBreaks[i];
    }
    if (previous != length) Refuse("last linebreak must be at {}", length);
}

}  // namespace

Bidi::Bidi(std::span<const BidiClass> types, std::span<const BracketType> pairTypes,
           std::span<const char32_t> pairValues, BidiLevel paragraphEmbeddingLevel)
    : initialTypes_(types.begin(), types.end()),
      resultTypes_(initialTypes_),
      paragraphEmbeddingLevel_(paragraphEmbeddingLevel) {
    // Comes before all steps, since they index the bracket spans by the positions of the types
    // without checking again.
    CheckInput(types, pairTypes, pairValues, paragraphEmbeddingLevel);
    // LevelOfText jumps over isolated parts by these partners, so they must be known before it is
    // called.
    MatchIsolates();
    if (paragraphEmbeddingLevel_ == kImplicitEmbeddingLevel) paragraphEmbeddingLevel_ = LevelOfText(0, types.size());
    resultLevels_.assign(types.size(), paragraphEmbeddingLevel_);
    ResolveExplicitLevels();
    // The copy keeps the explicit levels readable: the sequences write into resultLevels_ while
    // later ones still look for their borders.
    ResolveSequences(std::vector(resultLevels_), pairTypes, pairValues);
    RestoreRemoved();
}

void Bidi::MatchIsolates() {
    // The length of the text stands for no partner. It remains for an isolate that is never closed
    // and for a PDI that closes nothing.
    partners_.assign(initialTypes_.size(), initialTypes_.size());
    std::vector<std::size_t> open;
    for (std::size_t i = 0; i < initialTypes_.size(); ++i) {
        if (BeginsIsolate(initialTypes_[i])) {
            open.push_back(i);
        } else if (initialTypes_[i] == PDI && !open.empty()) {
            partners_[i] = open.back();
            partners_[open.back()] = i;
            open.pop_back();
        }
    }
}

// By the first letter that stands in no isolated part (P2, P3).
BidiLevel Bidi::LevelOfText(std::size_t begin, std::size_t end) const {
    for (std::size_t i = begin; i < end; ++i) {
        if (initialTypes_[i] == L) return 0;
        if (initialTypes_[i] == R || initialTypes_[i] == AL) return 1;
        // Goes on behind the matching PDI. Without one the index becomes the length of the text,
        // which ends the loop.
        if (BeginsIsolate(initialTypes_[i])) i = partners_[i];
    }
    return 0;
}

void Bidi::ResolveExplicitLevels() {
    struct Status {
        BidiLevel level;
        BidiClass override;  // ON for none
        bool isIsolate;
    };
    // The bottom entry is the paragraph itself. Neither way of ending removes it, so back() always
    // has an entry to give.
    std::vector<Status> stack{{paragraphEmbeddingLevel_, ON, false}};
    // What began too deep changes no level, and neither does its end.
    int overflowIsolates = 0;
    int overflowEmbeddings = 0;
    int isolates = 0;

    const auto begin = [&](bool fromTheRight, BidiClass override, bool isIsolate) {
        // The next odd level for right to left, the next even one for left to right: from 0 these
        // are 1 and 2, from 1 they are 3 and 2.
        const int next = fromTheRight ? (stack.back().level + 1) | 1 : (stack.back().level + 2) & ~1;
        if (next <= kMaxDepth && overflowIsolates == 0 && overflowEmbeddings == 0) {
            isolates += isIsolate;
            stack.push_back({static_cast<BidiLevel>(next), override, isIsolate});
        } else if (isIsolate) {
            ++overflowIsolates;
        } else if (overflowIsolates == 0) {
            // Within an isolate that began too deep, embeddings are not even counted, since its
            // end settles them all.
            ++overflowEmbeddings;
        }
    };
    const auto endEmbedding = [&] {
        // A PDF in there has nothing to end. Further down, the test for an isolate keeps a PDF
        // from closing an embedding that began outside the isolate around it.
        if (overflowIsolates > 0) return;
        if (overflowEmbeddings > 0) {
            --overflowEmbeddings;
        } else if (stack.size() > 1 && !stack.back().isIsolate) {
            stack.pop_back();
        }
    };
    const auto endIsolate = [&] {
        if (overflowIsolates > 0) {
            --overflowIsolates;
        } else if (isolates > 0) {
            // The end of an isolate also ends the embeddings left open inside it, counted or on
            // the stack. As a valid isolate is open here, the loop is sure to find its entry.
            overflowEmbeddings = 0;
            while (!stack.back().isIsolate) stack.pop_back();
            stack.pop_back();
            --isolates;
        }
    };

    for (std::size_t i = 0; i < initialTypes_.size(); ++i) {
        const BidiClass type = initialTypes_[i];
        switch (type) {
            case LRE:
            case RLE:
                begin(type == RLE, ON, false);
                break;
            case LRO:
            case RLO:
                begin(type == RLO, type == RLO ? R : L, false);
                break;
            case PDF:
                endEmbedding();
                break;
            case LRI:
            case RLI:
            case FSI:
                // The mark stands at the level around it, so the level is read before begin pushes
                // a new one. For a PDI it is read after the pop. Both ends thus share a level, and
                // ResolveSequences can link them.
                resultLevels_[i] = stack.back().level;
                // An FSI takes its direction from its own content, up to its PDI or the end of the
                // text.
                begin(type == RLI || (type == FSI && LevelOfText(i + 1, partners_[i]) == 1), ON, true);
                break;
            case PDI:
                endIsolate();
                resultLevels_[i] = stack.back().level;
                break;
            case B:
                break;
            default:
                resultLevels_[i] = stack.back().level;
                // Under an override the character counts as a strong L or R in all later rules.
                if (stack.back().override != ON && type != BN) resultTypes_[i] = stack.back().override;
        }
    }
}

// Puts stretches of one level together where an isolated part lies between them (BD13), and resolves each sequence.
void Bidi::ResolveSequences(const std::vector<BidiLevel>& embedding, std::span<const BracketType> pairTypes,
                            std::span<const char32_t> pairValues) {
    const std::size_t length = initialTypes_.size();
    std::vector<std::size_t> kept;  // without what rule X9 removes
    // The place of each character in the kept list, for the jump from an isolate to its PDI.
    std::vector<std::size_t> places(length);
    for (std::size_t i = 0; i < length; ++i) {
        places[i] = kept.size();
        if (!IsRemovedByX9(initialTypes_[i])) kept.push_back(i);
    }
    const auto levelAt = [&](std::size_t place) {
        return place < kept.size() ? embedding[kept[place]] : paragraphEmbeddingLevel_;
    };
    const auto beginsRun = [&](std::size_t place) {
        return place == 0 || place == kept.size() || levelAt(place) != levelAt(place - 1);
    };

    for (std::size_t start = 0; start < kept.size(); ++start) {
        const std::size_t first = kept[start];
        // A stretch that opens with a matched PDI continues the sequence of its isolate and is
        // taken in from there, so it starts none of its own.
        if (!beginsRun(start) || (initialTypes_[first] == PDI && partners_[first] != length)) continue;
        IsolatingRunSequence sequence;
        std::size_t next = start;
        while (true) {
            do sequence.indexes.push_back(kept[next++]);
            while (!beginsRun(next));
            const std::size_t last = sequence.indexes.back();
            // For a, RLI, b, PDI, c in Latin letters, the first sequence is a, RLI, PDI, c, and b
            // forms another.
            if (!BeginsIsolate(initialTypes_[last]) || partners_[last] == length) break;
            next = places[partners_[last]];
        }
        sequence.level = embedding[first];
        const bool endsInIsolate = BeginsIsolate(initialTypes_[sequence.indexes.back()]);
        const BidiLevel before = start == 0 ? paragraphEmbeddingLevel_ : levelAt(start - 1);
        // Behind an isolate that is never closed, the paragraph level counts instead of the level
        // of its content.
        const BidiLevel after = endsInIsolate ? paragraphEmbeddingLevel_ : levelAt(next);
        // The higher level at a border gives the direction there: a sequence of level 1 between
        // text of level 0 has R at both ends.
        sequence.sos = TypeForLevel(std::max(sequence.level, before));
        sequence.eos = TypeForLevel(std::max(sequence.level, after));

        std::vector<BracketType> brackets;
        std::vector<char32_t> values;
        for (const std::size_t i : sequence.indexes) {
            sequence.types.push_back(resultTypes_[i]);
            brackets.push_back(pairTypes[i]);
            values.push_back(pairValues[i]);
        }
        // The order matters: brackets are judged by types that the weak rules have settled, and
        // need their direction before the neutral rules treat what is left.
        sequence.ResolveWeakTypes();
        BracketPairResolver(brackets, values).ResolveBrackets(sequence.types, sequence.sos, sequence.level);
        sequence.ResolveNeutralTypes();
        for (std::size_t i = 0; i < sequence.indexes.size(); ++i) {
            // The pieces of a sequence may lie apart in the text; indexes leads each result back
            // to its character.
            resultTypes_[sequence.indexes[i]] = sequence.types[i];
            resultLevels_[sequence.indexes[i]] = sequence.ResolvedLevel(sequence.types[i]);
        }
    }
}

void Bidi::RestoreRemoved() {
    for (std::size_t i = 0; i < initialTypes_.size(); ++i) {
        if (!IsRemovedByX9(initialTypes_[i])) continue;
        resultTypes_[i] = initialTypes_[i];
        // Going forward, several removed characters in a row take the level of the last kept one
        // before them, so they do not split its stretch when a line is reordered.
        resultLevels_[i] = i == 0 ? paragraphEmbeddingLevel_ : resultLevels_[i - 1];
    }
}

std::vector<BidiLevel> Bidi::GetLevels(std::span<const std::size_t> lineBreaks) const {
    CheckLineBreaks(lineBreaks, initialTypes_.size());
    std::vector<BidiLevel> levels = resultLevels_;
    // Asks the original types, as the resolved ones no longer show which characters were spaces.
    const auto resetWhitespaceBefore = [&](std::size_t end) {
        while (end > 0 && IsWhitespace(initialTypes_[end - 1])) levels[--end] = paragraphEmbeddingLevel_;
    };
    for (std::size_t i = 0; i < levels.size(); ++i) {
        if (initialTypes_[i] != B && initialTypes_[i] != S) continue;
        levels[i] = paragraphEmbeddingLevel_;
        resetWhitespaceBefore(i);
    }
    // Right-to-left letter, space, letter in a paragraph of level 0 have the levels 1, 1, 1. With
    // breaks at 2 and 3 the space ends a line, and they become 1, 0, 1.
    for (const std::size_t end : lineBreaks) resetWhitespaceBefore(end);
    return levels;
}

std::vector<std::size_t> Bidi::GetReordering(std::span<const std::size_t> lineBreaks) const {
    const std::vector<BidiLevel> levels = GetLevels(lineBreaks);
    std::vector<std::size_t> order;
    std::size_t begin = 0;
    for (const std::size_t end : lineBreaks) {
        // The places count from the start of the line, so begin is added. An entry of the result
        // is the index of the character shown at that place.
        for (const std::size_t place : ComputeReordering(std::span(levels).subspan(begin, end - begin))) {
            order.push_back(begin + place);
        }
        begin = end;
    }
    return order;
}

// Turns each stretch around that is at least so deep, from the deepest level up to the first (L2).
std::vector<std::size_t> Bidi::ComputeReordering(std::span<const BidiLevel> levels) {
    std::vector<std::size_t> order(levels.size());
    std::iota(order.begin(), order.end(), std::size_t{0});
    // An empty line has no greatest level to read.
    const BidiLevel deepest = levels.empty() ? BidiLevel{0} : *std::ranges::max_element(levels);
    // The levels 1, 2, 2, a letter before a number, give 0, 2, 1 after level 2 and 1, 2, 0 after
    // level 1: the number stands left of the letter and still reads left to right.
    for (BidiLevel level = deepest; level > 0; --level) {
        for (std::size_t begin = 0; begin < levels.size(); ++begin) {
            std::size_t end = begin;
            while (end < levels.size() && levels[end] >= level) ++end;
            std::reverse(order.begin() + static_cast<std::ptrdiff_t>(begin),
                         order.begin() + static_cast<std::ptrdiff_t>(end));
            // The character at end is below the level or past the line, so the loop may step over
            // it.
            begin = end;
        }
    }
    return order;
}

}  // namespace Tovu
