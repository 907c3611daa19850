#pragma once

#include "engine/lists/ScrollView.h"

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

// Rows or columns of cells. A cell that scrolls out is detached, not removed.
class TableView : public ScrollView {
public:
    TableView(Size view, TableSource* source);

    void setSource(TableSource* source);
    // Row 0 on top, or at the bottom.
    void setTopDown(bool topDown);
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
    TableSource* source_;
    std::map<int, RefPtr<Node>> shown_;
    bool topDown_ = true;
    // The implementer completes this.
};

} // namespace engine
