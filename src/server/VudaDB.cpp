#include "server/VudaDB.h"

#include <algorithm>

#include "base/Numbers.h"

bool VudaDBRecord::IsUpdated() const {
    return std::any_of(Updated.begin(), Updated.end(), [](int64_t write) { return write > 0; });
}

int VudaDBTable::FindCollumn(std::string_view collumn) const {
    auto found = std::find(Collumns.begin(), Collumns.end(), collumn);
    return found == Collumns.end() ? -1 : int(found - Collumns.begin());
}

VudaDBRecord* VudaDBTable::FindRecord(std::string_view collumn, std::string_view collumn_val) {
    auto last = std::find(Collumns.rbegin(), Collumns.rend(), collumn);
    if (last == Collumns.rend()) return nullptr;
    size_t index = Collumns.rend() - last - 1;
    for (VudaDBRecord& rec : Records)
        if (rec.Values[index] == collumn_val) return &rec;
    return nullptr;
}

bool VudaDBTable::IsUpdated() const {
    return std::any_of(Records.begin(), Records.end(),
                       [](const VudaDBRecord& rec) { return rec.IsUpdated(); });
}

// --- Tables

int VudaDB::CreateTable(const std::string& name, const Texts& fields, const Ints& fields_types) {
    if (FindTable(name)) return NANODB_ERROR_ALREADY_EXIST;
    if (!fields_types.empty() && fields_types.size() != fields.size())
        return NANODB_ERROR_FIELDS_TYPES_MISMATCH;
    VudaDBTable& tab = Tables.emplace_back();
    tab.sName = name;
    tab.Collumns = fields;
    tab.CollumnType = fields_types;
    tab.CollumnType.resize(fields.size(), NANODB_TYPE_STRING);
    return NANODB_OK;
}

int VudaDB::SetCollumnType(std::string_view name, std::string_view field, int field_type) {
    VudaDBTable* tab = FindTable(name);
    if (!tab) return NANODB_ERROR_TABLE_NOT_FOUND;
    int index = tab->FindCollumn(field);
    if (index < 0) return NANODB_ERROR_FIELD_NOT_FOUND;
    tab->CollumnType[index] = field_type;
    return NANODB_OK;
}

int VudaDB::SetTableSyncDeltaType(std::string_view name) {
    VudaDBTable* tab = FindTable(name);
    if (!tab) return NANODB_ERROR_TABLE_NOT_FOUND;
    tab->bSyncDeltaTable = true;
    return NANODB_OK;
}

int VudaDB::SetTableSystemFlag(std::string_view name) {
    VudaDBTable* tab = FindTable(name);
    if (!tab) return NANODB_ERROR_TABLE_NOT_FOUND;
    tab->bSystemDataTable = true;
    return NANODB_OK;
}

int VudaDB::ClearTable(std::string_view name) {
    VudaDBTable* tab = FindTable(name);
    if (!tab) return NANODB_ERROR_TABLE_NOT_FOUND;
    tab->Records.clear();
    return NANODB_OK;
}

void VudaDB::Clear(bool bKeepTables) {
    if (bKeepTables)
        for (VudaDBTable& tab : Tables) tab.Records.clear();
    else
        Tables.clear();
    lLastInsertID = 0;
    bDBUpdated = false;
}

VudaDBTable* VudaDB::FindTable(std::string_view name) {
    for (VudaDBTable& tab : Tables)
        if (tab.sName == name) return &tab;
    return nullptr;
}

bool VudaDB::IsCollumnExist(std::string_view table_name, std::string_view collumn) {
    VudaDBTable* tab = FindTable(table_name);
    return tab && tab->FindCollumn(collumn) >= 0;
}

// --- Writing

int VudaDB::UpdateRecord(VudaDBTable& tab, VudaDBRecord& rec, const Texts& fields, const Texts& params,
                         const Ints& update_flags) {
    if (fields.empty()) return NANODB_OK;
    if (params.empty()) return NANODB_ERROR_NO_PARAMS;
    if (fields.size() != params.size()) return NANODB_ERROR_FIELDS_PARAMS_MISMATCH;
    for (size_t i = 0; i < fields.size(); i++) {
        int index = tab.FindCollumn(fields[i]);
        if (index < 0) return NANODB_ERROR_INVALID_FIELD_NAME;
        rec.Values[index] = params[i];
        const bool bChanged = size_t(index) >= update_flags.size() || update_flags[index];
        if (!bDontSetUpdateFlags) rec.Updated[index] = bChanged ? ++lWrites : 0;
        bDBUpdated = true;
    }
    return NANODB_OK;
}

