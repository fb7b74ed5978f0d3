#pragma once

#include <span>
#include <vector>

#include "common/foundation/scripts/BidiClass.h"

namespace Tovu {

// The order in which the characters of a paragraph are shown when some of them are read from the right. It follows
// Annex 9 of the Unicode standard, with embeddings, isolates and paired brackets:
//
//   const Bidi paragraph(types, brackets, partners);
//   paragraph.GetReordering({types.size()})   // on one line; the index of the character at each place
//
// Rules L3 and L4 are left to whoever draws: accents stay behind their letters in reading order, and a bracket keeps
// its character. What is wrong with the input is said by an std::invalid_argument.
class Bidi {
public:
    static constexpr BidiLevel kImplicitEmbeddingLevel = 2;  // the first character with a direction decides
    static constexpr BidiLevel kMaxDepth = 125;

    // One entry of each for every character. Brackets of a pair have the same value. A paragraph separator stands at
    // the end, if anywhere.
    Bidi(std::span<const BidiClass> types, std::span<const BracketType> pairTypes, std::span<const char32_t> pairValues,
         BidiLevel paragraphEmbeddingLevel = kImplicitEmbeddingLevel);

    BidiLevel GetBaseLevel() const { return paragraphEmbeddingLevel_; }
    // With a direction in place of what had none.
    const std::vector<BidiClass>& GetResultTypes() const { return resultTypes_; }

    // Lines are given by their ends. White space at the end of a line belongs to the paragraph.
    std::vector<BidiLevel> GetLevels(std::span<const std::size_t> lineBreaks) const;
    std::vector<std::size_t> GetReordering(std::span<const std::size_t> lineBreaks) const;
    static std::vector<std::size_t> ComputeReordering(std::span<const BidiLevel> levels);

private:
    void MatchIsolates();
    BidiLevel LevelOfText(std::size_t begin, std::size_t end) const;
    void ResolveExplicitLevels();
    void ResolveSequences(const std::vector<BidiLevel>& embedding, std::span<const BracketType> pairTypes,
                          std::span<const char32_t> pairValues);
    void RestoreRemoved();

    std::vector<BidiClass> initialTypes_;
    std::vector<BidiClass> resultTypes_;
    std::vector<BidiLevel> resultLevels_;
    // The other end of an isolated part. Without one, the length of the text.
    std::vector<std::size_t> partners_;
    BidiLevel paragraphEmbeddingLevel_;
};

}  // namespace Tovu
