/*
 * Writes the current notices into a column that takes the place of the area control in the layout.
 * It goes through them once in the order the handler gives them, and the type of each decides
 * whether it becomes the heading, a title with centred text, or plain text.
 */
#include "names/Notice.h"
#include "game/DBManager/interface/ISystemInfoHandler.h"
#include "game/GameLogic/messages/NoticeColumn.h"
#include "game/UILayer/Screen.h"

namespace UI {

constexpr engine::Color ink{ 25, 22, 0 };
constexpr NoticeColumn::Look title{ .width = 400, .size = 30, .color = ink, .align = engine::Align::Middle };
constexpr NoticeColumn::Look centred{
    .width = 400, .size = 25, .color = ink, .align = engine::Align::Middle
};
constexpr NoticeColumn::Look plain{ .width = 400, .size = 25, .color = ink };

namespace {

// The news of the game over the login screen, one below the other.
class NoticeLayer : public ModelLayerBase {
    void onInstall() override
    {
        // The order matters, as these values are compared with the type number in the notice; a
        // notice of another type is skipped.
        enum Type { Heading, TitleAndText, Text };
        auto* system = DB::handler<DB::ISystemInfoHandler>();
        const auto column = NoticeColumn::inPlaceOf(*getControllById(Notice::Area));
        for (const DB::AdverticeData& notice : system->getAdvertice(true)) {
            // A notice whose end date equals the server time is still shown.
            if (notice.endDate < system->getServerTime())
                continue;
            switch (notice.type) {
            case Heading:
                // A heading that carries content is ignored. If several qualify, the last one
                // stays, since each overwrites the label.
                if (notice.content.empty())
                    setHeading(notice.title);
                break;
            case TitleAndText:
                column->write(notice.title, title);
                column->write(notice.content, centred);
                break;
            case Text:
                column->write(notice.content, plain);
                break;
            }
        }
        column->finish();
    }

    void setHeading(const std::string& text)
    {
        KsLabelControll* heading = getLabelById(Notice::Title);
        heading->setString(text);
        heading->setColor(ink);
    }
};

} // namespace

REGISTER_LAYER("Notice", NoticeLayer)

} // namespace UI
