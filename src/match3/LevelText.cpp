/*
 * Turns a board into level text and reads such text back into a record. MakeLevelDataString passes
 * one Writer through four steps, which append their attributes in a fixed order. ReadLevelText
 * cuts the text into keys and quoted values without interpreting them, and ReadNumbers splits a
 * value that is a list. Nodes are written as indices into map_config, and the optional lists are
 * flat groups of one to three numbers, so a reader must know the group length of each key.
 */
#include "match3/LevelText.h"

#include <functional>

#include "base/Numbers.h"
#include "match3/M3Board.h"

namespace {

// The length is given because the first separator is a zero character, at which a plain literal
// would end.
constexpr std::string_view kSeparators{"\0\b\t\n\r ,", 7};
constexpr std::string_view kSingles = "#();{";  // a token each

// Writes the attribute lines of a level, key by key.
class Writer {
public:
    // The value goes in unescaped, so it must hold no double quote: ReadLevelText would end it
    // there.
    void Text(std::string_view key, std::string_view value) {
        text.append("\t").append(key).append(" = \"").append(value).append("\"\n");
    }
    void Number(std::string_view key, int value) { Text(key, std::to_string(value)); }
    // A comma follows each number, the last one too: 3 and 5 give "3,5,". ReadNumbers skips the
    // extra comma.
    void List(std::string_view key, const std::vector<int>& list) {
        std::string value;
        for (const int number : list) value += std::to_string(number) + ",";
        Text(key, value);
    }
    void ListIfAny(std::string_view key, const std::vector<int>& list) {
        if (!list.empty()) List(key, list);
    }

    // The start tag stays open while attributes are added; MakeLevelDataString closes it.
    std::string text = "<obj\n";
};

// One list over the used cells, in their order.
std::vector<int> Collect(const M3Board& board,
                         const std::function<void(int node, const M3Node&, std::vector<int>&)>& add) {
    std::vector<int> list;
    for (size_t i = 0; i < board.map_config.size(); ++i)
        if (board.map_config[i].bUsed) add(int(i), board.map_config[i], list);
    return list;
}

void WriteRules(Writer& out, const M3Board& board) {
    out.Number("id", board.lLevelID);
    out.Text("cclass", "level");
    if (board.bTimeLevel) out.Number("time_level", 1);
    out.Number("turns", board.lLevelDefaultTurnsNum);
    if (board.IsLevelWithExtraTurns()) out.Number("extra_turns", 1);

    out.Number("play_tokens", board.lUsedTokensNum);
    if (!board.IsPlayListNormal()) {
        std::vector<int> colours(board.PlayTokensList.begin(), board.PlayTokensList.end());
        // Entries beyond the number of colours in play are left out.
        if (int(colours.size()) > board.lUsedTokensNum) colours.resize(board.lUsedTokensNum);
        out.List("play_tokens_list", colours);
    }
    const int randomNum = int(board.RandomTokensList.size());
    // The random list is written only when its length agrees with the board's own count; otherwise
    // both keys are absent.
    if (randomNum > 0 && randomNum == board.lRandomTokensNum) {
        std::vector<int> ids;
        for (const RandomListTokenData& entry : board.RandomTokensList) ids.push_back(entry.id);
        out.Number("random_tokens", randomNum);
        out.List("random_tokens_list", ids);
    }

    out.Number("coins", board.lLevelDefaultCoinsNum);
    out.Number("task1", board.lLevelDefaultTask1Num);
    out.Number("task1_id", board.lLevelTask1TokenID);
    out.Number("task2", board.lLevelDefaultTask2Num);
    out.Number("task2_id", board.lLevelTask2TokenID);
    out.Number("item_drop_rule", board.lItemDropRule);
    out.Number("item_drop_id", board.lItemDropTokenID);
    out.Number("extra_token_val", board.lExtraTokenVal);
    out.Number("extra_token_id", board.lExtraTokenID);
}

// "map" and "tokens" hold an entry for every cell, used or not, so that position alone gives the
// node. Three cells, the middle one unused, with made_id 5 and 2 in the others, give "101" and
// "5,0,2,". Plates and holders are sparse and therefore name their node.
void WriteMap(Writer& out, const M3Board& board) {
    out.Number("nodes_x", board.map_nodes_x);
    out.Number("nodes_y", board.map_nodes_y);
    std::string map;
    std::vector<int> ids;
    for (const M3Node& cell : board.map_config) {
        map += cell.bUsed ? '1' : '0';
        ids.push_back(cell.bUsed && cell.token ? cell.token->made_id : 0);
    }
    out.Text("map", map);
    out.ListIfAny("plates", Collect(board, [](int node, const M3Node& cell, auto& list) {
                      if (cell.plate) list.insert(list.end(), {node, cell.plate->id});
                  }));
    out.List("tokens", ids);
    out.ListIfAny("holders", Collect(board, [](int node, const M3Node& cell, auto& list) {
                      if (cell.token && cell.token->holder)
                          list.insert(list.end(), {node, cell.token->holder->id});
                  }));
}

void WriteSigns(Writer& out, const M3Board& board) {
    const auto writeFlag = [&](std::string_view key, bool M3Node::*flag) {
        out.ListIfAny(key, Collect(board, [=](int node, const M3Node& cell, auto& list) {
                          if (cell.*flag) list.push_back(node);
                      }));
    };
    writeFlag("exits", &M3Node::bExit);
    out.ListIfAny("teleports", Collect(board, [&](int node, const M3Node& cell, auto& list) {
                      const int enter = cell.lTeleportEnterNode;
                      // A link is written from its exit cell only, as index, exit node and
                      // entrance node. IsInside has to come before the lookup, since the entrance
                      // is used as an index into map_config.
                      const bool bExit = cell.bTeleport && cell.lTeleportWay == 1;
                      if (bExit && board.IsInside(enter) && board.map_config[enter].bUsed)
                          list.insert(list.end(), {cell.lTeleportIndex, node, cell.lTeleportEnterNode});
                  }));
    writeFlag("drop_nodes", &M3Node::bDropNode);
    writeFlag("transform_nodes", &M3Node::bTransformNode);
    out.ListIfAny("cloud_nodes", Collect(board, [](int node, const M3Node& cell, auto& list) {
                      if (cell.bCloud) list.insert(list.end(), {node, cell.lCloudVal});
                  }));
}

void WriteAreas(Writer& out, const M3Board& board) {
    std::vector<int> cards, objects;
    for (const auto& card : board.CardsList)
        cards.insert(cards.end(), {card->node, card->size_x * 10 + card->size_y});
    for (const auto& object : board.ObjectsList) objects.insert(objects.end(), {object->node, object->id});
    // All cards share one id, so the list itself carries just node and size.
    if (!cards.empty()) out.Number("card_id", board.lCardID);
    out.ListIfAny("cards", cards);
    out.ListIfAny("objects", objects);
    out.ListIfAny("bars_nodes", Collect(board, [](int node, const M3Node& cell, auto& list) {
                      if (cell.bLeftBar || cell.bTopBar)
                          list.insert(list.end(), {node, cell.bLeftBar, cell.bTopBar});
                  }));
}

}  // namespace

