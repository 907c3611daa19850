#pragma once

#include "game/DBManager/interface/CampaignRecords.h"

namespace DB {

// The chapters and battles of the campaign, built from the tables on first use.
class CampaignTable {
public:
    const std::map<unsigned, DuplicationChapterData>& chapters();
    // Null for an unknown one.
    const DuplicationChapterData* chapter(unsigned id);
    const DuplicationBattleData* battle(unsigned chapter, unsigned id);

private:
    void build();

    std::map<unsigned, DuplicationChapterData> chapters_;
};

} // namespace DB
