/*
 * Reads and writes tables of the form "key" = "value"; and keeps them in memory. Read hands the
 * text to a Parser, which takes one token after the other from the StringReader and adds a pair to
 * its list at each semicolon. The list holds the pairs in a vector, for their order, and a map
 * from key to position, for the search. Add, Remove and Clear must change both together, since
 * Find trusts the map's positions as indexes into the vector.
 */
#include "common/foundation/texts/StringList.h"

#include <fmt/format.h>

#include <optional>

#include "common/foundation/texts/StringHelper.h"
#include "common/foundation/texts/StringReader.h"
#include "engine/base/Utf8.h"

namespace Tovu {
namespace {

using StringHelper::StatusCode;

// A small state machine: key_, hasEquals_ and value_ fill up in this order, and a semicolon
// empties them again. A token out of turn throws. It serves for one Parse, which moves the list
// out.
class Parser {
public:
    explicit Parser(StringReader& reader) : reader_(reader) {}

    StringList Parse() {
        while (StringHelper::ReadWhiteChars(reader_) == StatusCode::Success) ReadToken();
        if (hasEquals_) throw Error("Missing value for key at the end of the file");
        if (key_) throw Error("Missing definition for key at the of the file");
        return std::move(list_);
    }

private:
    using Error = StringList::FormatError;

    void ReadToken() {
        switch (reader_.CurrentChar()) {
            case '"':
                return TakeString();
            case '=':
                return TakeEquals();
            case ';':
                return TakeSemicolon();
            case '/':
                return SkipComment();
            default:
                throw Error(fmt::format("Invalid token found at {}", Place()));
        }
    }

    void SkipComment() {
        const char32_t kind = reader_.ReadNext();
        // The reader already stands behind the slash, so the place is moved back by one to name
        // the slash itself.
        if (kind != '/' && kind != '*') throw Error(fmt::format("Invalid comment token at {}", Place(-1)));
        // The status is dropped on purpose of the format: a line comment may end with the text,
        // and Parse then sees the end by itself.
        StringHelper::ReadCommentChars(reader_, kind == '*');
    }

    void TakeString() {
        if (value_) throw Error(fmt::format("Invalid definition found at: {}", Place()));
        std::string text;
        // Line breaks are allowed inside a text, hence the false.
        Check(StringHelper::ReadStringChars(reader_, text, false), text);
        if (hasEquals_) {
            value_ = std::move(text);
        } else if (key_) {
            throw Error("Missing identity operator");
        } else {
            key_ = std::move(text);
        }
    }

    void TakeEquals() {
        if (hasEquals_) throw Error("Double identity operator found");
        if (!key_ || key_->empty()) throw Error("Empty assignment found");
        hasEquals_ = true;
    }

    // A stray semicolon, or an empty key with nothing after it, is passed over without an error. A
    // key without its equals sign or value throws.
    void TakeSemicolon() {
        if (key_ && !key_->empty()) {
            if (!hasEquals_) {
                throw Error(fmt::format("Single text without valid assignment found: \"{}\"", *key_));
            }
            if (!value_) throw Error(fmt::format("Incomplete definition at: {}", Place()));
            list_.Add(std::move(*key_), std::move(*value_));
        }
        key_.reset();
        value_.reset();
        hasEquals_ = false;
    }

    // Needs the reader still on the character where ReadStringChars stopped, because two of the
    // messages quote it.
    void Check(StatusCode status, const std::string& text) const {
        const auto current = [this] { return Engine::ToUtf8(std::u32string(1, reader_.CurrentChar())); };
        switch (status) {
            case StatusCode::Success:
                return;
            case StatusCode::UnexpectedEoF:
                throw Error(fmt::format("Unexpected end of file while reading a string: \"{}\"", text));
            case StatusCode::UnexpectedNewLine:
                throw Error(fmt::format("Unexpected new line character in the middle of a string: \"{}\"", text));
            case StatusCode::UnknownEscapedChar:
                throw Error(fmt::format("Unknown escape combination: {} at line {}", current(), reader_.Line() + 1));
            case StatusCode::TooShortEscapedChar:
                throw Error("Invalid escape definition of Unicode character: " + current());
        }
    }

    std::string Place(int shift = 0) const {
        return fmt::format("({}:{})", reader_.Line(), reader_.LineOffset() + shift);
    }

    StringReader& reader_;
    StringList list_;
    std::optional<std::string> key_;
    std::optional<std::string> value_;
    bool hasEquals_ = false;
};

}  // namespace

StringList StringList::Read(std::string_view text) {
    StringReader reader(text);
    return Read(reader);
}

StringList StringList::Read(StringReader& reader) {
    return Parser(reader).Parse();
}

// Comments of a file that was read are not kept, so they are missing here.
std::string StringList::ToString() const {
    std::string text;
    for (const auto& [key, value] : items_) {
        text += fmt::format("\"{}\" = \"{}\";\r\n", StringHelper::GetSecureString(key),
                            StringHelper::GetSecureString(value));
    }
    return text;
}

std::vector<std::string> StringList::GetKeys() const {
    std::vector<std::string> keys;
    for (const Item& item : items_) keys.push_back(item.first);
    return keys;
}

// The pointer leads into items_, so it holds only until the list changes or goes away.
const std::string* StringList::Find(std::string_view key) const {
    const auto found = positions_.find(key);
    return found == positions_.end() ? nullptr : &items_[found->second].second;
}

void StringList::Add(std::string key, std::string value) {
    // The key is copied here because the vector needs it as well. For a new key the position is
    // the old count, which is just where emplace_back puts the pair. A known key keeps its place
    // and gets at most a new value.
    const auto [position, isNew] = positions_.try_emplace(key, items_.size());
    if (isNew) {
        items_.emplace_back(std::move(key), std::move(value));
    } else if (!value.empty()) {
        items_[position->second].second = std::move(value);
    }
}

bool StringList::Remove(std::string_view key) {
    const auto found = positions_.find(key);
    if (found == positions_.end()) return false;
    const std::size_t removed = found->second;
    positions_.erase(found);
    items_.erase(items_.begin() + static_cast<std::ptrdiff_t>(removed));
    // Everything behind the gap moved up by one: with position 1 removed from three, 2 becomes 1.
    // This walks the whole map on each call.
    for (auto& [name, position] : positions_) position -= position > removed ? 1 : 0;
    return true;
}

void StringList::Clear() {
    items_.clear();
    positions_.clear();
}

}  // namespace Tovu
