#include "common/foundation/scripts/BidiConvert.h"

#include <algorithm>
#include <stdexcept>

#include "common/foundation/scripts/Bidi.h"
#include "engine/base/Global.h"
#include "engine/base/Utf8.h"
#include "engine/files/Files.h"
#include "engine/files/Folders.h"

namespace Tovu {
namespace {

std::string Table(const char* name) {
    const std::string path = Engine::Files::Join(Engine::Global<Engine::Folders>().ReadOnlyData(), name);
    std::optional<std::string> records = Engine::Files::Read(path);
    if (!records) throw std::runtime_error("BidiConvert: " + path + " cannot be read");
    return *std::move(records);
}

}  // namespace

BidiConvert::BidiConvert() : charmap_(Table("unicodesym.txt")), bracketmap_(Table("unicodebra.txt")) {}

BidiConvert& BidiConvert::Instance() {
    return Engine::Global<BidiConvert>();
}

std::string BidiConvert::Convert(std::string_view text) const {
    const std::u32string characters = Engine::ToCodePoints(text);
    std::u32string result;
    auto begin = characters.begin();
    while (begin != characters.end()) {
        const auto end = std::find_if(begin, characters.end(),
                                      [&](char32_t c) { return charmap_.GetMappedChar(c) == BidiClass::B; });
        result += ConvertParagraph({begin, end});
        begin = end;
        if (end != characters.end()) result += *begin++;
    }
    return Engine::ToUtf8(result);
}

std::u32string BidiConvert::ConvertParagraph(std::u32string_view text) const {
    if (text.empty()) return {};
    const Bidi paragraph(charmap_.GetCodes(text), bracketmap_.GetBracketTypes(text),
                         bracketmap_.GetBracketValues(text));
    std::u32string result;
    for (const std::size_t place : paragraph.GetReordering(std::vector{text.size()})) result += text[place];
    return result;
}

}  // namespace Tovu
