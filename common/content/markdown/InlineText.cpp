#include "common/content/markdown/InlineText.h"

#include <fmt/format.h>

#include <algorithm>
#include <utility>

#include "common/content/markdown/MarkdownParser.h"
#include "common/foundation/basics/Extensions.h"

// Articles come from a server. Whatever they hold, the time that these take grows with their length: nothing goes over
// the rest of a text twice in vain.
namespace Tovu::Markdown {
namespace {

constexpr int kNestDepth = 6;
constexpr std::string_view kSpaces = " \t\n\v\f\r";

bool IsSpace(char c) {
    return kSpaces.find(c) != kSpaces.npos;
}

// Where a text ends that has balanced brackets in it, a few levels deep, and none of some other characters.
std::size_t EndOfNested(std::string_view text, std::size_t at, char open, char close, std::string_view others,
                        int depth = kNestDepth) {
    for (; at < text.size() && text[at] != close && others.find(text[at]) == others.npos; ++at) {
        if (text[at] != open) continue;
        const std::size_t end = depth > 1 ? EndOfNested(text, at + 1, open, close, others, depth - 1) : at + 1;
        if (end == text.size() || text[end] != close) return at;
        at = end;
    }
    return at;
}

std::string AttributeEncode(std::string text) {
    for (const auto& [character, code] :
         {std::pair(">", "&gt;"), std::pair("<", "&lt;"), std::pair("\"", "&quot;"), std::pair("'", "&#39;")}) {
        text = Replace(text, character, code);
    }
    return text;
}

struct Link {
    std::string_view text;
    std::string_view address;
    std::string_view title;
    std::size_t end = 0;  // 0 for no link

    std::string Anchor() const {
        const std::string shown = Replace(std::string(text), "://", AutoLinkPreventionMarker);
        const bool isInBrackets = address.size() >= 2 && address.front() == '<' && address.back() == '>';
        const std::string_view target = isInBrackets ? address.substr(1, address.size() - 2) : address;
        return fmt::format("<a href=\"{}\"{}>{}</a>", target,
                           title.empty() ? "" : fmt::format(" title=\"{}\"", AttributeEncode(std::string(title))),
                           text.empty() ? target : shown);
    }
};

class LinkReader {
public:
    explicit LinkReader(std::string_view text) : text_(text) {}

    // The one that begins with this bracket.
    Link Read(std::size_t begin) {
        const std::size_t close = EndOfNested(text_, begin + 1, '[', ']', "");
        if (!text_.substr(close).starts_with("](")) return {};
        Link link{text_.substr(begin + 1, close - begin - 1), {}, {}};
        const std::size_t address = SkipSpaces(close + 2);
        const std::size_t addressEnd = EndOfNested(text_, address, '(', ')', kSpaces);
        link.address = text_.substr(address, addressEnd - address);
        std::size_t end = SkipSpaces(addressEnd);
        if (text_.substr(end).starts_with('\'') || text_.substr(end).starts_with('"')) {
            const std::size_t title = end + 1;
            end = EndOfTitle(title);
            link.title = text_.substr(title, end - title);
            end = SkipSpaces(end + 1);
        }
        if (text_.substr(end).starts_with(')')) link.end = end + 1;
        return link;
    }

private:
    std::size_t SkipSpaces(std::size_t at) const { return std::min(text_.find_first_not_of(' ', at), text_.size()); }

    // At the quotation mark that ends the link, or the end of the text.
    std::size_t EndOfTitle(std::size_t begin) {
        const char mark = text_[begin - 1];
        Range& untitled = mark == '"' ? untitled_[0] : untitled_[1];
        std::size_t at = begin;
        for (; at < text_.size() && text_[at] != '\n'; ++at) {
            if (untitled.begin <= at && at < untitled.end) at = untitled.end - 1;
            if (text_[at] == mark && text_.substr(SkipSpaces(at + 1)).starts_with(')')) return at;
        }
        untitled = {begin, at};
        return text_.size();
    }

    struct Range {
        std::size_t begin = 0;
        std::size_t end = 0;
    };
    std::string_view text_;
    Range untitled_[2];  // here no title ends with a double or a single mark
};

class BoldReader {
public:
    explicit BoldReader(std::string_view text) : text_(text), lastTagEnd_(text.rfind('>') + 1) {}

    // The next character, or what follows the tag of a link.
    std::size_t Next(std::size_t at) const {
        const bool isTag = at < lastTagEnd_ && text_.substr(at).starts_with("<a ");
        return isTag ? text_.find('>', at) + 1 : at + 1;
    }

    // Where the bold words end that begin with these two marks; 0 when they don't. To be asked from the left to the
    // right.
    std::size_t End(std::size_t begin) {
        const std::string_view marks = text_.substr(begin, 2);
        if ((marks != "**" && marks != "__") || begin + 2 >= text_.size() || IsSpace(text_[begin + 2])) return 0;
        bool& isOver = marks == "**" ? areStarsOver_ : areLinesOver_;
        for (std::size_t at = Next(begin + 2); !isOver && at < text_.size(); at = Next(at)) {
            const std::string_view row = text_.substr(at, text_.find_first_not_of("*_", at) - at);
            if (row.empty()) continue;
            const std::size_t last = row.rfind(marks);
            if (last != row.npos && !IsSpace(text_[at + last - 1])) return at + last;
            at += row.size() - 1;
        }
        isOver = true;
        return 0;
    }

private:
    std::string_view text_;
    std::size_t lastTagEnd_;
    bool areStarsOver_ = false;  // nothing ends with them any more
    bool areLinesOver_ = false;
};

}  // namespace

std::string ReplaceLinks(std::string_view text) {
    LinkReader reader(text);
    std::string result;
    std::size_t done = 0;
    for (std::size_t at = text.find('['); at != text.npos; at = text.find('[', at)) {
        const Link link = reader.Read(at);
        if (link.end > 0) {
            result.append(text.substr(done, at - done)).append(link.Anchor());
            done = link.end;
        }
        at = std::max(at + 1, link.end);
    }
    return result.append(text.substr(done));
}

std::string ReplaceBold(std::string_view text) {
    BoldReader reader(text);
    std::string result;
    for (std::size_t at = 0; at < text.size();) {
        if (const std::size_t end = reader.End(at)) {
            result.append("<b>").append(text.substr(at + 2, end - at - 2)).append("</b>");
            at = end + 2;
        } else {
            const std::size_t next = reader.Next(at);
            result.append(text.substr(at, next - at));
            at = next;
        }
    }
    return result;
}

}  // namespace Tovu::Markdown
