#pragma once

#include "engine/input/Keys.h"
#include "game/UILayer/LayerBase.h"

namespace UI {

// Base of the pages. The back key asks whether to leave the game.
class UILayerBase : public LayerBase, public engine::KeyListener {
public:
    void backPressed() override;

    // The id of that question, and whether it is open.
    static constexpr unsigned leaveQuestion = 285;
    static bool n_mKeyCountTime;

protected:
    void onInit() override;
    // With the tab that the first argument names.
    void onLayerShow(engine::Object* tab, engine::Object*) override;
    // Back to the page before.
    void close() override;
    void openList(Id<KsTableView> table) override { onRunHouseOpenAction(table); }

    // Opens the page by sliding it in from above.
    void onRunUpDownOpenAction();
    virtual void onupDownOPActionCallBack() { }
    // Opens the page by sliding in the rows of a list, one after the other.
    void onRunHouseOpenAction(Id<KsTableView> table);
    virtual void onHouseOpenActionCallBack() { }

private:
    void slideDown();
    void openTable();

    Id<KsTableView> openingTable_;
};

} // namespace UI
