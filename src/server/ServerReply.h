// One reply of the game server: words, each followed by its arguments, in the order in which
// they act. A reply that ends before the arguments of its last word is cut there: IsCut() is
// true, and that word must not act.
//
//     ServerReply reply(bytes);
//     while (reply.Next()) {
//         if (reply.sWord == "coins") {
//             const int32_t coins = reply.Number();
//             if (!reply.IsCut()) geo.lCoinsNum = coins;
//         }
//     }
#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <string_view>

#include "engine/Parser.h"

class ServerReply {
public:
    explicit ServerReply(std::span<const uint8_t> bytes) { tokens.Load(bytes); }

    bool Next();  // sWord takes the next word; false at the end, and after End() or a missing argument
    std::string sWord;

    // Arguments of the word
    std::string Text();
    int32_t Number();                  // without its fraction, wrapped at 32 bits; 0 for a text that is none
    bool Expect(const char* keyword);  // takes the next token; ends the reading when it is another one
    std::string Until(const std::string& keyword);  // what comes before it, or all the rest, joined by blanks
    std::string Error();  // of the word "error": goes to the trace and, unless it is empty, ends the reading

    bool IsCut() const { return bCut; }
    void End() { bEnd = true; }  // nothing behind this word acts

    Parser tokens;  // for what is read in another way, such as a table dump

private:
    bool bCut = false, bEnd = false;
};

// The row for a word, in a table whose rows have a field `word`; null when there is none.
template <class Row, size_t count>
const Row* FindWord(const Row (&table)[count], std::string_view word) {
    for (const Row& row : table)
        if (row.word == word) return &row;
    return nullptr;
}
