/*
 * Takes one short text for one friend, sends it as a private message and closes. onInstall builds
 * the text field and onLayerShow sets the receiver; both must have run before Send is handled.
 */
#include "names/FriendChat.h"
#include "game/DBManager/common/TextLists.h"
#include "game/DBManager/interface/IChatHandler.h"
#include "game/UILayer/Screen.h"
#include "game/UIManager/CursorTextField.h"
#include "names/texts/Message.h"
#include "names/texts/Text.h"
#include "names/texts/Type.h"

namespace UI {

// Used both for the field's limit and for the hint that tells the player about it, so the two
// cannot differ.
constexpr int longestMessage = 40;

namespace {

// A message to a friend.
class FriendChatLayer : public ModelLayerBase {
    void onInstall() override
    {
        ModelLayerBase::onInstall();
        KsControllBase* paper = getControllById(FriendChat::Paper);
        message_ = engine::make<CursorTextField>(DB::text(Texts::TypeMessage), paper->touchRect().size());
        message_->setMaximumLength(longestMessage);
        paper->add(message_, 1);
        setLabelString(FriendChat::Limit, DB::text(Texts::TextLimit, longestMessage));
    }

    void onLayerShow(engine::Object* user, engine::Object*) override
    {
        // The number comes as text; FriendMenuLayer passes it with std::to_string.
        receiver_ = DB::numberOf(engine::textOf(user));
    }

    void onButtonClicked(ControlId id, const char*, int) override
    {
        if (id != FriendChat::Send)
            return;
        if (message_->text().empty())
            return screens().showMovingText(DB::text(Texts::MessageEmpty));
        // Lives only until this method returns, so the pointer given to the handler is good just
        // for the call.
        const DB::SendPrivateMsgData message{ receiver_, message_->text() };
        DB::handler<DB::IChatHandler>()->requestPrivateMsg(&message);
        lockUntil(FriendChat::Send, {}); // the next friend need not wait
        screens().showMovingText(DB::text(Texts::MessageSent));
        close();
    }

    engine::RefPtr<CursorTextField> message_;
    unsigned receiver_ = 0;
};

} // namespace

// FriendMenuLayer opens the layer by this string, so both must change together.
REGISTER_LAYER("FriendChat", FriendChatLayer)

} // namespace UI
