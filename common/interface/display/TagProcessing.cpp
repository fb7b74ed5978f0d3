/*
 * Goes through a text once, copying it to the output while it notes which characters are tags and
 * replaces links by colour tags. At a bracket, Run lets TakeTag try, and copies the text as it
 * stands if no tag was taken. Opened tags wait on a stack and reach the tag map only when they are
 * closed, so those left open count as text there. QUAD closes itself and skips the stack.
 */
#include "common/interface/display/TagProcessing.h"

#include <optional>
#include <string_view>

#include "engine/base/Utf8.h"

namespace Tovu::Interface::TagProcessing {
namespace {

enum class TagType { B, I, SIZE, COLOR, MATERIAL, QUAD, A };

struct Form {
    TagType type;
    std::u32string_view opening;  // without a closing bracket where a value follows
    std::u32string_view closing;
};
constexpr Form kForms[] = {
    {TagType::B, U"<b>", U"</b>"},
    {TagType::I, U"<i>", U"</i>"},
    {TagType::SIZE, U"<size", U"</size>"},
    {TagType::COLOR, U"<color", U"</color>"},
    {TagType::MATERIAL, U"<material", U"</material>"},
};
// The placeholder begins behind the 7 characters of "<color=", so kColorOffset must change along
// with this text.
constexpr std::u32string_view kLinkColor = U"<color=#XXXXXX>";
constexpr std::u32string_view kColorEnd = U"</color>";
constexpr std::u32string_view kLinkEnd = U"</a>";

// From `<a href="moon">` this takes "moon". Without a closing quote there is no address, while an
// empty pair of quotes gives an empty one that still counts.
std::optional<std::string> HrefOf(std::u32string_view tag) {
    constexpr std::u32string_view kAttribute = U"href=\"";
    const std::size_t attribute = tag.find(kAttribute);
    if (attribute == tag.npos) return std::nullopt;
    const std::size_t begin = attribute + kAttribute.size();
    const std::size_t end = tag.find(U'"', begin);
    if (end == tag.npos) return std::nullopt;
    return Engine::ToUtf8(tag.substr(begin, end - begin));
}

class Processor {
public:
    TagProcessingResult Run(std::u32string_view text) {
        while (!text.empty()) {
            std::size_t taken = text.front() == U'<' ? TakeTag(text) : 0;
            if (taken == 0) {
                // The search starts at 1 to pass a bracket that was no tag. So at least one
                // character is taken, and the loop comes to an end.
                const std::size_t next = text.find(U'<', 1);
                taken = next == text.npos ? text.size() : next;
                output_ += text.substr(0, taken);
            }
            text.remove_prefix(taken);
        }
        TagProcessingResult result;
        // Needs the output's length, so it comes before the output is moved away.
        result.isTagMapWithoutNonSceneTags.resize(output_.size());
        for (const Range& tag : tags_) {
            for (std::size_t i = tag.start; i < tag.start + tag.length; ++i)
                result.isTagMapWithoutNonSceneTags[i] = true;
        }
        result.stringWithoutNonSceneTags = std::move(output_);
        for (Link& link : links_) {
            // A link without an address is still rewritten to a colour tag, but is not reported.
            if (link.hasHref) result.hrefs.push_back(std::move(link.info));
        }
        return result;
    }

private:
    struct Range {
        TagType type;
        std::size_t start;
        std::size_t length;
    };
    struct Link {
        HrefInfo info;
        bool hasHref;
    };

    // Tags are short, but for the addresses in links. Without that limit, a text of many brackets would be searched to
    // its end for each of them.
    static std::size_t Find(std::u32string_view text, std::u32string_view end) {
        constexpr std::size_t kLongestTag = 4000;
        return text.substr(0, kLongestTag).find(end);
    }

    // How much of the text it took, 0 if this is no tag.
    std::size_t TakeTag(std::u32string_view text) {
        if (text.starts_with(U"<quad")) {
            if (const std::size_t end = Find(text, U"/>"); end != text.npos) {
                tags_.push_back(Append(TagType::QUAD, text.substr(0, end + 2)));
                return end + 2;
            }
        }
        const std::size_t end = Find(text, U">");
        if (end == text.npos) return 0;
        const std::u32string_view tag = text.substr(0, end + 1);
        for (const Form& form : kForms) {
            if (text.starts_with(form.opening)) {
                open_.push_back(Append(form.type, tag));
                return tag.size();
            }
        }
        if (text.starts_with(U"<a ")) {
            OpenLink(tag);
            return tag.size();
        }
        // Close looks at the last open tag, so the stack must not be empty from here on.
        if (open_.empty()) return 0;
        for (const Form& form : kForms) {
            if (text.starts_with(form.closing)) {
                Close(form.type, form.closing);
                return form.closing.size();
            }
        }
        return text.starts_with(kLinkEnd) ? CloseLink() : 0;
    }

    Range Append(TagType type, std::u32string_view tag) {
        // Notes the position before the tag is added, so the range begins at its bracket.
        const Range range{type, output_.size(), tag.size()};
        output_ += tag;
        tagCharacters_ += tag.size();
        return range;
    }

    // Only what was opened last can close.
    void Close(TagType type, std::u32string_view tag) {
        // In "<b><i>x</b>", the last open tag is <i>, so "</b>" is copied as text and both tags
        // stay open.
        if (open_.back().type != type) {
            output_ += tag;
            return;
        }
        tags_.push_back(open_.back());
        open_.pop_back();
        tags_.push_back(Append(type, tag));
    }

    void OpenLink(std::u32string_view tag) {
        const std::optional<std::string> href = HrefOf(tag);
        HrefInfo info;
        info.href = href.value_or("");
        info.startInTextWithNoTags = VisibleLength();
        // Taken before the colour tag is added, so it points to that tag's opening bracket.
        info.startInTextWithSceneTags = static_cast<int>(output_.size());
        links_.push_back({std::move(info), href.has_value()});
        // Marks the link beneath its colour tag, so that closing takes the colour off first and
        // then finds this. Its length is 0 because the link's own tag is not copied.
        open_.push_back({TagType::A, output_.size(), 0});
        open_.push_back(Append(TagType::COLOR, kLinkColor));
    }

    std::size_t CloseLink() {
        Close(TagType::COLOR, kColorEnd);
        // Close may have taken the last entry, so the stack is checked again.
        if (open_.empty() || open_.back().type != TagType::A) {
            output_ += kLinkEnd;
        } else {
            open_.pop_back();
            HrefInfo& info = links_.back().info;
            // For `<a href="moon">the Moon</a>`, the output has 15 + 8 + 8 = 31 characters, of
            // which 23 belong to tags. That leaves 8, less a start of 0.
            info.length = VisibleLength() - info.startInTextWithNoTags;
        }
        return kLinkEnd.size();
    }

    int VisibleLength() const { return static_cast<int>(output_.size() - tagCharacters_); }

    std::u32string output_;
    std::size_t tagCharacters_ = 0;
    std::vector<Range> open_;
    std::vector<Range> tags_;
    std::vector<Link> links_;
};

}  // namespace

TagProcessingResult Process(const std::u32string& text) {
    // A Processor holds the state of one text and gives its output away at the end, so a new one
    // is made for each call.
    return Processor().Run(text);
}

}  // namespace Tovu::Interface::TagProcessing
