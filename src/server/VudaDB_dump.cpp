// The two text forms of the store: the dump, which is the save file, and what goes to the server.
//
//     TABLE 'Users' ('UID','COINS') VALUES (#'1',#'1500');
//
// "#" marks a value that has not been synchronised. Values have no escapes, but a quote of the other kind is
// plain text, and whatever stands in quotes is a value.
#include <algorithm>

#include "engine/Parser.h"
#include "server/VudaDB.h"

namespace {

std::string Quoted(std::string value) {
    const bool apostrophe = value.find('\'') != std::string::npos;
    if (!apostrophe) return "'" + value + "'";
    if (value.find('"') == std::string::npos) return '"' + value + '"';
    for (size_t at = 0; (at = value.find('\'', at)) != std::string::npos;)
        value.replace(at, 1, "\u2019");  // both kinds: the typographic apostrophe looks the same to a player
    return "'" + value + "'";
}

// Takes the next token if it is this mark or keyword. The same letters in quotes are a value.
bool Take(Parser& data, std::string_view mark) {
    if (data.IsEOF() || data.IsNextQuoted()) return false;
    if (data.GetToken() == mark) return true;
    data.StepBack();
    return false;
}

// Empty numbers are 0 in the store too, once it has been written out.
void FillEmptyInts(VudaDBTable& tab) {
    for (VudaDBRecord& rec : tab.Records)
        for (size_t i = 0; i < rec.Values.size(); i++)
            if (tab.CollumnType[i] == NANODB_TYPE_INT && rec.Values[i].empty()) rec.Values[i] = "0";
}

}  // namespace

std::string VudaDB::Dump() {
    std::string text;
    for (VudaDBTable& tab : Tables) {
        FillEmptyInts(tab);
        text += "TABLE '" + tab.sName + "' (";
        for (size_t i = 0; i < tab.Collumns.size(); i++) text += (i ? ",'" : "'") + tab.Collumns[i] + "'";
        text += ") VALUES ";
        for (const VudaDBRecord& rec : tab.Records) {
            if (&rec != &tab.Records.front()) text += ',';
            text += '(';
            for (size_t i = 0; i < rec.Values.size(); i++) {
                if (i) text += ',';
                if (rec.Updated[i] && !tab.bSystemDataTable) text += '#';
                text += Quoted(rec.Values[i]);
            }
            text += ')';
        }
        text += ';';
    }
    return text;
}

int VudaDB::Upload(const std::string& text) {
    Clear(true);
    Parser data(text);
    while (!data.IsEOF()) {
        if (!Take(data, "TABLE")) {
            data.GetToken();
            continue;
        }
        if (int code = UploadTable(data)) return code;
    }
    bDBUpdated = false;
    return NANODB_OK;
}

int VudaDB::UploadTable(Parser& data) {
    const std::string name = data.GetToken();
    if (!Take(data, "(")) return NANODB_ERROR_ON_DUMP_PARSING;
    Texts fields;
    while (!Take(data, ")")) {
        if (data.IsEOF()) return NANODB_ERROR_ON_DUMP_PARSING;
        fields.push_back(data.GetToken());
    }
    if (!FindTable(name)) CreateTable(name, fields);
    if (!Take(data, "VALUES")) return NANODB_ERROR_ON_DUMP_PARSING;
    while (Take(data, "("))
        if (int code = UploadRecord(data, *FindTable(name), fields)) return code;
    return Take(data, ";") ? NANODB_OK : NANODB_ERROR_ON_DUMP_PARSING;
}

int VudaDB::UploadRecord(Parser& data, const VudaDBTable& tab, const Texts& fields) {
    Texts values;
    Ints flags(tab.Collumns.size(), 1);  // what the dump doesn't name has never been synchronised
    for (;;) {
        const bool changed = Take(data, "#");
        if (Take(data, ")")) break;
        if (data.IsEOF()) return NANODB_ERROR_ON_DUMP_PARSING;
        if (values.size() < fields.size())
            if (int index = tab.FindCollumn(fields[values.size()]); index >= 0) flags[index] = changed;
        values.push_back(data.GetToken());
    }
    if (values.size() == fields.size()) return Insert(tab.sName, fields, values, flags);
    Insert(tab.sName);
    return NANODB_ERROR_FIELDS_PARAMS_MISMATCH;
}

std::string VudaDB::DumpSyncData(bool bFullSync) {
    std::string text;
    for (VudaDBTable& tab : Tables) {
        if (tab.bSystemDataTable || !(bFullSync || tab.IsUpdated())) continue;
        FillEmptyInts(tab);
        text += ":TABLE:" + tab.sName;
        for (const VudaDBRecord& rec : tab.Records) {
            if (!bFullSync && !rec.IsUpdated()) continue;
            text += ":(";
            for (size_t i = 0; i < rec.Values.size(); i++) {
                const std::string& name = tab.Collumns[i];
                const std::string& value = rec.Values[i];
                const bool key = name == "UID" || name == "OWNER" || name == "ID";
                const bool changed = bFullSync || rec.Updated[i];
                const bool nothingNew =
                    tab.bSyncDeltaTable && tab.CollumnType[i] == NANODB_TYPE_INT && value == "0";
                if (key || (changed && !nothingNew)) text += ":" + name + ":" + (value.empty() ? " " : value);
            }
            text += ":)";
        }
        text += ":;";
    }
    return text;
}
