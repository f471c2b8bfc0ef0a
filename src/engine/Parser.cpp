/*
 * Set cuts the whole text into tokens at once, and the getters then walk through them with one
 * shared position. A read past the end leaves that position alone, so StepBack afterwards returns
 * to the last real token.
 */
#include "engine/Parser.h"

#include <limits>

#include "base/Numbers.h"
#include "base/Utf8.h"
#include "engine/AnsiToUTF8.h"

namespace {
// Other letters than Latin and Russian ones tell that a text isn't UTF-8.
bool IsRussian(char32_t code) {
    return (code >= 0x410 && code <= 0x44F) || code == 0x401 || code == 0x451;
}
}  // namespace

void Parser::Set(std::string_view sData) {
    // The length is given because the list begins with a zero byte, which would otherwise end it
    // at once.
    constexpr std::string_view kSeparators("\0\b\t\n\r ,", 7);
    constexpr std::string_view kSingles = "#();{";
    constexpr std::string_view kQuotes = "'\"";

    Tokens.clear();
    currentToken = 0;
    std::string word;
    const auto endWord = [&] {
        if (!word.empty()) Tokens.push_back({std::move(word)});
        word.clear();
    };
    for (size_t i = 0; i < sData.size(); ++i) {
        const char c = sData[i];
        if (kSeparators.find(c) != std::string_view::npos) {
            endWord();
        } else if (kSingles.find(c) != std::string_view::npos) {
            endWord();
            Tokens.push_back({std::string(1, c)});
        } else if (kQuotes.find(c) != std::string_view::npos) {
            word.clear();  // letters right before a quote are dropped
            // A quote that is never closed takes the rest of the text.
            const size_t end = std::min(sData.find(c, i + 1), sData.size());
            // Pushed even when empty, unlike a bare word. The text 12;"a, b" gives three tokens:
            // 12, ; and a, b.
            Tokens.push_back({std::string(sData.substr(i + 1, end - i - 1)), true});
            i = end;
        } else {
            word += c;
        }
    }
    endWord();
}

std::string Parser::GetToken() {
    return IsEOF() ? std::string() : Tokens[currentToken++].text;
}

std::string Parser::GetString(bool bRuCorrect) {
    const std::string token = GetToken();
    for (std::string_view rest = token; bRuCorrect && !rest.empty();) {
        const char32_t code = TakeChar(rest);
        // A single foreign letter is enough to convert the whole token, from its first byte.
        if (code >= 0x80 && !IsRussian(code)) return AnsiToUTF8::Convert(token);
    }
    return token;
}

bool Parser::IsRuSym(std::string_view sym) {
    // TakeChar shortens sym, so an empty rest means that there was just one letter.
    return !sym.empty() && IsRussian(TakeChar(sym)) && sym.empty();
}

double Parser::GetNumber() {
    // A token that is no number is used up as well; StepBack makes it readable as text.
    return IsEOF() ? std::numeric_limits<double>::quiet_NaN() : ToNumber(Tokens[currentToken++].text);
}

bool Parser::StepBack() {
    if (currentToken == 0) return false;
    --currentToken;
    return true;
}
