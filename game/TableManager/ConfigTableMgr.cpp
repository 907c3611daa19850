/*
 * Keeps the data tables in slots under their numbers and fills a slot on first use. GetDesc goes
 * through GetTable, which calls LoadTable while the slot is null; LoadTable picks the table type
 * by the kind of key. A number outside the slots, or one without an entry in tableInfos, gives
 * null, and GetDesc turns that into an empty row.
 */
#include "game/TableManager/ConfigTableMgr.h"

#include "game/TableManager/ConfigTable.h"
#include "game/base/Check.h"
#include "names/TableInfos.h"
#include "names/Tables.h"
#include "names/tables/ClientSpriteDataBase.h"

#include <algorithm>

ConfigTableMgr* ConfigTableMgr::GetInstance()
{
    static ConfigTableMgr manager;
    return &manager;
}

// There are slots up to the highest number, so that an id is an index: a highest id of 40 makes 41
// slots, and gaps stay null.
ConfigTableMgr::ConfigTableMgr()
    : tables_(static_cast<std::size_t>(std::ranges::max(tableInfos, {}, &TableInfo::id).id) + 1)
{
}

const TableInfo* ConfigTableMgr::infoOf(int id)
{
    const auto* found = std::ranges::find(tableInfos, id, &TableInfo::id);
    return found != std::end(tableInfos) ? found : nullptr;
}

template <class Table> static std::unique_ptr<IConfigTable> loaded(const TableInfo& info)
{
    auto table = std::make_unique<Table>();
    if (!ENGINE_CHECK(table->Load(info) == 1))
        return nullptr;
    return table;
}

const IConfigTable* ConfigTableMgr::LoadTable(int id)
{
    if (!ENGINE_CHECK(hasPlace(id)))
        return nullptr;
    const TableInfo* info = infoOf(id);
    if (!info)
        return nullptr;
    auto& table = tables_[static_cast<std::size_t>(id)];
    // Rows point into the memory of their table, so the old one is kept instead of freed. It
    // leaves its slot even if the new load fails; GetTable then tries again.
    if (table)
        replaced_.push_back(std::move(table));
    table = info->hasTextKey ? loaded<StrKeyConfigTable>(*info) : loaded<ConfigTable>(*info);
    return table.get();
}

void ConfigTableMgr::LoadAllTable()
{
    for (const TableInfo& info : tableInfos)
        LoadTable(info.id);
}

const IConfigTable* ConfigTableMgr::GetTable(int id)
{
    if (!GAME_CHECK(hasPlace(id), "请检查表格ID"))
        return nullptr;
    const auto& table = tables_[static_cast<std::size_t>(id)];
    return table ? table.get() : LoadTable(id);
}

TableRow ConfigTableMgr::GetDesc(int id, std::uint32_t key)
{
    const auto find = [this, key](int table) {
        const IConfigTable* rows = GetTable(table);
        return rows ? rows->FindRecord(key) : TableRow();
    };
    if (id < TableId::CardBaseData || id > TableId::MonsterCardBaseData2)
        return find(id);
    // The search runs upwards from CardBaseData whatever id was asked for, so if two of the tables
    // had the key, the lower number would win.
    TableRow row;
    for (int cards = TableId::CardBaseData; !row && cards <= TableId::MonsterCardBaseData2; ++cards)
        row = find(cards);
    return row;
}

TableRow ConfigTableMgr::GetDesc(int id, const char* key)
{
    const IConfigTable* rows = GetTable(id);
    return rows ? rows->FindRecord(key) : TableRow();
}

bool ConfigTableMgr::getSpriteConfigByKey(const char* name, std::string& file, int& index)
{
    // For an unknown name, file and index stay untouched.
    const auto row = ClientSpriteDataBase::find(name);
    if (!row)
        return false;
    file = row.picture().file;
    index = row.picture().index;
    return true;
}
