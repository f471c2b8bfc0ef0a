/*
 * Brings together the sound and music records, the files on disk and the names that the code and
 * the tokens play. The records are read first, since the sounds played are then looked up among
 * them.
 */
#include <set>

#include "check/Check.h"

namespace {

// What the program plays by name. Tokens name more.
const char* const kSounds[] = {
    "sound/ui_click.mp3",      "sound/ui_coin.mp3",       "sound/ui_task.mp3",
    "sound/ui_window_s.mp3",   "sound/token_single1.mp3", "sound/token_single2.mp3",
    "sound/token_single3.mp3", "sound/token_group.mp3",   "sound/break_dirt.mp3",
    "sound/bonus_exp.mp3",     "sound/bonus_prism.mp3",   "sound/bonus_trident.mp3",
    "sound/coralvina_win.mp3",
};

}  // namespace

Problems CheckSounds(const DataFolder& data) {
    Problems problems;
    std::set<std::string> recorded;
    for (const ItemDesc* sound : data.OfClass("sound")) {
        const std::string& file = sound->Text("file");
        if (!recorded.insert(file).second) problems.push_back(file + ": has two sound records");
        if (!data.Exists(file)) problems.push_back(file + ": is missing");
    }
    // As a set, so that a sound shared by many tokens is reported once. Names are compared letter
    // for letter: break_sound must be written just like the field file of the sound record, folder
    // and ending included.
    std::set<std::string> played(std::begin(kSounds), std::end(kSounds));
    for (const ItemDesc* token : data.OfClass("token"))
        if (token->Has("break_sound")) played.insert(token->Text("break_sound"));
    for (const std::string& file : played)
        if (!recorded.contains(file)) problems.push_back(file + ": needs a sound record to be heard");

    // Each of the two types needs at least one record.
    for (const std::string type : {"ambient", "gameplay"}) {
        int count = 0;
        for (const ItemDesc* music : data.OfClass("music")) count += music->Text("type") == type;
        if (count == 0) problems.push_back("db/k7db.xml: no music of type " + type);
    }
    for (const ItemDesc* music : data.OfClass("music"))
        if (!data.Exists(music->Text("file"))) problems.push_back(music->Text("file") + ": is missing");
    return problems;
}
