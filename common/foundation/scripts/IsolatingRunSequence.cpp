/*
 * The classes of one sequence are worked down in place, in `types`, until each character has a
 * direction or is a number. ResolveWeakTypes has to run before ResolveNeutralTypes, because
 * StrongType takes AL for a neutral. ResolvedLevel comes last and changes nothing.
 */
#include "common/foundation/scripts/IsolatingRunSequence.h"

#include <algorithm>

namespace Tovu {
namespace {

using enum BidiClass;

bool IsIsolateControl(BidiClass type) {
    return type == LRI || type == RLI || type == FSI || type == PDI;
}

}  // namespace

void IsolatingRunSequence::ResolveWeakTypes() {
    const std::size_t count = types.size();

    BidiClass previous = sos;
    for (BidiClass& type : types) {
        // `previous` holds the class already changed, so several accents in a row all follow the
        // same letter.
        if (type == NSM) type = IsIsolateControl(previous) ? ON : previous;
        previous = type;
    }

    BidiClass letter = sos;
    for (BidiClass& type : types) {
        if (type == L || type == R || type == AL) letter = type;
        // This has to happen while AL still differs from R, thus before the replacement below.
        if (type == EN && letter == AL) type = AN;
    }
    std::ranges::replace(types, AL, R);

    // Only a single sign between two equal numbers joins them: EN CS EN becomes EN EN EN, while EN
    // CS CS EN stays.
    for (std::size_t i = 1; i + 1 < count; ++i) {
        const BidiClass number = types[i - 1];
        if (number != types[i + 1]) continue;
        if ((types[i] == ES && number == EN) || (types[i] == CS && (number == EN || number == AN))) types[i] = number;
    }

    for (std::size_t i = 0; i < count;) {
        std::size_t end = i;
        while (end < count && types[end] == ET) ++end;
        // One digit on either side is enough for the whole run: ET ET EN becomes EN EN EN.
        const bool standsByNumber = (i > 0 && types[i - 1] == EN) || (end < count && types[end] == EN);
        std::fill(types.begin() + static_cast<std::ptrdiff_t>(i), types.begin() + static_cast<std::ptrdiff_t>(end),
                  standsByNumber ? EN : ON);
        i = end + 1;
    }
    std::ranges::replace_if(
        types, [](BidiClass type) { return type == ES || type == CS; }, ON);

    // Digits after L turn into L only now, since the steps above look for EN.
    letter = sos;
    for (BidiClass& type : types) {
        if (type == L || type == R) letter = type;
        if (type == EN && letter == L) type = L;
    }
}

void IsolatingRunSequence::ResolveNeutralTypes() {
    BidiClass before = sos;
    for (std::size_t i = 0; i < types.size();) {
        if (StrongType(types[i]) != ON) {
            before = StrongType(types[i++]);
            continue;
        }
        std::size_t end = i;
        while (end < types.size() && StrongType(types[end]) == ON) ++end;
        const BidiClass after = end < types.size() ? StrongType(types[end]) : eos;
        // At level 1, a neutral between R and L becomes R, the direction of the level; between two
        // L it becomes L. Numbers count as R here.
        for (; i < end; ++i) types[i] = before == after ? before : TypeForLevel(level);
    }
}

BidiLevel IsolatingRunSequence::ResolvedLevel(BidiClass type) const {
    // At level 1, R stays at 1 and all else goes to 2; at level 0, L stays at 0, R goes to 1 and
    // numbers to 2.
    if (level % 2 != 0) return static_cast<BidiLevel>(level + (type == R ? 0 : 1));
    return static_cast<BidiLevel>(level + (type == L ? 0 : type == R ? 1 : 2));
}

}  // namespace Tovu
