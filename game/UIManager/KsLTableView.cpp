/*
 * Builds a list from two flags of its record, its direction and its order, and leaves all other
 * work to KsTableView.
 */
#include "game/Kestrin/Game/ControlRecords.h"
#include "game/UIManager/KsTableView.h"
#include "game/UIManager/UIManager.h"

namespace UI {

// A list that is never paged.
class KsLTableView : public KsTableView {
    bool doInitControll() override
    {
        const auto& data = record<LTableViewData>();
        makeList(data.horizontal, data.bottomUp);
        return true;
    }
};
REGISTER_CONTROL(ControlType::LTableView, KsLTableView)

} // namespace UI
