#pragma once

#include <string>
#include <string_view>

// The pieces of which parsers of small text formats are made. The readers begin behind the reader's current character
// and leave it on the first one that they do not take.
namespace Tovu {

class StringReader;

namespace StringHelper {

enum class StatusCode { Success, UnexpectedEoF, UnexpectedNewLine, UnknownEscapedChar, TooShortEscapedChar };

// With a backslash in front of quotes, and line breaks and the like as letters: what ReadStringChars reads back.
std::string GetSecureString(std::string_view value);

StatusCode ReadWhiteChars(StringReader& reader);
// From the opening quote to the closing one.
StatusCode ReadStringChars(StringReader& reader, std::string& output, bool errorOnNewLine);
// To the end of the line, or of a comment between "/*" and "*/".
StatusCode ReadCommentChars(StringReader& reader, bool multiline);

void ReadDecimalNumberChars(StringReader& reader, std::string& output);
void ReadIntegerNumberChars(StringReader& reader, std::string& output);
void ReadKeywordChars(StringReader& reader, std::string& output);

}  // namespace StringHelper
}  // namespace Tovu
