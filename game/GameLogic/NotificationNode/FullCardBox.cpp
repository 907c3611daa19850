/*
 * Shows a question with two buttons whose captions depend on what is asked. When a question
 * arrives, onNotificationInit gets a pair of captions from captionsFor and writes those that
 * aren't 0 over the layout's own. Only the words change: each button keeps its answer, so whoever
 * asks must know which caption stood on which button.
 */
#include "names/FullCardBox.h"
#include "game/DBManager/common/DBHandlerManager.h"
#include "game/GameLogic/NotificationNode/NotificationBase.h"
#include "game/GameLogic/messages/Questions.h"
#include "game/UILayer/LayerFactory.h"
#include "game/UIManager/Controls.h"
#include "names/texts/Advance.h"
#include "names/texts/Battle.h"
#include "names/texts/Cancel.h"
#include "names/texts/Card.h"
#include "names/texts/Enlarge.h"
#include "names/texts/Equip.h"
#include "names/texts/Fight.h"
#include "names/texts/Go.h"
#include "names/texts/Later.h"
#include "names/texts/New.h"
#include "names/texts/No.h"
#include "names/texts/Not.h"
#include "names/texts/Rebirth.h"
#include "names/texts/Recharge.h"
#include "names/texts/See.h"
#include "names/texts/Sweep.h"
#include "names/texts/Sweeps.h"
#include "names/texts/Understood.h"

namespace UI {

struct Captions {
    unsigned content; // the question, as a text
    unsigned goOn, ok; // 0 leaves what the layout says
};
constexpr Captions captionsByContent[] = {
    { Texts::CardBagFull, Texts::GoStrengthen, Texts::EnlargeBag },
    { Texts::EquipBagFull, Texts::GoResolve, Texts::GoCompose },
    { Texts::NoStarStones, Texts::GoCampaign, Texts::NotNow },
    { Texts::SweepTenNeedsVip, Texts::SeeVip, Texts::Understood },
    { Texts::RebirthNeedsLevel, Texts::Later, Texts::GoLevelUp },
    { Texts::SweepsUsedUp, Texts::SeeVip, Texts::Understood },
    { Texts::NewChapter, Texts::GoToChapter, Texts::Cancel },
    { Texts::BattleTooStrong, Texts::FightAnyway, Texts::Cancel },
    { Texts::AdvanceNeedsLevel, 0, 0 },
};
// Here going on means to recharge, while in the fallback of captionsFor the same button says
// Later. The content is 0 because this entry is chosen by param1 and not by its text.
constexpr Captions recharge{ 0, Texts::Recharge, Texts::RechargeLater };
constexpr int asksToRecharge = 101;

// The first match wins: param1, then the wording, then the message id. A question with param1 101
// gets the recharge captions even if its text is in the table.
static Captions captionsFor(const Question& question)
{
    if (engine::intOf(question.param1.get()) == asksToRecharge)
        return recharge;
    // Compares the finished text, so a question matches only if it is worded exactly like the
    // table's text, with nothing filled in or added.
    for (const Captions& captions : captionsByContent)
        if (question.content == DB::text(captions.content))
            return captions;
    switch (question.msgId) {
    case AdvanceQuestion:
        return { 0, Texts::Later, Texts::GoAdvance };
    case StrengthenQuestion:
        return { 0, Texts::Later, Texts::GoStrengthenCard };
    default:
        // The 0 keeps the layout's caption on Ok; only the other button is renamed.
        return { 0, Texts::Later, 0 };
    }
}

namespace {

// Says that a bag is full or something is short, and offers two ways out.
class FullBagBox : public NotificationBase {
public:
    FullBagBox()
        : NotificationBase(FullCardBox::Content, answers, BoxCancel)
    {
        setLayerType(LayerType::FullBagBox);
    }

private:
    // Static, so that it exists before the base constructor, which takes it, runs.
    static constexpr Answer answers[] = {
        { FullCardBox::Ok, BoxOk },
        { FullCardBox::Continue, BoxContinue },
    };
    static constexpr int backdropOpacity = 200;

    void onInstall() override
    {
        NotificationBase::onInstall();
        growIn(backdropOpacity);
    }

    void onNotificationInit(const Question& question) override
    {
        const Captions captions = captionsFor(question);
        if (captions.goOn)
            setLabelString(FullCardBox::ContinueText, DB::text(captions.goOn));
        if (captions.ok)
            setLabelString(FullCardBox::OkText, DB::text(captions.ok));
    }
};

} // namespace

REGISTER_LAYER("FullCardBox", FullBagBox)

} // namespace UI
