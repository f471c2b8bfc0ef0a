/*
 * Feeds short texts to a fresh parser and compares the tokens, numbers and corrected strings it
 * hands out. GetToken and GetNumber move it on while IsNextQuoted only looks ahead, so the order
 * of calls matters.
 */
#include "engine/Parser.h"

#include <gtest/gtest.h>

#include <cmath>

#include "engine/AnsiToUTF8.h"

TEST(Parser, CutsTextIntoTokens) {
    using Tokens = std::vector<std::string>;
    // A semicolon or a closing parenthesis ends a word but a brace inside it doesn't, so x;y gives
    // three tokens and a}b one. A word that runs into a quote is lost: x'y' gives only y.
    const struct {
        std::string_view text;
        Tokens tokens;
    } cases[] = {
        {"", {}},
        {" ,\n\t", {}},
        {"name 'red fish' 12,7 (x;y)", {"name", "red fish", "12", "7", "(", "x", ";", "y", ")"}},
        {"a}b a,,b", {"a}b", "a", "b"}},
        {"#1 {a}", {"#", "1", "{", "a}"}},
        {"x'y' '' \"it's\"", {"y", "", "it's"}},
        {"'a b'c http://host/a?b=1", {"a b", "c", "http://host/a?b=1"}},
        {"'open, to the end", {"open, to the end"}},
    };
    for (const auto& c : cases) {
        Parser parser(c.text);
        Tokens tokens;
        while (!parser.IsEOF()) tokens.push_back(parser.GetToken());
        EXPECT_EQ(tokens, c.tokens) << c.text;
        // A finished parser answers as if it had read '', so only IsEOF tells the end.
        EXPECT_EQ(parser.GetToken(), "");
        EXPECT_TRUE(std::isnan(parser.GetNumber()));
    }
}

TEST(Parser, TellsQuotedTokensApart) {
    Parser parser("# '#' 12.5 abc");
    EXPECT_FALSE(parser.IsNextQuoted());
    parser.GetToken();
    EXPECT_TRUE(parser.IsNextQuoted());
    parser.GetToken();
    EXPECT_EQ(parser.GetNumber(), 12.5);
    EXPECT_TRUE(std::isnan(parser.GetNumber()));
}

TEST(Parser, CorrectsRussianTextsOfTheOldCodePage) {
    // In Windows-1251 the byte 88 is the euro sign and 98 is undefined, hence the replacement
    // character.
    const std::pair<std::string_view, const char*> cases[] = {
        {"'\xC0\xE0\xB8\x88\x98 ok'", "Ааё€\uFFFD ok"},
        {"'Рыба'", "Рыба"},  // already UTF-8
        {"fish", "fish"},
    };
    for (const auto& [text, corrected] : cases) EXPECT_EQ(Parser(text).GetString(true), corrected);
    EXPECT_EQ(AnsiToUTF8::ConvertS("Ðûáà № 1"), "Рыба № 1");  // bytes that were taken for letters
    EXPECT_TRUE(Parser::IsRuSym("ё"));
    // Exactly one Russian letter counts; the Ukrainian є and a pair don't.
    for (const char* other : {"", "e", "є", "ёё"}) EXPECT_FALSE(Parser::IsRuSym(other)) << other;
}
