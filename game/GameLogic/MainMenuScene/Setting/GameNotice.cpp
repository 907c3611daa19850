/*
 * Lists the game's notices in a column that takes the place of the layout's area. Expired ones are
 * removed first, then each remaining one is written and wrapped in a bubble, and the column is
 * finished after the last.
 */
#include "names/GameNotice.h"
#include "game/DBManager/interface/ISystemInfoHandler.h"
#include "game/GameLogic/messages/NoticeColumn.h"
#include "game/UILayer/Screen.h"

namespace UI {

constexpr const char* bubbles = "game_data/sprite/Tongyong2.sprite";
constexpr engine::Color ink{ 74, 44, 24 };

namespace {

// The news of the game, each in a bubble of its own.
class GameNoticeLayer : public ModelLayerBase {
    void onInstall() override
    {
        auto* system = DB::handler<DB::ISystemInfoHandler>();
        const auto column = NoticeColumn::inPlaceOf(*getControllById(GameNotice::Area));
        std::vector<DB::AdverticeData> notices = system->getAdvertice(false);
        // The time is read once and holds for all. A notice that ends exactly now is still shown.
        std::erase_if(
            notices, [now = system->getServerTime()](const auto& notice) { return notice.endDate < now; });
        for (const DB::AdverticeData& notice : notices)
            write(notice, *column);
        column->finish();
        // Asked after the removal, so the hint also appears when all notices have expired.
        showCtrlById(GameNotice::Nothing, notices.empty());
    }

    static void write(const DB::AdverticeData& notice, NoticeColumn& column)
    {
        enum Type { TitleAndText = 0, Text = 2 };
        constexpr float margin = 20, titleSize = 33, textSize = 25;
        // Leaves before the first skip, so that a notice of another type makes neither a gap nor
        // an empty bubble.
        if (notice.type != TitleAndText && notice.type != Text)
            return;
        column.skip(margin);
        if (notice.type == TitleAndText)
            column.writeNews(notice, titleSize, textSize);
        else
            column.write(notice.content, { .width = 385, .size = textSize, .color = ink });
        column.skip(margin);
        column.putIntoBubble(bubbles, 0);
    }

    void close() override
    {
        destroyMyself();
        leavePage();
    }
};

} // namespace

REGISTER_LAYER("GameNotice", GameNoticeLayer)

} // namespace UI
