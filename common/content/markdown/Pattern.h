#pragma once

#include <cstddef>
#include <string>
#include <string_view>
#include <vector>

namespace Tovu::Markdown {

// A regular expression. Spaces and line breaks in it do not count, "^" and "$" stand at the ends of lines, and letters,
// digits and spaces are those of ASCII.
//
//   const Pattern header(R"(^ (\#{1,6}) [ ]+ (.+))");
//   if (const Match found = header.Find(text)) Show(found.Group(2));
class Pattern {
public:
    class Match {
    public:
        explicit operator bool() const { return !groups_.empty(); }
        // The whole match is number 0. Empty for one that took no part.
        std::string_view Group(std::size_t number) const { return groups_[number]; }
        // All of the text on either side.
        std::string_view Before() const { return before_; }
        std::string_view After() const { return after_; }

    private:
        friend class Pattern;
        std::vector<std::string_view> groups_;
        std::string_view before_;
        std::string_view after_;
    };

    enum class Dot { StaysInLine, MatchesAll };

    // Throws std::invalid_argument for what is no expression.
    explicit Pattern(std::string_view expression, Dot dot = Dot::StaysInLine);
    ~Pattern();
    Pattern(const Pattern&) = delete;

    // The first one that begins at a place or after it. Its parts point into the text.
    Match Find(std::string_view text, std::size_t from = 0) const;

    // Each match gives way to what `replace` makes of it. For expressions that match no empty text.
    template <class F>
    std::string Replace(std::string_view text, const F& replace) const {
        std::string result;
        std::size_t done = 0;
        while (const Match found = Find(text, done)) {
            result.append(found.Before().substr(done)).append(replace(found));
            done = text.size() - found.After().size();
        }
        return result.append(text.substr(done));
    }

private:
    void* code_;
};

}  // namespace Tovu::Markdown
