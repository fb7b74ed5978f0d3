/*
 * Wraps PCRE2: the constructor compiles an expression once, Find runs it as often as needed, and
 * the destructor frees it. A match holds views, so the text given to Find must outlive it.
 * Matching goes byte by byte, as no UTF option is set.
 */
#include "common/content/markdown/Pattern.h"

#define PCRE2_CODE_UNIT_WIDTH 8
#include <pcre2.h>

#include <memory>
#include <stdexcept>

namespace Tovu::Markdown {

Pattern::Pattern(std::string_view expression, Dot dot) {
    const std::unique_ptr<pcre2_compile_context, decltype(&pcre2_compile_context_free)> context(
        pcre2_compile_context_create(nullptr), &pcre2_compile_context_free);
    // Set here because the default depends on how the library was built.
    pcre2_set_newline(context.get(), PCRE2_NEWLINE_LF);
    const std::uint32_t options = PCRE2_EXTENDED | PCRE2_MULTILINE | (dot == Dot::MatchesAll ? PCRE2_DOTALL : 0);
    int error = 0;
    std::size_t place = 0;
    code_ = pcre2_compile(reinterpret_cast<PCRE2_SPTR>(expression.data()), expression.size(), options, &error, &place,
                          context.get());
    if (!code_) throw std::invalid_argument("No regular expression: " + std::string(expression.substr(place)));
}

Pattern::~Pattern() {
    pcre2_code_free(static_cast<pcre2_code*>(code_));
}

Pattern::Match Pattern::Find(std::string_view text, std::size_t from) const {
    const auto* code = static_cast<const pcre2_code*>(code_);
    const std::unique_ptr<pcre2_match_data, decltype(&pcre2_match_data_free)> data(
        pcre2_match_data_create_from_pattern(code, nullptr), &pcre2_match_data_free);
    // The start goes in as an offset and the text is not cut, so "^" and lookbehinds still see
    // what stands before it.
    const int count =
        pcre2_match(code, reinterpret_cast<PCRE2_SPTR>(text.data()), text.size(), from, 0, data.get(), nullptr);
    Match match;
    if (count <= 0) return match;
    const std::size_t* ends = pcre2_get_ovector_pointer(data.get());
    // count ends at the last group that took part: for "(a)|(b)" on "a" it is 2, while the pattern
    // has 3. Sizing by the pattern keeps Group(2) valid and empty.
    match.groups_.resize(pcre2_get_ovector_count(data.get()));
    for (std::size_t i = 0; i < static_cast<std::size_t>(count); ++i) {
        if (ends[2 * i] != PCRE2_UNSET) match.groups_[i] = text.substr(ends[2 * i], ends[2 * i + 1] - ends[2 * i]);
    }
    // From the start of the text, not from `from`; Replace counts on this.
    match.before_ = text.substr(0, ends[0]);
    match.after_ = text.substr(ends[1]);
    return match;
}

}  // namespace Tovu::Markdown
