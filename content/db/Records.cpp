/*
 * Turns tables parted by tabs into records, and records into the XML that DataFolder reads back.
 * ReadTable takes the first line that is neither empty nor a remark as the names of the fields,
 * and MakeRecord matches the cells of later lines to them by position. What is wrong within a line
 * is thrown without a place and gets file and line in ReadTable.
 */
#include "db/Records.h"

#include <sstream>
#include <stdexcept>

#include "Files.h"
#include "platform/Xml.h"

namespace {

// Keeps empty cells, because the position decides the field: "a", two tabs and "b" give three
// cells.
std::vector<std::string> Split(const std::string& line) {
    std::vector<std::string> cells(1);
    for (char c : line) {
        if (c == '\t')
            cells.emplace_back();
        else
            cells.back() += c;
    }
    return cells;
}

void SetRareFields(ItemDesc& record, const std::string& cell) {
    std::istringstream fields(cell);
    for (std::string field; fields >> field;) {
        // The first = divides, so a value may hold more of them, but no blanks, which end the
        // field.
        const size_t equals = field.find('=');
        if (equals == std::string::npos) throw std::runtime_error("no name=value: " + field);
        record.Set(field.substr(0, equals), field.substr(equals + 1));
    }
}

ItemDesc MakeRecord(const std::string& cclass, const std::vector<std::string>& names,
                    const std::vector<std::string>& cells) {
    // Fewer cells are fine: the fields at the end are then missing.
    if (cells.size() > names.size()) throw std::runtime_error("more cells than columns");
    ItemDesc record;
    record.Set("cclass", cclass);
    for (size_t i = 0; i < cells.size(); ++i) {
        if (cells[i].empty() || names[i].starts_with('#')) continue;
        if (names[i] == "*")
            SetRareFields(record, cells[i]);
        else
            record.Set(names[i], cells[i]);
    }
    return record;
}

}  // namespace

Records ReadTable(const std::filesystem::path& file) {
    Records records;
    std::vector<std::string> names;
    std::istringstream lines(ReadFile(file));
    int number = 0;
    for (std::string line; std::getline(lines, line);) {
        // Counts skipped lines, too, so that messages name the line as an editor shows it.
        ++number;
        if (line.empty() || line.starts_with('#')) continue;
        const std::vector<std::string> cells = Split(line);
        if (names.empty()) {
            names = cells;
            continue;
        }
        try {
            records.push_back(MakeRecord(file.stem().string(), names, cells));
        } catch (const std::runtime_error& error) {
            throw std::runtime_error(file.string() + ":" + std::to_string(number) + ": " + error.what());
        }
    }
    return records;
}

std::string WriteDatabase(const Records& records) {
    std::string xml = "<xml>\n<objects>\n";
    for (const ItemDesc& record : records) {
        xml += "<obj";
        for (const auto& [name, value] : record.Fields()) xml += " " + name + "=\"" + XmlEscape(value) + "\"";
        xml += "/>\n";
    }
    return xml + "</objects>\n</xml>\n";
}
