/*
 * Fits the general question box to its question: which buttons can be pressed, where a lone button
 * stands and which picture the go-to button bears. NotificationBase runs the dialogue and calls
 * onNotificationInit when a question arrives and onAnswered after the asker has heard the answer.
 * The question about leaving the game has its own rules in all three overrides that see a question
 * or its end.
 */
#include "names/MsgBox.h"
#include "game/DBManager/common/DBHandlerManager.h"
#include "game/DBManager/interface/IGuideHander.h"
#include "game/GameLogic/NotificationNode/NotificationBase.h"
#include "game/GameLogic/messages/Questions.h"
#include "game/TableManager/ConfigTableMgr.h"
#include "game/ThirdSDKAndroid/XKSDKHelper.h"
#include "game/UILayer/LayerFactory.h"
#include "game/UILayer/UILayerBase.h"
#include "game/UIManager/Controls.h"

#include <algorithm>
#include <bit>

namespace UI {

// A question without an entry in the table below leaves the picture as the layout has it.
struct GotoPicture {
    unsigned msgId;
    const char* picture;
};
// What a question leads to, shown on its button.
constexpr GotoPicture gotoPictures[] = {
    { LevelGiftQuestion, "MsgBoxGotoBtn_MallChest" },
    { 28, "MsgBoxGotoBtn_CardUpgrade" },
    { 29, "MsgBoxGotoBtn_CardResolve" },
    { 30, "MsgBoxGotoBtn_EquipResolve" },
    { 31, "MsgBoxGotoBtn_ComposeStarStone" },
};

namespace {

// The box for most questions.
class MsgBoxLayer : public NotificationBase {
public:
    MsgBoxLayer()
        : NotificationBase(MsgBox::Content, answers, BoxClose)
    {
    }

private:
    static constexpr Answer answers[] = {
        { MsgBox::Ok, BoxOk },
        { MsgBox::Cancel, BoxCancel },
        { MsgBox::Yes, BoxYes },
        { MsgBox::Goto, BoxGoto },
        { MsgBox::GotoScript, BoxGotoDungeon },
    };
    static constexpr int backdropOpacity = 200;

    void onInstall() override
    {
        NotificationBase::onInstall();
        growIn(backdropOpacity);
    }

    void onNotificationInit(const Question& question) override
    {
        // The way that the guide shows is not to be left, but the game is.
        const auto* guides = DB::handler<DB::IGuideHander>();
        const bool guided = guides && guides->getSysFlag() && question.msgId != UILayerBase::leaveQuestion;
        // A touch on a disabled button still counts as on the button, so it does not close the box
        // as a touch beside it would.
        enableCtrlById(MsgBox::Ok, !guided);
        enableCtrlById(MsgBox::Goto, !guided);
        centreSingleButton(question.buttons);
        // No button says no.
        showCtrlById(MsgBox::CloseHint, (question.buttons & BoxClose) && !(question.buttons & BoxCancel));
        // The picture becomes visible if its sprite is found in the config and can be set.
        const auto* found = std::ranges::find(gotoPictures, question.msgId, &GotoPicture::msgId);
        std::string file;
        int index = -1;
        KsImageControll* picture = getImageById(MsgBox::GotoPicture);
        if (picture && found != std::end(gotoPictures)
            && ConfigTableMgr::getSpriteConfigByKey(found->picture, file, index))
            picture->setVisible(picture->changeImageSprite(file, index));
    }

    void centreSingleButton(unsigned buttons)
    {
        KsControllBase* middle = getControllById(MsgBox::Yes);
        // Gathers the buttons that are really shown. BoxClose belongs to no button and drops out:
        // BoxOk with BoxClose leaves one bit and is centred, BoxOk with BoxCancel leaves two and
        // stays as laid out.
        unsigned shown = 0;
        for (const Answer& answer : answers)
            shown |= buttons & answer.answer;
        if (!middle || std::popcount(shown) != 1)
            return;
        // All may move, since the others are hidden. Just x is taken from the middle button; each
        // keeps its own height.
        for (const Answer& answer : answers)
            if (KsControllBase* button = getControllById(answer.button))
                button->setPosition({ middle->position().x, button->position().y });
    }

    void onAnswered(unsigned short button) override
    {
        // The channel ends the game when it agrees.
        if (msgId() == UILayerBase::leaveQuestion && button == BoxOk)
            XKSDKHelper::getInstance()->exit();
    }

    // Also when nobody has answered: the back key may ask again.
    void onUnInit() override
    {
        NotificationBase::onUnInit();
        if (msgId() == UILayerBase::leaveQuestion)
            UILayerBase::n_mKeyCountTime = false;
    }
};

} // namespace

REGISTER_LAYER("MsgBox", MsgBoxLayer)

} // namespace UI
