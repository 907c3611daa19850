#pragma once

#include "engine/lists/TableView.h"
#include "game/UIManager/KsControllBase.h"

namespace UI {

class KsLabelControll;

// Hears what happens to a list, after the list's own handling.
class TableDelegate : public engine::TouchListener, public engine::ScrollListener {
public:
    bool touchBegan(const engine::Touch&) override { return true; }
};

// One row of a list: a copy of a cell of the layout. Screens find its controls by their ids.
class KsTableViewCell : public KsControllBase {
protected:
    bool doInitControll() override;
};

// A list. Its layer says how many rows there are and fills them (see LayerBase). A paged one shows 15 rows at
// a time and turns the page when it is swiped sideways.
class KsTableView : public KsControllBase, public engine::TableSource, public engine::TouchListener {
public:
    static constexpr int rowsOfPage = 15;

    // Asks the layer for everything anew. Rows keep their cells and are filled again.
    void reloadData();
    // Makes every row anew, for a list whose rows changed their kind.
    void onClearCell();
    void refreshVisibleCell();
    void updateCellAtIndex(int row);
    // Null for a row that was never shown.
    KsTableViewCell* cellAtIndex(int row) const;
    void removeCellAtIndex(int row);

    // Slides in the rows, one after the other.
    void runEnterCellAction();
    // Shows "page/pages".
    void setChangePage(KsLabelControll* label);
    void updateLabelChangePage();
    void registerPriority(int priority);
    // Held weakly when it is an engine object; null takes it away.
    void registerTouchDelegate(TableDelegate* delegate);

    // Scrolling, and what else the engine's list can do.
    engine::TableView& list() { return *list_; }

    int cellCount(engine::TableView&) override;
    engine::Size cellSize(engine::TableView&, int index) override;
    engine::RefPtr<engine::Node> cell(engine::TableView&, int index) override;
    void generateChildNode(unsigned row) override;

protected:
    bool doInitControll() override;
    void onInstall() override;
    void onUnInstall() override;

private:
    engine::RefPtr<engine::TableView> list_;
    std::map<int, engine::RefPtr<KsTableViewCell>> cells_; // by row, for as long as the list lives
    engine::WeakPtr<KsLabelControll> pageLabel_;
    int page_ = 0, pages_ = 1;
    bool paged_ = false, swiping_ = false;
};

} // namespace UI
