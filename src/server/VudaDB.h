// A small database in memory: named tables of text values, of which each remembers whether it has changed
// since the last synchronisation. It knows nothing of the game. An access names one table, one column and the
// text that the wanted record holds in it; every outcome is a code.
#pragma once

#include <cstdint>
#include <deque>
#include <span>
#include <string>
#include <string_view>
#include <vector>

class Parser;

enum VudaDBCode : int {
    NANODB_OK = 0,
    NANODB_ERROR_ALREADY_EXIST = 1,
    NANODB_ERROR_TABLE_NOT_FOUND = 2,
    NANODB_ERROR_NO_PARAMS = 3,
    NANODB_ERROR_FIELDS_PARAMS_MISMATCH = 4,
    NANODB_ERROR_INVALID_RECORD_INDEX = 5,
    NANODB_ERROR_INVALID_FIELD_NAME = 6,
    NANODB_ERROR_RECORD_NOT_FOUND = 7,
    NANODB_ERROR_NO_FIELDS = 8,
    NANODB_ERROR_ON_DUMP_PARSING = 9,
    NANODB_ERROR_FIELDS_TYPES_MISMATCH = 10,
    NANODB_ERROR_FIELD_NOT_FOUND = 11,
};

enum VudaDBType : int { NANODB_TYPE_STRING = 0, NANODB_TYPE_INT = 1 };

struct VudaDBRecord {
    std::vector<std::string> Values;  // also of int columns
    std::vector<int64_t> Updated;     // 0: synchronised; else the number of the write that has changed it

    bool IsUpdated() const;
};

struct VudaDBTable {
    std::string sName;
    std::vector<std::string> Collumns;
    std::vector<int> CollumnType;
    std::deque<VudaDBRecord> Records;
    bool bSyncDeltaTable = false;   // a sync dump leaves out its int values of 0
    bool bSystemDataTable = false;  // never synchronised

    int FindCollumn(std::string_view collumn) const;  // the first of that name, -1 for none
    VudaDBRecord* FindRecord(std::string_view collumn, std::string_view collumn_val);
    bool IsUpdated() const;
};

class VudaDB {
public:
    using Texts = std::vector<std::string>;
    using Ints = std::vector<int>;

    // --- Tables ---
    int CreateTable(const std::string& name, const Texts& fields, const Ints& fields_types = {});
    int SetCollumnType(std::string_view name, std::string_view field, int field_type);
    int SetTableSyncDeltaType(std::string_view name);
    int SetTableSystemFlag(std::string_view name);
    int ClearTable(std::string_view name);
    void Clear(bool bKeepTables = false);
    VudaDBTable* FindTable(std::string_view name);
    bool IsCollumnExist(std::string_view table_name, std::string_view collumn);

    // --- Writing: marks the values and the store as changed, also when the text stays the same ---
    int Insert(std::string_view table_name, const Texts& fields = {}, const Texts& params = {},
               const Ints& update_flags = {});  // flags by column of the table; 1 where the list ends
    int Update(std::string_view table_name, std::string_view where_collumn,
               std::string_view where_collumn_val, const Texts& fields, const Texts& params);
    int UpdateS(std::string_view table_name, std::string_view where_collumn,
                std::string_view where_collumn_val, const std::string& field, const std::string& param,
                bool bInsertIfNotExist = false);
    int ValidateRecord(std::string_view table_name, std::string_view where_collumn,
                       std::string_view where_collumn_val);  // adds the record when it is missing

    // --- Reading ---
    int Select(std::string_view table_name, std::string_view where_collumn,
               std::string_view where_collumn_val, const Texts& fields, Texts& params);
    int32_t GetInt(std::string_view table_name, std::string_view where_collumn,
                   std::string_view where_collumn_val, std::string_view field);  // 0 for what is missing
    std::string GetText(std::string_view table_name, std::string_view where_collumn,
                        std::string_view where_collumn_val, std::string_view field);  // "" for that
    const std::string* GetString(std::string_view table_name, std::string_view where_collumn,
                                 std::string_view where_collumn_val,
                                 std::string_view field);  // null for that

    // --- As text ---
    std::string Dump();                                // all of it: the content of the save file
    int Upload(const std::string& data);               // replaces every record by those of a dump
    std::string DumpSyncData(bool bFullSync = false);  // what has changed, for the server; "" for nothing
    void ClearUpdateFlags(int64_t write = INT64_MAX);  // the server has what was written up to that one
    bool IsUpdated(std::span<const std::string_view> except) const;  // something outside of these columns

    int lLastInsertID = 0;             // index in its table of the record appended last
    int64_t lWrites = 0;               // so far
    bool bDBUpdated = false;           // written since the last save; whoever saves clears it
    bool bDontSetUpdateFlags = false;  // new and written values count as synchronised

private:
    int UpdateRecord(VudaDBTable& tab, VudaDBRecord& rec, const Texts& fields, const Texts& params,
                     const Ints& update_flags = {});
    int UploadTable(Parser& data);
    int UploadRecord(Parser& data, const VudaDBTable& tab, const Texts& fields);

    std::deque<VudaDBTable> Tables;  // in the order in which they were made, and are dumped
};
