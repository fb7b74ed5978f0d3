/*
 * Picks a font by the tag of a font size from a fixed table of family names, and falls back to the
 * default font for tags outside it.
 */
#include "common/interface/look/Typefaces.h"

#include <map>

#include "engine/base/Global.h"
#include "engine/text/Font.h"

namespace Tovu::Interface {

const Engine::Font& FontOfSize(const std::string& sizeTag) {
    // Built once, at the first call. "tnum" is the OpenType feature for figures of equal width,
    // with which columns line up.
    static const std::map<std::string, const char*> kFamilies = {
        {"SizeDisplay", "Inter Display:tnum"}, {"SizeTimeMachine", "Inter Display:tnum"},
        {"SizeHeadline", "Inter Display"},     {"SizeTitle", "Inter Semi Bold"},
        {"SizeBar", "Inter Semi Bold"},        {"SizeLabel", "Inter Semi Bold"},
        {"SizeSection", "Inter Semi Bold"},    {"SizeTimeLine", "Inter Semi Bold"},
        {"SizeSmall", "Inter Medium"},         {"SizeCaption", "Inter Medium"},
        {"SizeTable", "Inter Medium:tnum"},    {"Table_Header0_FontSize", "Inter Medium:tnum"},
    };
    auto& fonts = Engine::Global<Engine::Fonts>();
    const auto found = kFamilies.find(sizeTag);
    return found != kFamilies.end() ? fonts.Find(found->second) : fonts.Default();
}

}  // namespace Tovu::Interface
