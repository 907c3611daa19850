#pragma once

#include "game/DBManager/common/DBHandlerManager.h"
#include "game/DBManager/interface/IDuplicationHandler.h"
#include "game/UILayer/LayerBase.h"

namespace UI {

// The two boxes that a chapter's stars open, and the panel that tells what is in them.
class ChapterBoxes {
public:
    enum Box { Small = 1, Big = 2 };

    explicit ChapterBoxes(LayerBase& page)
        : page_(page)
    {
    }

    void show(unsigned chapter);
    void onMoveDupBoxAwardsImg(int box);
    void hidePreview();
    // Moves what came of the opened box to the reward pop-up.
    void showPrize();

private:
    void UpdateBattlePrizeShow(int box);
    void fillPreview(int box);
    engine::Point previewPlace() const;
    engine::Point hiddenPlace() const;

    LayerBase& page_;
    DB::IDuplicationHandler* const campaign_ = DB::handler<DB::IDuplicationHandler>();
    unsigned chapter_ = 0;
};

} // namespace UI
