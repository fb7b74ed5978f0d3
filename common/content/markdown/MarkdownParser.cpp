#include "common/content/markdown/MarkdownParser.h"

#include <fmt/format.h>

#include <charconv>
#include <limits>
#include <utility>

#include "common/content/markdown/Pattern.h"
#include "common/foundation/basics/Extensions.h"

namespace Tovu::Markdown {
namespace {

constexpr int kTabWidth = 4;
constexpr int kNestDepth = 6;

using Match = Pattern::Match;

// What all parsers are: they put blocks in the place of one.
using Parser = Blocks (*)(BlockPtr block);

bool IsText(const BlockPtr& block) {
    return dynamic_cast<const TextBlock*>(block.get());
}

Blocks One(BlockPtr block) {
    Blocks blocks;
    blocks.push_back(std::move(block));
    return blocks;
}

// Makes a block of each match, and text of what lies between them.
template <class F>
Blocks Cut(BlockPtr block, const Pattern& pattern, const F& make) {
    if (!IsText(block)) return One(std::move(block));
    Blocks blocks;
    const auto addText = [&](std::string_view text) {
        if (!text.empty()) blocks.push_back(std::make_unique<TextBlock>(text));
    };
    std::string_view rest = block->Text;
    while (const Match found = pattern.Find(rest)) {
        addText(found.Before());
        blocks.push_back(make(found));
        rest = found.After();
    }
    addText(rest);
    return blocks;
}

// --- Lines: no tabs, no carriage returns, no spaces in empty ones, and line feeds enough at the end

Blocks Normalize(BlockPtr block) {
    const std::string text = std::exchange(block->Text, {});
    std::string line;
    int column = 0;
    bool isEmpty = true;
    const auto endLine = [&] {
        if (!isEmpty) block->Text += line;
        block->Text += '\n';
        line.clear();
        column = 0;
        isEmpty = true;
    };
    for (std::size_t i = 0; i < text.size(); ++i) {
        const char c = text[i];
        if (c == '\t') {
            const int spaces = kTabWidth - column % kTabWidth;
            line.append(static_cast<std::size_t>(spaces), ' ');
            column += spaces;
        } else if (c == '\n') {
            endLine();
        } else if (c == '\r') {
            if (i + 1 < text.size() && text[i + 1] != '\n') endLine();
        } else if (c != AutoLinkPreventionMarker.front()) {
            line += c;
            if ((c & 0xC0) != 0x80) ++column;
            if (c != ' ') isEmpty = false;
        }
    }
    endLine();
    block->Text += "\n\n";
    return One(std::move(block));
}

Blocks CutHeaders(BlockPtr block) {
    static const Pattern header(R"(^ (\#{1,6}) [ ]+ (.+?) [ ]* \#* \n+)");
    return Cut(std::move(block), header, [](const Match& found) {
        return std::make_unique<HeaderBlock>(found.Group(2), static_cast<int>(found.Group(1).size()));
    });
}

BlockPtr MakeListItem(const Match& found) {
    const std::string_view marker = found.Group(1);
    const std::string_view text = found.Group(2);
    if (marker.size() == 1) return std::make_unique<UnorderedListBlock>(text);
    int index = std::numeric_limits<int>::max();  // stays for what is larger
    std::from_chars(marker.data(), marker.data() + marker.size(), index);
    return std::make_unique<OrderedListBlock>(text, index);
}

Blocks CutLists(BlockPtr block) {
    static const Pattern item(R"((?: (?<=\n) | \A\n? ) [ ]{0,3} ([*+-] | \d+[.]) [ ]+ (.*) $)");
    return Cut(std::move(block), item, MakeListItem);
}

// Paragraphs begin without spaces, with one empty line between them.
Blocks TidyParagraphs(BlockPtr block) {
    if (!IsText(block)) return One(std::move(block));
    static const Pattern ends(R"(\A\n+ | \n+\z)");
    static const Pattern gap(R"(\n{2,} [ ]* | \A[ ]+)");
    const auto cut = [](const Match&) { return ""; };
    block->Text = gap.Replace(ends.Replace(block->Text, cut),
                              [](const Match& found) { return found.Group(0).front() == '\n' ? "\n\n" : ""; });
    return block->Text.empty() ? Blocks() : One(std::move(block));
}

// --- Links and bold words

// Text with balanced brackets in it, a few levels deep.
std::string Nested(std::string_view plain, std::string_view open, std::string_view close) {
    std::string pattern;
    for (int i = 0; i < kNestDepth; ++i) pattern += fmt::format("(?> {}+ | {}", plain, open);
    for (int i = 0; i < kNestDepth; ++i) pattern += fmt::format("{} )*", close);
    return pattern;
}

std::string AttributeEncode(std::string text) {
    for (const auto& [character, code] :
         {std::pair(">", "&gt;"), std::pair("<", "&lt;"), std::pair("\"", "&quot;"), std::pair("'", "&#39;")}) {
        text = Replace(text, character, code);
    }
    return text;
}

std::string MakeAnchor(const Match& found) {
    const std::string text = Replace(std::string(found.Group(1)), "://", AutoLinkPreventionMarker);
    std::string_view address = found.Group(2);
    if (address.size() >= 2 && address.front() == '<' && address.back() == '>') {
        address = address.substr(1, address.size() - 2);
    }
    const std::string title = AttributeEncode(std::string(found.Group(4)));
    return fmt::format("<a href=\"{}\"{}>{}</a>", address, title.empty() ? "" : fmt::format(" title=\"{}\"", title),
                       text.empty() ? address : text);
}

Blocks ReplaceLinks(BlockPtr block) {
    static const Pattern link(fmt::format(R"(\[ ({}) \] \( [ ]* ({}) [ ]* (?: (['"]) (.*?) \3 [ ]* )? \))",
                                          Nested(R"([^\[\]])", R"(\[)", R"(\])"),
                                          Nested(R"([^()\s])", R"(\()", R"(\))")));
    if (block->Text.find('[') != std::string::npos) block->Text = link.Replace(block->Text, MakeAnchor);
    return One(std::move(block));
}

// A pair of stars or underscores in an address is part of it.
Blocks ReplaceBold(BlockPtr block) {
    static const Pattern bold(R"(<a\ [^>]*> (*SKIP) (*FAIL)
                                 | (\*\*|__) (?=\S) ((?: <a\ [^>]*>  | (?! <a\ [^>]*> ) . )+? [*_]*) (?<=\S) \1)",
                              Pattern::Dot::MatchesAll);
    block->Text =
        bold.Replace(block->Text, [](const Match& found) { return fmt::format("<b>{}</b>", found.Group(2)); });
    return One(std::move(block));
}

constexpr Parser kParsers[] = {Normalize, CutHeaders, CutLists, TidyParagraphs, ReplaceLinks, ReplaceBold};

}  // namespace

Blocks MarkdownParser::Parse(const std::string& text) {
    if (text.empty()) return {};
    Blocks blocks = One(std::make_unique<TextBlock>(text));
    for (const Parser parse : kParsers) {
        Blocks next;
        for (BlockPtr& block : blocks) {
            for (BlockPtr& made : parse(std::move(block))) next.push_back(std::move(made));
        }
        blocks = std::move(next);
    }
    return blocks;
}

}  // namespace Tovu::Markdown
