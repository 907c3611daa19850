/*
 * Shows a message about a feature with a single Ok button, and above all picks its topic line from
 * a number that travels in the question's buttons field.
 */
#include "names/ImageMsgBox.h"
#include "game/DBManager/common/DBHandlerManager.h"
#include "game/GameLogic/NotificationNode/NotificationBase.h"
#include "game/UILayer/LayerFactory.h"
#include "names/texts/Guide.h"

namespace UI {

constexpr unsigned firstTopic = 256;
// By the guides, from the one with the id 2.
constexpr unsigned topics[] = { Texts::GuideTopicEquip, Texts::GuideTopicStar, Texts::GuideTopicGifts,
    Texts::GuideTopicCampaign, Texts::GuideTopicArena, Texts::GuideTopicNew, Texts::GuideTopicNew,
    Texts::GuideTopicEscort, Texts::GuideTopicFormation, Texts::GuideTopicStar, Texts::GuideTopicRebirth,
    Texts::GuideTopicNew, Texts::GuideTopicNew, Texts::GuideTopicNew, Texts::GuideTopicNew,
    Texts::GuideTopicShop, Texts::GuideTopicStone, Texts::GuideTopicAbyss, Texts::GuideTopicChallenge,
    Texts::GuideTopicWar, Texts::GuideTopicElite, Texts::GuideTopicSkill, Texts::GuideTopicEnchant };

namespace {

// Explains a feature that has just opened.
class SystemGuideMsgBoxLayer : public NotificationBase {
public:
    SystemGuideMsgBoxLayer()
        : NotificationBase(ImageMsgBox::Content, answers, noAnswer)
    {
    }

private:
    static constexpr Answer answers[] = { { ImageMsgBox::Ok, BoxOk } };
    static constexpr int backdropOpacity = 100;

    void onInstall() override
    {
        NotificationBase::onInstall();
        growIn(backdropOpacity);
    }

    void onNotificationInit(const Question& question) override
    {
        // The buttons field carries the topic here, so Ok is turned on without asking it.
        showCtrlById(ImageMsgBox::Ok, true);
        // 256 gives index 0, the guide with the id 2, and 278 gives 22, the last of the table. The
        // subtraction is unsigned: a value below 256 wraps to a huge number, so the one test
        // against the size catches both ends and hides the topic. New topics go at the end, or the
        // later guides would get the wrong line.
        const unsigned topic = question.buttons - firstTopic;
        showCtrlById(ImageMsgBox::Topic, topic < std::size(topics));
        if (topic < std::size(topics))
            setLabelString(ImageMsgBox::Topic, DB::text(topics[topic]));
    }
};

} // namespace

REGISTER_LAYER("ImageMsgBox", SystemGuideMsgBoxLayer)

} // namespace UI
