#pragma once

#include "engine/lists/ScrollView.h"

#include <algorithm>
#include <map>

namespace engine {

class TableView;

// Where a table's cells come from. The source keeps them and returns the same ones; null leaves a gap.
class TableSource {
public:
    virtual ~TableSource() = default;
    virtual int cellCount(TableView&) = 0;
    virtual Size cellSize(TableView&, int index) = 0;
    virtual RefPtr<Node> cell(TableView&, int index) = 0;
};

// Rows or columns of cells, at first rows with row 0 on top. A cell that scrolls out is detached, not
// removed.
class TableView : public ScrollView {
public:
    // The source is held weakly when it is an object.
    TableView(Size view, TableSource* source);

    // These count from the next reload on.
    void setSource(TableSource* source) { source_ = source; }
    // Row 0 on top, or at the bottom.
    void setTopDown(bool topDown) { topDown_ = topDown; }
    // Asks the source for everything anew. The first shown row keeps its place; a list that was empty opens
    // at its first row. Only cells change, nothing else in the content.
    void reload();
    // The cell while it is shown, else null.
    Node* shownCell(int index) const;
    // Where the cell lies in the content.
    Rect cellPlace(int index) const;

protected:
    void onScrolled() override;

private:
    int count() const { return static_cast<int>(starts_.size()) - 1; }
    bool isHorizontal() const { return direction() == ScrollDirection::Horizontal; }
    float viewLength() const { return isHorizontal() ? viewSize().width : viewSize().height; }
    float contentLength() const { return isHorizontal() ? contentSize().width : contentSize().height; }
    // How far the view lies beyond the start of the first row.
    float scrolled() const;
    float furthest() const { return std::max(0.0f, contentLength() - viewLength()); }
    void setScrolled(float scrolled);
    // The first, and the one after the last.
    std::pair<int, int> rowsInView() const;
    void measure();
    void showCells();
    bool askForCell();

    ListenerPtr<TableSource> source_;
    std::vector<float> starts_{ 0 }; // of each row from the first one on, and the end of the last
    std::map<int, RefPtr<Node>> cells_; // of the rows in view, as the source answered
    std::vector<RefPtr<Node>> shown_;
    bool topDown_ = true;
    unsigned reloads_ = 0;
};

} // namespace engine
