#include "common/foundation/scripts/BidiConvert.h"

#include <algorithm>

#include "engine/base/Global.h"
#include "engine/base/Utf8.h"

namespace Tovu {

BidiConvert& BidiConvert::Instance() {
    return Engine::Global<BidiConvert>();
}

std::string BidiConvert::Convert(std::string_view text, Signs signs) const {
    // Latin, Greek and Cyrillic letters begin with lower bytes than all that run from the right.
    constexpr unsigned char kFirstOther = 0xD6;
    if (std::ranges::all_of(text, [](unsigned char c) { return c < kFirstOther; })) return std::string(text);
    return Engine::ToUtf8(Engine::ReadingOrder(Engine::ToCodePoints(text), signs).Shown());
}

}  // namespace Tovu
