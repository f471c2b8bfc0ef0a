#include <set>

#include "Files.h"
#include "check/Check.h"

Problems CheckFish(const DataFolder& data) {
    Problems problems;
    std::set<std::string> models;
    for (const ItemDesc* fish : data.OfClass("fish")) {
        models.insert(fish->Text("file"));
        for (const char* field : {"file", "bones"})
            if (!data.Exists(fish->Text(field)))
                problems.push_back("db/k7db.xml: fish " + fish->Text("id") + ": its " + field + " \"" +
                                   fish->Text(field) + "\" is missing");
    }
    for (const std::string& name : TextFiles(data.content / "fish"))
        if (!models.contains("fishes/" + name + ".model"))
            problems.push_back("fish/" + name + ".txt: without a line in db/fish.tsv nobody can buy it");
    return problems;
}
