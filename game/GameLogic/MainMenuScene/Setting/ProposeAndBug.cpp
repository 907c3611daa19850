/*
 * Takes a letter from the player and sends it through ISystemInfoHandler. The text field is added
 * to the Writing control and bounded by longestLetter, the same number that the Limit label shows.
 * Send passes the text on, and the outcome arrives later as a message: FeedbackSent closes the
 * page, while FeedbackRefused leaves it open with the letter still in the field.
 */
#include "names/ProposeAndBug.h"
#include "game/DBManager/interface/ISystemInfoHandler.h"
#include "game/DBManager/interface/SystemMessages.h"
#include "game/UILayer/Screen.h"
#include "game/UIManager/CursorTextField.h"
#include "names/texts/Feedback.h"
#include "names/texts/Text.h"
#include "names/texts/Type.h"

namespace UI {

constexpr int longestLetter = 200;

namespace {

// A letter to the makers of the game.
class BugFeedBackLayer : public ModelLayerBase {
    void onInit() override
    {
        ModelLayerBase::onInit();
        KsControllBase* paper = getControllById(ProposeAndBug::Writing);
        letter_ = engine::make<CursorTextField>(DB::text(Texts::TypeHere), paper->touchRect().size());
        letter_->setMaximumLength(longestLetter);
        paper->add(letter_);
        setLabelString(ProposeAndBug::Limit, DB::text(Texts::TextLimit, longestLetter));
    }

    void onButtonClicked(ControlId id, const char*, int) override
    {
        if (id == ProposeAndBug::Send)
            send(letter_->text());
    }

    void send(const std::string& text)
    {
        // An empty letter ends here with a hint, so no request goes out.
        if (text.empty())
            return screens().showMovingText(DB::text(Texts::FeedbackEmpty));
        DB::handler<DB::ISystemInfoHandler>()->requestSendBugFeedBack(text.c_str());
    }

    bool onReceiveNotifyMsg(NotificationMsg* msg) override
    {
        switch (msg->id) {
        case DB::FeedbackSent:
            screens().showMovingText(DB::text(Texts::FeedbackSent));
            close();
            return true;
        case DB::FeedbackRefused:
            screens().showMovingText(DB::text(Texts::FeedbackTooOften));
            return true;
        }
        return false;
    }

    void close() override
    {
        destroyMyself();
        leavePage();
    }

    // Kept beyond onInit, because the text is read when Send is pressed.
    engine::RefPtr<CursorTextField> letter_;
};

} // namespace

REGISTER_LAYER("ProposeAndBug", BugFeedBackLayer)

} // namespace UI
