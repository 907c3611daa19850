/*
 * Copies the layout's reminder control to the screen point of the place control, writes the text
 * into the copy and hands it to the remind handler for that place.
 */
#include "game/GameLogic/NotificationNode/CachievementEnd.h"

#include "game/DBManager/common/DBHandlerManager.h"
#include "game/DBManager/interface/IRemindHandler.h"
#include "game/UILayer/LayerFactory.h"
#include "game/UIManager/UIManager.h"
#include "names/CachievementEnd.h"

namespace UI {

constexpr int kinds = 3;

bool RemindLayer::addRemindText(int kind, const std::string& text)
{
    KsControllBase* place = getControllById(CachievementEnd::Place);
    const KsControllBase* reminder = getControllById(CachievementEnd::Reminder);
    if (text.empty() || kind < 1 || kind > kinds || !ENGINE_CHECK(place && reminder))
        return false;
    const engine::RefPtr<KsControllBase> line =
        UIManager::generateControl(this, reminder->coloneControlData(), place->getCtrlScreenPoint());
    // A copy whose text can't be set is not handed on, so the handler gets only lines that are
    // ready to show.
    if (!line || !line->setLabelString(CachievementEnd::ReminderText, text))
        return false;
    DB::handler<DB::IRemindHandler>()->addRemindNode(place, line.get());
    return true;
}

REGISTER_LAYER("CachievementEnd", RemindLayer)

} // namespace UI
