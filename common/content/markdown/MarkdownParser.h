#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

// Cuts a text in a small dialect of Markdown into blocks that follow each other; nothing is nested:
//
//   for (const BlockPtr& block : MarkdownParser::Parse("# Title\nSee [the **Moon**](https://moon)")) Show(*block);
//
// Links and bold words become tags of rich text, "<a href=...>" and "<b>".
namespace Tovu::Markdown {

struct IBlock {
    explicit IBlock(std::string_view text) : Text(text) {}
    virtual ~IBlock() = default;

    std::string Text;
};
using BlockPtr = std::unique_ptr<IBlock>;
using Blocks = std::vector<BlockPtr>;

// All between two others; an empty line stands between its paragraphs.
struct TextBlock : IBlock {
    using IBlock::IBlock;
};
struct HeaderBlock : IBlock {
    HeaderBlock(std::string_view text, int level) : IBlock(text), Level(level) {}
    int Level;  // from 1 to 6
};
// One item of a list, like the next one.
struct UnorderedListBlock : IBlock {
    using IBlock::IBlock;
};
struct OrderedListBlock : IBlock {
    OrderedListBlock(std::string_view text, int index) : IBlock(text), Index(index) {}
    int Index;  // as it is written
};

// Stands for "://" in the texts of links, so that nobody takes them for addresses; whoever shows them puts it back.
inline constexpr std::string_view AutoLinkPreventionMarker = "\x1AP";

namespace MarkdownParser {
Blocks Parse(const std::string& text);
}

}  // namespace Tovu::Markdown
