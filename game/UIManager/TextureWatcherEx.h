/*
 * A scene node that is at once the data source of its list view and the listener for its two
 * buttons. setDisplayWatcher replaces or removes the instance it made before, and the constructor
 * already fills the list.
 */
#pragma once

#include "game/UIManager/ListViewEx.h"

namespace engine {
class Label;
}

// Shows developers which textures are in memory, four on a page, above whatever scene runs.
//
//     TextureWatcherEx::setDisplayWatcher(true);
class TextureWatcherEx : public engine::Node, public engine::TouchListener, public ListViewListener {
public:
    static void setDisplayWatcher(bool shown);

    TextureWatcherEx();

    int numberOfCells(ListViewEx&) override;
    engine::RefPtr<ListViewCellEx> cellForRow(ListViewEx&, int row) override;
    bool touchBegan(const engine::Touch& touch) override;

private:
    struct Entry {
        std::string name;
        engine::RefPtr<engine::Texture> texture;
    };
    engine::RefPtr<engine::Label> addButton(const char* text, float x);
    void refresh();
    void stayOnTop();

    // Each entry keeps its texture alive and adds one to its references, which cellForRow
    // subtracts again.
    std::vector<Entry> textures_;
    engine::RefPtr<engine::Node> panel_;
    engine::RefPtr<ListViewEx> list_;
    engine::RefPtr<engine::Label> hide_, fresh_;
    engine::Timer watching_, refreshing_;
};
