#pragma once

#include "game/TableManager/IConfigTable.h"
#include "game/TableManager/TableInfo.h"

#include <memory>
#include <vector>

// Answers for every data table by its number.
class IConfigTableMgr {
public:
    virtual ~IConfigTableMgr() = default;
    virtual const IConfigTable* LoadTable(int id) = 0;
    virtual void LoadAllTable() = 0;
    virtual const IConfigTable* GetTable(int id) = 0;
    virtual TableRow GetDesc(int id, std::uint32_t key) = 0;
    virtual TableRow GetDesc(int id, const char* key) = 0;
};

// Loads each table when it is first asked for and keeps it. Most code reads rows through their types instead:
//
//     #include "names/tables/EquipDataBase.h"
//     const auto equip = EquipDataBase::find(baseId);
//     label->setString(DB::text(equip.nameId()));
class ConfigTableMgr : public IConfigTableMgr {
public:
    static ConfigTableMgr* GetInstance();
    ConfigTableMgr();

    // Reads the file again. Rows of the old table keep their values.
    const IConfigTable* LoadTable(int id) override;
    void LoadAllTable() override;
    // Null for a table that cannot be loaded; the next call tries again.
    const IConfigTable* GetTable(int id) override;
    // The cards of the tables 5, 6 and 7 share their keys: whichever of them is asked, all are searched.
    TableRow GetDesc(int id, std::uint32_t key) override;
    TableRow GetDesc(int id, const char* key) override;

    // The picture behind a name that the code uses; false for an unknown one.
    static bool getSpriteConfigByKey(const char* name, std::string& file, int& index);

    // Null for a number that no table has.
    static const TableInfo* infoOf(int id);

private:
    bool hasPlace(int id) const { return id >= 0 && static_cast<std::size_t>(id) < tables_.size(); }

    std::vector<std::unique_ptr<IConfigTable>> tables_; // by their numbers; null until they are loaded
    std::vector<std::unique_ptr<IConfigTable>> replaced_; // somebody may hold their rows
};
