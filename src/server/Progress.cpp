#include "server/Progress.h"

#include <algorithm>
#include <set>
#include <sstream>

#include "platform/Codec.h"
#include "server/PlayerTexts.h"

namespace {

// Columns of "Users", by Progress::Gain
constexpr const char* kOwned[Progress::COUNTS] = {"COINS",  "PREM",   "BONUS0", "BONUS1",
                                                  "BONUS2", "BONUS3", "BONUS4", "BONUS5"};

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
    for (size_t i = 0; i < std::size(kOwned); i++)
        progress.gains[i] = state.GetInt("Users", "UID", "1", kOwned[i]);
    for (size_t i = 0; i < PlayerTables::kCounts.size(); i++)
        progress.gains[COUNTS + i] = state.GetInt("Achievements", "OWNER", "1", PlayerTables::kCounts[i]);
    progress.lUpload = state.GetInt("Users", "UID", "1", PlayerTables::kUpload);
    progress.lOther = state.GetInt("Users", "UID", "1", PlayerTables::kOtherUpload);
    return progress;
}

std::string Progress::Text() const {
    std::string text = deeds + " " + std::to_string(lUpload) + " " + std::to_string(lOther);
    for (const int32_t gain : gains) text += " " + std::to_string(gain);
    return text;
}

std::optional<Progress> Progress::Read(const std::string& text) {
    Progress progress;
    std::istringstream data(text);
    data >> progress.deeds >> progress.lUpload >> progress.lOther;
    for (int32_t& gain : progress.gains) data >> gain;
    return data ? std::optional(progress) : std::nullopt;
}

Progress Progress::Less(const Progress& a, const Progress& b) {
    Progress less = a;
    for (int i = 0; i < GAINS_NUM; i++) less.gains[i] = std::min(a.gains[i], b.gains[i]);
    return less;
}

bool Progress::HasGoneOnSince(const Progress& before) const {
    return deeds != before.deeds || gains[COINS] < before.gains[COINS];
}

bool Progress::HasGrownFrom(const Progress& upload) const {
    return upload.lUpload != 0 && (lUpload == upload.lUpload || lOther == upload.lUpload);
}

Verdict Judge(const Progress& here, const Progress& there, const Progress& since) {
    if (here == there) return Verdict::SAME;
    if (!here.HasGoneOnSince(since)) return Verdict::TAKE;
    return there.HasGoneOnSince(since) ? Verdict::ASK : Verdict::KEEP;
}