std::string MakeLevelDataString(const M3Board& board) {
    Writer out;
    WriteRules(out, board);
    WriteMap(out, board);
    WriteSigns(out, board);
    WriteAreas(out, board);
    return out.text + "></obj>\n";
}

// Consumes the view from the front, one key, equals sign and quoted value per round. The record is
// emptied first and filled on the way, so after a false return it may hold the keys read before
// the bad place.
bool ReadLevelText(std::string_view text, ItemDesc& record) {
    constexpr std::string_view kSpaces = " \t\r\n", kStart = "<obj";
    const auto skipSpaces = [&] {
        // When only spaces are left the search gives npos, which min turns into the whole length.
        text.remove_prefix(std::min(text.find_first_not_of(kSpaces), text.size()));
    };
    record = ItemDesc();
    skipSpaces();
    if (!text.starts_with(kStart)) return false;
    text.remove_prefix(kStart.size());
    for (;;) {
        skipSpaces();
        // The end of the start tag is enough; what follows it isn't looked at.
        if (text.starts_with('>') || text.starts_with("/>")) return true;
        const size_t keyEnd = text.find_first_of(" \t\r\n=<>\"");
        // Zero means that no key stands here, npos that the text broke off within or after one.
        if (keyEnd == 0 || keyEnd == text.npos) return false;
        std::string key(text.substr(0, keyEnd));
        text.remove_prefix(keyEnd);
        skipSpaces();
        if (!text.starts_with('=')) return false;
        text.remove_prefix(1);
        skipSpaces();
        // Searching from 1 skips the opening quote. For "12" in quotes, end is 3, the value is the
        // 2 characters from 1, and 4 characters are removed. A missing quote on either side fails.
        const size_t end = text.starts_with('"') ? text.find('"', 1) : text.npos;
        if (end == text.npos) return false;
        record.Set(key, std::string(text.substr(1, end - 1)));
        text.remove_prefix(end + 1);
    }
}

std::vector<int> ReadNumbers(std::string_view list) {
    std::vector<int> numbers;
    // Needed as a case of its own, since the loop would take the semicolon as a token and add a 0.
    if (list == ";") return numbers;
    // Each round removes at least one character, so the loop ends on any input. Separators in a
    // row add nothing, so "3,,5" gives 3 and 5, while "12,x;7" gives 12, 0, 0, 7, as the semicolon
    // is a token too.
    while (!list.empty()) {
        const char first = list.front();
        size_t length = 1;
        if (kSeparators.find(first) != list.npos) {
            list.remove_prefix(1);
            continue;
        }
        if (first == '"' || first == '\'') {
            // Without a closing quote the token runs to the end of the list, and the min below
            // keeps the removal within it.
            const size_t end = std::min(list.find(first, 1), list.size());
            numbers.push_back(TextToInt(list.substr(1, end - 1)));
            length = std::min(end + 1, list.size());
        } else {
            if (kSingles.find(first) == kSingles.npos)
                while (length < list.size() && kSeparators.find(list[length]) == list.npos &&
                       kSingles.find(list[length]) == list.npos)
                    ++length;
            numbers.push_back(TextToInt(list.substr(0, length)));
        }
        list.remove_prefix(length);
    }
    return numbers;
}
