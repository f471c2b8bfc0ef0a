// A list from the greatest to the least, as rankings show it.
#pragma once

#include <algorithm>
#include <functional>
#include <vector>

// The entries with the greatest key first, equal ones in the order of the list: Ranked(teams, &Team::rating).
// They stay where they are, so the list must outlast the ranking.
template <class Entry, class Key>
std::vector<const Entry*> Ranked(const std::vector<Entry>& list, Key key) {
    std::vector<const Entry*> ranking;
    for (const Entry& entry : list) ranking.push_back(&entry);
    std::ranges::stable_sort(ranking, std::greater(),
                             [&](const Entry* entry) { return std::invoke(key, *entry); });
    return ranking;
}
