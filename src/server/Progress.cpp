#include "server/Progress.h"

#include <algorithm>
#include <set>
#include <sstream>

#include "platform/Codec.h"
#include "server/PlayerTables.h"
#include "server/PlayerTexts.h"
#include "server/VudaDB.h"

namespace {

// By Progress::Gain
constexpr struct {
    const char *table, *key, *collumn;
} kGains[Progress::GAINS_NUM] = {
    {"Users", "UID", "COINS"},  {"Users", "UID", "PREM"},   {"Achievements", "OWNER", "FEED"},
    {"Users", "UID", "BONUS0"}, {"Users", "UID", "BONUS1"}, {"Users", "UID", "BONUS2"},
    {"Users", "UID", "BONUS3"}, {"Users", "UID", "BONUS4"}, {"Users", "UID", "BONUS5"},
};

// What the player has made of a value, "" for nothing
std::string Made(const std::string& collumn, const std::string& value) {
    if (collumn == "FISH_DATA") {  // who lives there, hungry or not, in whatever order
        std::multiset<std::string> fish;
        for (const TankFish& one : PlayerTexts::ReadFish(value)) fish.insert(one.id);
        std::string ids;
        for (const std::string& id : fish) ids += id + " ";
        return ids;
    }
    const bool bMade = value != "0" && std::ranges::count(PlayerTables::kNotPlayed, collumn) == 0;
    return bMade ? value : "";
}

// Of the rows in whatever order the server keeps them. A tank that has been looked at is none.
std::string DigestDeeds(VudaDB& state) {
    std::set<std::string> rows;
    for (const char* name : PlayerTables::kCopied) {
        const VudaDBTable& table = *state.FindTable(name);
        for (const VudaDBRecord& record : table.Records) {
            std::string row;
            for (size_t i = 1; i < record.Values.size(); i++)
                if (const std::string made = Made(table.Collumns[i], record.Values[i]); !made.empty())
                    row += "|" + table.Collumns[i] + " " + made;
            if (!row.empty()) rows.insert(name + (" " + record.Values[0]) + row);
        }
    }
    std::string text;
    for (const std::string& row : rows) text += row + "\n";
    return Md5(text);
}

}  // namespace

Progress Progress::Of(VudaDB& state) {
    Progress progress;
    progress.deeds = DigestDeeds(state);
    for (int i = 0; i < GAINS_NUM; i++)
        progress.gains[i] = state.GetInt(kGains[i].table, kGains[i].key, "1", kGains[i].collumn);
    progress.lUpload = state.GetInt("Users", "UID", "1", PlayerTables::kUpload);
    progress.lOther = state.GetInt("Users", "UID", "1", PlayerTables::kOtherUpload);
    return progress;
}

std::string Progress::Text() const {
    std::string text = deeds + " " + std::to_string(lUpload) + " " + std::to_string(lOther);
    for (const int32_t gain : gains) text += " " + std::to_string(gain);
    return text;
}

Progress Progress::Read(const std::string& text) {
    Progress progress;
    std::istringstream data(text);
    data >> progress.deeds >> progress.lUpload >> progress.lOther;
    for (int32_t& gain : progress.gains) data >> gain;
    return data ? progress : Progress();
}

Progress Progress::Less(const Progress& a, const Progress& b) {
    Progress less = a;
    for (int i = 0; i < GAINS_NUM; i++) less.gains[i] = std::min(a.gains[i], b.gains[i]);
    less.lUpload = std::min(a.lUpload, b.lUpload);
    return less;
}

bool Progress::HasGoneOnSince(const Progress& before) const {
    if (deeds != before.deeds) return true;
    for (int i = 0; i < GAINS_NUM; i++)
        if (gains[i] < before.gains[i]) return true;
    return false;
}

bool Progress::HasGrownFrom(const Progress& upload) const {
    return upload.lUpload != 0 && (lUpload == upload.lUpload || lOther == upload.lUpload);
}
