#pragma once

#include "game/UIManager/KsImageControll.h"

#include <vector>

namespace DB {
class BagEquip;
}

namespace UI {

// The pieces that a hero wears, side by side: the chosen one is large and in the middle. It takes the place of
// an icon of the layout, and a dot of the layout is the model for one below each piece.
class WornStrip {
public:
    void build(
        KsImageControll& icon, KsImageControll& dot, const std::vector<DB::BagEquip*>& pieces, int chosen);
    void glideTo(int chosen);
    // Of the chosen piece; null before the strip is built.
    KsImageControll* icon() const;

private:
    void showDots();

    std::vector<engine::WeakPtr<KsImageControll>> icons_, dots_;
    int chosen_ = 0;
};

} // namespace UI
