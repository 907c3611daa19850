#pragma once

#include "engine/lists/TableView.h"
#include "game/UIManager/KsControllBase.h"

namespace UI {

class KsLabelControll;

// One row of a list: a copy of a cell of the layout. Screens find its controls by their ids.
class KsTableViewCell : public KsControllBase {
public:
    unsigned shownId = 0; // of what it shows, when the list's things have ids (see ListContent)

protected:
    bool doInitControll() override;
};

// A list. Its layer says how many rows there are, fills them, and hears what happens to it (see LayerBase). A
// paged one shows 15 rows at a time and turns the page when it is swiped sideways.
class KsTableView : public KsControllBase,
                    public engine::TableSource,
                    public engine::TouchListener,
                    public engine::ScrollListener {
public:
    static constexpr int rowsOfPage = 15;

    // Asks the layer for everything anew; the rows keep their cells and are filled again. A list does so by
    // itself before it is first seen.
    void reloadData();
    // Makes every cell anew with the next reload, for rows that changed their kind.
    void onClearCell() { cells_.clear(); }
    void refreshVisibleCell();
    void updateCellAtIndex(int row);
    // Null for a row that was never shown.
    KsTableViewCell* cellAtIndex(int row) const;
    // The one in view that shows the thing, though others may have gone since it was loaded; or -1.
    int rowThatShows(unsigned id) const;
    // The one that the last touch began on, or null.
    KsTableViewCell* getTouchedCell() const { return touchedCell_.get(); }

    // Slides in the rows, one after the other.
    void runEnterCellAction();
    // Slides them out again, to the right.
    void runExitCellAction();
    // Of a paged list; one that is gone leads to the first.
    int page() const { return page_; }
    void showPage(int page);
    // A label that shows "page/pages".
    void setChangePage(KsLabelControll* label);
    void updateLabelChangePage();
    // Lists start with the priority of their layer's controls.
    void registerPriority(int priority);

    // Scrolling, and what else the engine's list can do.
    engine::TableView& list();

    int cellCount(engine::TableView&) override;
    engine::Size cellSize(engine::TableView&, int index) override;
    engine::RefPtr<engine::Node> cell(engine::TableView&, int index) override;
    void scrolled(engine::ScrollView&) override;
    bool touchBegan(const engine::Touch& touch) override;
    void touchMoved(const engine::Touch& touch) override;
    void touchEnded(const engine::Touch& touch) override;
    void touchCancelled(const engine::Touch& touch) override;
    void generateChildNode(unsigned row) override;
    void drawTree(engine::Painter& painter) override;

protected:
    bool doInitControll() override;
    void onInit() override;
    void makeList(bool horizontal, bool bottomUp);

private:
    ControlRecord cellRecord(int row) const;
    int firstRow() const { return page_ * rowsOfPage; }
    void turnPage(float way);
    void slideIn(float from);

    engine::RefPtr<engine::TableView> list_;
    std::map<int, engine::RefPtr<KsTableViewCell>> cells_; // by row, for as long as the list lives
    std::vector<engine::RefPtr<engine::Node>> moving_; // rows that still slide
    engine::WeakPtr<KsLabelControll> pageLabel_;
    engine::WeakPtr<KsTableViewCell> touchedCell_;
    int page_ = 0, pages_ = 1;
    bool paged_ = false, swiping_ = false, loaded_ = false;
};

} // namespace UI
