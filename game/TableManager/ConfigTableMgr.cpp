#include "game/TableManager/ConfigTableMgr.h"

#include "engine/base/Log.h"
#include "game/TableManager/ConfigTable.h"
#include "names/Tables.h"

#include <algorithm>

ConfigTableMgr* ConfigTableMgr::GetInstance()
{
    static ConfigTableMgr manager;
    return &manager;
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
    if (!ENGINE_CHECK(id >= 0 && id < tableCount))
        return nullptr;
    const TableInfo* info = infoOf(id);
    if (!info)
        return nullptr;
    auto& table = tables_[static_cast<std::size_t>(id)];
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
    if (id < 0 || id >= tableCount) {
        engine::log(engine::LogLevel::Debug, "Assert failed: 请检查表格ID");
        ENGINE_CHECK(!"the table has a number from 0 to 83");
        return nullptr;
    }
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
    const auto row = ClientSpriteDataBase::find(name);
    if (!row)
        return false;
    file = row.picture().file;
    index = row.picture().index;
    return true;
}
