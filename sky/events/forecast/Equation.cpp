/*
 * Evaluates arithmetic text by recursive descent. Sum calls Product, Product calls Factor, and
 * Factor calls Number or, after a parenthesis, Sum again; this nesting is what makes * and / bind
 * tighter than + and -. Each step removes what it has read from the front of the remaining text.
 */
#include "sky/events/forecast/Equation.h"

#include <charconv>
#include <cmath>
#include <limits>

namespace Tovu::Sky::SkyCalculator {
namespace {

// What goes wrong makes the value no number, which no operation heals.
class Parser {
public:
    explicit Parser(std::string_view text) : rest_(text) {}

    double Whole() {
        const double value = Sum();
        SkipBlanks();
        // Text left over is an error, as in "2 3" or "1)".
        return rest_.empty() ? value : Wrong();
    }

private:
    static constexpr int kDeepest = 100;

    // With the text emptied no operator matches any more, so all the loops above end at once.
    double Wrong() {
        rest_ = {};
        return std::numeric_limits<double>::quiet_NaN();
    }
    // For text of blanks alone the search gives npos, which min cuts down to the size; removing
    // more than that is undefined.
    void SkipBlanks() { rest_.remove_prefix(std::min(rest_.find_first_not_of(" \t\r\n"), rest_.size())); }
    bool Next(char c) {
        SkipBlanks();
        if (!rest_.starts_with(c)) return false;
        rest_.remove_prefix(1);
        return true;
    }

    // Goes from left to right: "10-4-3" runs through 10 and 6 to 3.
    double Sum() {
        double value = Product();
        while (true) {
            if (Next('+')) {
                value += Product();
            } else if (Next('-')) {
                value -= Product();
            } else {
                return value;
            }
        }
    }
    double Product() {
        double value = Factor();
        while (true) {
            if (Next('*')) {
                value *= Factor();
            } else if (Next('/')) {
                value /= Factor();
            } else {
                return value;
            }
        }
    }
    // Takes any run of signs, so "2--3" is 5. The loop keeps a long run from deepening the stack.
    double Factor() {
        double sign = 1;
        while (true) {
            if (Next('-')) {
                sign = -sign;
            } else if (!Next('+')) {
                break;
            }
        }
        if (!Next('(')) return sign * Number();
        // All recursion passes through here, so this bounds the stack: 100 open parentheses work,
        // one more fails.
        if (++depth_ > kDeepest) return Wrong();
        const double value = Sum();
        --depth_;
        return Next(')') ? sign * value : Wrong();
    }
    double Number() {
        double value = 0;
        // Words such as "inf" are no numbers here.
        const bool begins = !rest_.empty() && (rest_.front() == '.' || (rest_.front() >= '0' && rest_.front() <= '9'));
        const auto [end, error] = std::from_chars(rest_.data(), rest_.data() + rest_.size(), value);
        if (!begins || error != std::errc()) return Wrong();
        rest_.remove_prefix(static_cast<std::size_t>(end - rest_.data()));
        return value;
    }

    std::string_view rest_;
    int depth_ = 0;
};

}  // namespace

std::optional<double> Evaluate(std::string_view equation) {
    const double value = Parser(equation).Whole();
    // Drops infinity as well as NaN, so "1/0" has no value.
    return std::isfinite(value) ? std::optional(value) : std::nullopt;
}

}  // namespace Tovu::Sky::SkyCalculator
