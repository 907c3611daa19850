#pragma once

#include "game/base/NotificationManager.h"
#include "game/base/PageOpens.h"
#include "names/VarnUI.h"

namespace UI {

inline bool sg_PvpLoadingTag = false; // the fight is there: the versus screen may leave

// What covers the screen until a fight is there has nothing to wait for any more when another page opens.
inline bool opensOtherPage(const NotificationMsg& msg)
{
    return msg.id == Base::pageOpens && engine::intOf(msg.obj1.get()) != PagePVE;
}

} // namespace UI