int VudaDB::Insert(std::string_view table_name, const Texts& fields, const Texts& params,
                   const Ints& update_flags) {
    VudaDBTable* tab = FindTable(table_name);
    if (!tab) return NANODB_ERROR_TABLE_NOT_FOUND;
    lLastInsertID = int(tab->Records.size());
    VudaDBRecord& rec = tab->Records.emplace_back();
    rec.Values.resize(tab->Collumns.size());
    rec.Updated.resize(tab->Collumns.size(), bDontSetUpdateFlags ? 0 : ++lWrites);
    for (size_t i = 0; i < std::min(update_flags.size(), rec.Updated.size()); i++)
        if (!update_flags[i]) rec.Updated[i] = 0;
    return UpdateRecord(*tab, rec, fields, params, update_flags);
}

int VudaDB::Update(std::string_view table_name, std::string_view where_collumn,
                   std::string_view where_collumn_val, const Texts& fields, const Texts& params) {
    VudaDBTable* tab = FindTable(table_name);
    if (!tab) return NANODB_ERROR_TABLE_NOT_FOUND;
    VudaDBRecord* rec = tab->FindRecord(where_collumn, where_collumn_val);
    if (!rec) return NANODB_ERROR_RECORD_NOT_FOUND;
    return UpdateRecord(*tab, *rec, fields, params);
}

int VudaDB::UpdateS(std::string_view table_name, std::string_view where_collumn,
                    std::string_view where_collumn_val, const std::string& field, const std::string& param,
                    bool bInsertIfNotExist) {
    if (bInsertIfNotExist) ValidateRecord(table_name, where_collumn, where_collumn_val);
    return Update(table_name, where_collumn, where_collumn_val, {field}, {param});
}

int VudaDB::ValidateRecord(std::string_view table_name, std::string_view where_collumn,
                           std::string_view where_collumn_val) {
    VudaDBTable* tab = FindTable(table_name);
    if (!tab) return NANODB_ERROR_TABLE_NOT_FOUND;
    if (tab->FindRecord(where_collumn, where_collumn_val)) return NANODB_OK;
    return Insert(table_name, {std::string(where_collumn)}, {std::string(where_collumn_val)});
}

// --- Reading

int VudaDB::Select(std::string_view table_name, std::string_view where_collumn,
                   std::string_view where_collumn_val, const Texts& fields, Texts& params) {
    VudaDBTable* tab = FindTable(table_name);
    if (!tab) return NANODB_ERROR_TABLE_NOT_FOUND;
    VudaDBRecord* rec = tab->FindRecord(where_collumn, where_collumn_val);
    if (!rec) return NANODB_ERROR_RECORD_NOT_FOUND;
    if (fields.empty()) return NANODB_ERROR_NO_FIELDS;
    params.clear();
    for (const std::string& field : fields) {
        int index = tab->FindCollumn(field);
        if (index < 0) return NANODB_ERROR_INVALID_FIELD_NAME;
        params.push_back(rec->Values[index]);
    }
    return NANODB_OK;
}

const std::string* VudaDB::GetString(std::string_view table_name, std::string_view where_collumn,
                                     std::string_view where_collumn_val, std::string_view field) {
    VudaDBTable* tab = FindTable(table_name);
    VudaDBRecord* rec = tab ? tab->FindRecord(where_collumn, where_collumn_val) : nullptr;
    int index = rec ? tab->FindCollumn(field) : -1;
    return index < 0 ? nullptr : &rec->Values[index];
}

std::string VudaDB::GetText(std::string_view table_name, std::string_view where_collumn,
                            std::string_view where_collumn_val, std::string_view field) {
    const std::string* value = GetString(table_name, where_collumn, where_collumn_val, field);
    return value ? *value : "";
}

int32_t VudaDB::GetInt(std::string_view table_name, std::string_view where_collumn,
                       std::string_view where_collumn_val, std::string_view field) {
    const std::string* value = GetString(table_name, where_collumn, where_collumn_val, field);
    return value ? TextToInt(*value) : 0;
}

void VudaDB::ClearUpdateFlags(int64_t write) {
    for (VudaDBTable& tab : Tables)
        for (VudaDBRecord& rec : tab.Records)
            for (int64_t& last : rec.Updated)
                if (last <= write) last = 0;
}

bool VudaDB::IsUpdated(std::span<const std::string_view> except) const {
    for (const VudaDBTable& tab : Tables)
        for (size_t i = 0; i < tab.Collumns.size() && !tab.bSystemDataTable; i++)
            if (std::ranges::find(except, tab.Collumns[i]) == except.end() &&
                std::ranges::any_of(tab.Records, [&](const auto& rec) { return rec.Updated[i] > 0; }))
                return true;
    return false;
}
