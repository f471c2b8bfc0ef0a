// Cuts text data into tokens and hands them out one after the other: server replies, saved tables, lists in
// item records. White space and commas separate; # ( ) ; { are tokens of their own; quotes, single or double,
// hold anything but themselves. There are no comments and no escapes.
#pragma once

#include <span>
#include <string>
#include <string_view>
#include <vector>

class Parser {
public:
    Parser() = default;
    explicit Parser(std::string_view data) { Set(data); }

    void Set(std::string_view sData);  // starts anew
    void Load(std::span<const uint8_t> filedata) {
        Set({reinterpret_cast<const char*>(filedata.data()), filedata.size()});
    }

    bool IsEOF() const { return currentToken >= Tokens.size(); }
    std::string GetToken();                          // "" past the end
    double GetNumber();                              // not-a-number past the end and for a text that is none
    std::string GetString(bool bRuCorrect = false);  // corrected: a Russian text of the old code page
    bool StepBack();
    static bool IsRuSym(std::string_view sym);  // one letter, and a Russian one

    // Whether the token that comes next stood in quotes: an empty or a special one may be plain text.
    bool IsNextQuoted() const { return !IsEOF() && Tokens[currentToken].quoted; }

    size_t TokenNum() const { return Tokens.size(); }
    const std::string& TokenGet(size_t i) const { return Tokens[i].text; }

private:
    struct Token {
        std::string text;
        bool quoted = false;
    };
    std::vector<Token> Tokens;
    size_t currentToken = 0;
};
