/*
 * Holds a list of charms lying on cells, kept in memory without any request to the server. A charm
 * is named by its id and its cell together, and all lookups go through find. The fixed table of
 * cells supplies the screen position that addCharm copies into the charm, and its order decides
 * which charm generateCharmList lays where.
 */
#include "game/DBManager/common/HandlerRegistration.h"
#include "game/DBManager/interface/ICharmHandler.h"
#include "names/tables/CharmDataBase.h"

#include <algorithm>
#include <map>

namespace DB {

class CharmHandler : public ICharmHandler {
public:
    bool addCharm(unsigned char charmId, unsigned char cell) override;
    bool deleteCharm(unsigned char charmId, unsigned char cell) override;
    CharmData* getCharm(unsigned char charmId, unsigned char cell) override;
    std::vector<CharmData>& getCharmList() override { return charms_; }
    void clearCharmList() override { charms_.clear(); }
    void generateCharmList() override;
    const engine::Point* getCellPosition(unsigned char cell) override;

private:
    void reset() override { charms_.clear(); }
    std::vector<CharmData>::iterator find(unsigned char charmId, unsigned char cell);

    std::vector<CharmData> charms_;
};

// The cells that hold charms, where they lie on the screen.
static const std::map<unsigned char, engine::Point> cellPositions = {
    { 3, { 150, 415 } },
    { 4, { 150, 565 } },
    { 9, { 320, 415 } },
    { 10, { 320, 565 } },
    { 15, { 490, 415 } },
    { 16, { 490, 565 } },
    { 19, { 150, 490 } },
    { 20, { 235, 490 } },
    { 21, { 320, 490 } },
    { 22, { 405, 490 } },
    { 23, { 490, 490 } },
};

const engine::Point* CharmHandler::getCellPosition(unsigned char cell)
{
    const auto found = cellPositions.find(cell);
    // The pointer leads into the constant table and so stays valid; a cell that is not listed
    // gives null.
    return found != cellPositions.end() ? &found->second : nullptr;
}

std::vector<CharmData>::iterator CharmHandler::find(unsigned char charmId, unsigned char cell)
{
    // The first match wins; addCharm does not look for duplicates, so the same pair can stand in
    // the list twice.
    return std::ranges::find_if(
        charms_, [=](const CharmData& charm) { return charm.id == charmId && charm.cell == cell; });
}

bool CharmHandler::addCharm(unsigned char charmId, unsigned char cell)
{
    const CharmDataBase row = CharmDataBase::find(charmId);
    // Zero is refused for both numbers, as is an id without a row in the table.
    if (charmId == 0 || cell == 0 || !row)
        return false;
    const engine::Point* position = getCellPosition(cell);
    // A cell outside the table is accepted all the same and gets a default point.
    charms_.push_back({ charmId, row.kind(), cell, position ? *position : engine::Point(), row });
    return true;
}

bool CharmHandler::deleteCharm(unsigned char charmId, unsigned char cell)
{
    if (charmId == 0 || cell == 0)
        return false;
    // A pair that is not found still counts as deleted; the answer is false only for a zero.
    if (const auto charm = find(charmId, cell); charm != charms_.end())
        charms_.erase(charm);
    return true;
}

CharmData* CharmHandler::getCharm(unsigned char charmId, unsigned char cell)
{
    const auto charm = find(charmId, cell);
    // The pointer leads into charms_, so adding, deleting or clearing may make it invalid.
    return charm != charms_.end() ? &*charm : nullptr;
}

// One charm of each kind on each cell.
void CharmHandler::generateCharmList()
{
    unsigned char charmId = 0;
    // The map runs by rising cell number, so charm 1 goes to cell 3, charm 2 to cell 4 and charm
    // 11 to cell 23. The id moves on even when addCharm refuses it, and charms already in the list
    // stay.
    for (const auto& [cell, position] : cellPositions)
        addCharm(++charmId, cell);
}

REGISTER_HANDLER(18, CharmHandler)

} // namespace DB
