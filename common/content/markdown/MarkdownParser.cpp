/*
 * Turns a text into a flat list of blocks. LinesOf first evens out line ends, tabs and blank
 * lines, so that the readers need to look for plain spaces only. Parse then offers each line to
 * ReadHeader and after it to ReadListItem, which answer null for a line that is not theirs; what
 * both refuse is gathered in the open text block. Links and bold words come last, on finished
 * blocks, so their functions see the lines of a block together.
 */
#include "common/content/markdown/MarkdownParser.h"

#include <fmt/format.h>

#include <algorithm>
#include <charconv>
#include <limits>

#include "common/content/markdown/InlineText.h"

namespace Tovu::Markdown {
namespace {

constexpr std::size_t kTabWidth = 4;
constexpr std::size_t kMostIndent = 3;
constexpr std::size_t kMostLevels = 6;

// Without tabs, and without anything where there are only spaces.
std::vector<std::string> LinesOf(std::string_view text) {
    // There is one line from the start and endLine() opens another, so back() is valid throughout.
    // The list therefore ends with an empty line, which adds no block in Parse.
    std::vector<std::string> lines(1);
    std::size_t column = 0;
    const auto endLine = [&] {
        std::string& line = lines.back();
        if (line.find_first_not_of(' ') == line.npos) line.clear();
        lines.emplace_back();
        column = 0;
    };
    for (std::size_t i = 0; i < text.size(); ++i) {
        const char c = text[i];
        if (c == '\t') {
            // Up to the next multiple of four: a tab at column 5 becomes 4 - 1 = 3 spaces.
            const std::size_t spaces = kTabWidth - column % kTabWidth;
            lines.back().append(spaces, ' ');
            column += spaces;
        } else if (c == '\n') {
            endLine();
        } else if (c == '\r') {
            // The \r of "\r\n" leaves the work to the \n, and one at the very end to the last
            // endLine().
            if (i + 1 < text.size() && text[i + 1] != '\n') endLine();
        } else if (c != AutoLinkPreventionMarker.front()) {
            // The first character of the marker is dropped from the input, so a text cannot bring
            // a marker of its own.
            lines.back() += c;
            // Bytes of the form 10xxxxxx continue a UTF-8 character and take no column.
            if ((c & 0xC0) != 0x80) ++column;
        }
    }
    endLine();
    return lines;
}

std::string_view WithoutSpaces(std::string_view line) {
    return line.substr(std::min(line.find_first_not_of(' '), line.size()));
}

// "## Title ##"
BlockPtr ReadHeader(std::string_view line) {
    const std::size_t level = std::min(line.find_first_not_of('#'), line.size());
    const std::string_view rest = WithoutSpaces(line.substr(level));
    // The sum equals the length of the line when no space follows the signs, so "#Title" stays
    // text.
    if (level == 0 || level > kMostLevels || rest.empty() || rest.size() + level == line.size()) return nullptr;
    std::string_view title = rest.substr(0, rest.find_last_not_of('#') + 1);
    title = title.substr(0, title.find_last_not_of(' ') + 1);
    // In "# ##" the closing signs are all there is, so one of them is kept as the title.
    return std::make_unique<HeaderBlock>(title.empty() ? rest.substr(0, 1) : title, static_cast<int>(level));
}

// "- item" or "3. item"
BlockPtr ReadListItem(std::string_view line) {
    const std::string_view marker = WithoutSpaces(line);
    if (marker.empty() || line.size() - marker.size() > kMostIndent) return nullptr;
    const std::size_t digits = std::min(marker.find_first_not_of("0123456789"), marker.size());
    const bool isOrdered = digits > 0 && marker.substr(digits).starts_with(". ");
    if (!isOrdered && (std::string_view("*+-").find(marker[0]) == marker.npos || !marker.substr(1).starts_with(' '))) {
        return nullptr;
    }
    // For a bullet digits is 0 and one character is skipped; for "3. item" it is 1, and both "3"
    // and "." go.
    const std::string_view text = WithoutSpaces(marker.substr(digits + 1));
    if (!isOrdered) return std::make_unique<UnorderedListBlock>(text);
    int index = std::numeric_limits<int>::max();  // stays for what is larger
    std::from_chars(marker.data(), marker.data() + digits, index);
    return std::make_unique<OrderedListBlock>(text, index);
}

}  // namespace

Blocks MarkdownParser::Parse(const std::string& text) {
    Blocks blocks;
    TextBlock* open = nullptr;  // the last block, while text may follow
    bool isNewParagraph = false;
    for (const std::string& line : LinesOf(text)) {
        BlockPtr block = ReadHeader(line);
        if (!block) block = ReadListItem(line);
        if (block) {
            blocks.push_back(std::move(block));
            open = nullptr;
        } else if (line.empty()) {
            isNewParagraph = true;
        } else if (!open) {
            auto begun = std::make_unique<TextBlock>(WithoutSpaces(line));
            // The block lives on the heap, so this pointer stays good when the vector grows.
            open = begun.get();
            blocks.push_back(std::move(begun));
            isNewParagraph = false;
        } else {
            // Several empty lines in a row still make a single "\n\n".
            open->Text.append(isNewParagraph ? "\n\n" : "\n").append(isNewParagraph ? WithoutSpaces(line) : line);
            isNewParagraph = false;
        }
    }
    for (const BlockPtr& block : blocks) block->Text = ReplaceBold(ReplaceLinks(block->Text));
    return blocks;
}

}  // namespace Tovu::Markdown
