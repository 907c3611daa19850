/*
 * Builds small table files in memory, hands their bytes to TableFile::parse and checks the rows,
 * texts and log lines that come out. The later cases ask ConfigTableMgr, one shared object that
 * loads the game's tables from the data folder, so that folder has to be in place. A case that
 * changes the folder must put it back, because the next lookup may load from it.
 */
#include "tests/standins/RecordedLog.h"

#include "engine/base/Files.h"
#include "game/TableManager/ConfigTable.h"
#include "names/TableInfos.h"
#include "names/Tables.h"
#include "names/tables/CardBaseDataBase.h"
#include "names/tables/ClientSpriteDataBase.h"
#include "names/tables/EquipDataBase.h"
#include "names/tables/PromptDataBase.h"
#include "names/tables/QuickLinkDataBase.h"
#include "names/tables/ResourceConsumeDataBase.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

namespace {

// A table file: a column of numbers, one of texts, and whatever a case makes of it.
struct File {
    std::string letters = "iV";
    std::string rows{};
    // The length is given because the literal begins with a zero byte, which would otherwise end
    // it. Texts start at 0 (empty), 1 (red) and 5 (blue).
    std::string texts = std::string("\0red\0blue\0", 10);
    char flag = 0;
    int missingBytes = 0;

    File& row(std::uint32_t number, std::uint32_t text)
    {
        append(rows, number);
        append(rows, text);
        return *this;
    }
    std::string bytes() const
    {
        // A header of 21 bytes: 8 of filler, the flag, then three sizes of 4 bytes in the order of
        // the parts. Without rows a file has 21 + 2 + 0 + 10 = 33 bytes.
        std::string file(8, 'x');
        file += flag;
        for (const std::string* part : { &letters, &rows, &texts })
            append(file, static_cast<std::uint32_t>(part->size()));
        file += letters + rows + texts;
        // A cut is made after the sizes were written, so the header then promises more than is
        // there. Taking 30 from 33 bytes leaves 3.
        return file.substr(0, file.size() - static_cast<std::size_t>(missingBytes));
    }

private:
    static void append(std::string& to, std::uint32_t number)
    {
        to.append(reinterpret_cast<const char*>(&number), sizeof number);
    }
};

// What the game knows of such a file.
constexpr TableInfo expected{ 0, "test", "iV", false, { { 0, 'i', 1 } } };

TEST(TableFiles, giveRowsWithTheirTexts)
{
    const RecordedLog log;
    const auto table = TableFile::parse(File().row(0xFFFFFFFF, 5).row(7, 0).bytes(), expected);
    ASSERT_TRUE(table);
    EXPECT_EQ(table->count(), 2);
    EXPECT_EQ(table->row(0).numberAt<std::uint32_t>(0), 4294967295U);
    EXPECT_STREQ(table->row(0).textAt(4), "blue");
    EXPECT_STREQ(table->row(1).textAt(4), "");
    EXPECT_FALSE(table->row(2));
    EXPECT_TRUE(log.lines().empty());
}

TEST(TableFiles, areRefusedWhenTheyLie)
{
    const RecordedLog log;
    const auto refused = [](const File& file) { return !TableFile::parse(file.bytes(), expected); };
    EXPECT_TRUE(refused({ .letters = "iX" }));
    EXPECT_TRUE(refused({ .letters = "" }));
    EXPECT_TRUE(refused({ .flag = 1 }));
    EXPECT_TRUE(refused({ .rows = "12345" })) << "not a whole row";
    EXPECT_TRUE(refused({ .missingBytes = 1 }));
    EXPECT_TRUE(refused({ .missingBytes = 30 })) << "not even a header";
    EXPECT_EQ(log.lines().size(), 6U);
}

TEST(TableFiles, thatAreALittleWrongStayReadable)
{
    const RecordedLog log;
    const auto wild = TableFile::parse(File().row(1, 4000000000U).row(2, 2).bytes(), expected);
    ASSERT_TRUE(wild);
    EXPECT_STREQ(wild->row(0).textAt(4), "") << "a text outside the file";
    EXPECT_STREQ(wild->row(1).textAt(4), "ed") << "a text from its middle on";

    File endless;
    // No zero closes this text, so the parser has to end it where the file ends.
    endless.texts = std::string("\0red", 4);
    EXPECT_STREQ(TableFile::parse(endless.row(1, 1).bytes(), expected)->row(0).textAt(4), "red");

    // Rows of 8 bytes, while five columns are expected. The last, at offset 16, reads as 0, and
    // row 1 must still be found 8 bytes after row 0 to give blue.
    const auto old = TableFile::parse(File().row(1, 1).row(2, 5).bytes(), { 0, "test", "iViii", false, {} });
    ASSERT_TRUE(old) << "rows from before the game knew more columns";
    EXPECT_EQ(old->row(1).numberAt<std::uint32_t>(16), 0U);
    EXPECT_STREQ(old->row(1).textAt(4), "blue");

    File other;
    other.letters = "ii";
    EXPECT_STREQ(TableFile::parse(other.row(1, 99999).bytes(), expected)->row(0).textAt(4), "")
        << "no text there";
    EXPECT_GE(log.lines().size(), 4U);
}

TEST(TableKeys, areBuiltFromTheColumnsOfARow)
{
    struct Case {
        int table;
        std::vector<std::pair<int, std::uint32_t>> values; // offset and value
        std::uint32_t key;
    };
    // The keys follow from their arithmetic: 1 and 5 give 1 * 2048 + 5 = 2053, 3 and 7 give 3 *
    // 100 + 7 = 307. In the last case the first value plays no part.
    const Case cases[] = {
        { TableId::EquipStrenthenData, { { 1, 3 }, { 2, 5 } }, (3 << 16) + 5 },
        { TableId::AchivementData, { { 0, 1 }, { 12, 5 } }, 2053 },
        { TableId::IllustratedPrize, { { 0, 3 }, { 1, 7 } }, 307 },
        { TableId::ReincarnationData, { { 0, 1000001 }, { 4, 2 } }, 1000001 * 256 + 2 },
        { TableId::StateConfigData, { { 0, 1 }, { 5, 2 }, { 10, 300 } }, (1 << 24) + (2 << 16) + 300 },
        { TableId::DuplicationBattleData, { { 0, 9 }, { 4, 101 } }, 101 },
    };
    for (const Case& each : cases) {
        std::string row(200, '\0');
        // Four bytes are written even for a column of one. With 3 at offset 1 and 5 at offset 2,
        // the second write replaces zeros of the first; in the other order the 3 would wipe out
        // the 5.
        for (const auto& [offset, value] : each.values) // from left to right: a narrow column loses nothing
            std::memcpy(&row[static_cast<std::size_t>(offset)], &value, sizeof value);
        EXPECT_EQ(ConfigTableMgr::infoOf(each.table)->numberKey(TableRow(row.data())), each.key)
            << each.table;
    }
    // 2, then E8 03 00 00 read low byte first as 1000, then 3.
    EXPECT_EQ(QuickLinkDataBase::getKey(TableRow("\x02\xE8\x03\0\0\x03")), "2_1000_3");
    EXPECT_EQ(QuickLinkDataBase::getKey({}), "default");
}

TEST(Tables, ofTheGameAreWhole)
{
    const RecordedLog log;
    ConfigTableMgr::GetInstance()->LoadAllTable();
    for (const TableInfo& info : tableInfos) {
        const IConfigTable* table = ConfigTableMgr::GetInstance()->GetTable(info.id);
        ASSERT_TRUE(table) << info.file;
        EXPECT_GT(table->GetRecordCount(), 0) << info.file;
    }
    EXPECT_THAT(log.lines(), testing::Each(testing::EndsWith("==="))) << "nothing but what was loaded";
}

TEST(Tables, findRowsByTheirKindOfKey)
{
    const RecordedLog log;
    ConfigTableMgr& tables = *ConfigTableMgr::GetInstance();
    const CardBaseDataBase hero(tables.GetDesc(TableId::MonsterCardBaseData1, 1000001));
    const CardBaseDataBase spirit(tables.GetDesc(TableId::CardBaseData, 3710001));
    EXPECT_EQ(hero.heroId(), 1000001U) << "all cards share their keys";
    EXPECT_EQ(spirit.id(), 3710001U);
    EXPECT_GT(ResourceConsumeDataBase::find(22, 1).amount()[0], '0');
    EXPECT_EQ(ClientSpriteDataBase::find("MaleSprite").scale(), 1.0F);
    // A number finds nothing in a table keyed by text, nor a text in one keyed by number, and
    // neither is logged.
    EXPECT_FALSE(tables.GetDesc(TableId::ClientSpriteData, 7));
    EXPECT_FALSE(tables.GetDesc(TableId::SkillData, "MaleSprite"));
    EXPECT_FALSE(tables.GetTable(9)) << "no table has this number";
    EXPECT_TRUE(log.lines().empty());

    EXPECT_FALSE(tables.GetTable(84));
    EXPECT_FALSE(tables.GetTable(-1));
    EXPECT_EQ(log.count("Assert failed: 请检查表格ID"), 2U);

    EXPECT_EQ(EquipDataBase().level(), 0) << "a missing row";
    EXPECT_STREQ(EquipDataBase().materials(), "");
}

TEST(Tables, areLookedForAgainWhenTheyWereMissing)
{
    const RecordedLog log;
    const auto held = PromptDataBase::find(1);
    const std::string data = engine::files::dataFolder();
    engine::files::setDataFolder("/nowhere/");
    EXPECT_FALSE(ConfigTableMgr::GetInstance()->LoadTable(TableId::PromptData));
    // A failed load is not remembered: find tries again, which makes the second of the two lines
    // counted below.
    EXPECT_EQ(PromptDataBase::find(1).textId(), 0U);
    // Reached even if the expectations above fail, since EXPECT does not leave the function; an
    // ASSERT there could leave the folder wrong.
    engine::files::setDataFolder(data);
    EXPECT_NE(PromptDataBase::find(1).textId(), 0U);
    EXPECT_EQ(held.textId(), PromptDataBase::find(1).textId()) << "rows outlive their table";
    EXPECT_EQ(log.count("Assert failed: 打开表格文件PromptData.data32失败"), 2U);
}

} // namespace
