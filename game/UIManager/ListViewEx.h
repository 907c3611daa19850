#pragma once

#include "engine/draw/Sprite.h"
#include "engine/lists/TableView.h"

// A cell that shows whether it is selected.
class ListViewCellEx : public engine::ColorLayer {
public:
    ListViewCellEx(engine::Color color, int opacity, engine::Size size);
    void setSelected(bool selected);

private:
    engine::Color color_;
    int opacity_;
};

class ListViewEx;

class ListViewListener {
public:
    virtual ~ListViewListener() = default;
    virtual int numberOfCells(ListViewEx&) = 0;
    virtual engine::RefPtr<ListViewCellEx> cellForRow(ListViewEx&, int row) = 0;
    virtual void didClickCellAtRow(ListViewEx&, int /*row*/) { }
};

// A list outside the layouts. Its listener makes the cells, and a tap selects one.
class ListViewEx : public engine::TableView, private engine::TableSource {
public:
    ListViewEx(engine::Size view, ListViewListener& listener);

    // Drops the cells and asks for new ones.
    void reloadCells();
    int selectedRow() const { return selected_; } // -1 for none

    void touchEnded(const engine::Touch& touch) override;

private:
    int cellCount(TableView&) override;
    engine::Size cellSize(TableView&, int index) override;
    engine::RefPtr<Node> cell(TableView&, int index) override;
    void select(int row);

    engine::ListenerPtr<ListViewListener> listener_;
    std::map<int, engine::RefPtr<ListViewCellEx>> cells_;
    int selected_ = -1;
};
