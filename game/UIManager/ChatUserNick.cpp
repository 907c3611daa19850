/*
 * Builds one row from a rank icon, a name and a sex icon. The setters change one part each, and
 * updateChatUser() then lines the parts up from their current sizes. The constructor fills in
 * defaults first, so the row is complete before a caller sets anything.
 */
#include "game/UIManager/ChatUserNick.h"

#include "game/DBManager/common/DBHandlerManager.h"
#include "game/Kestrin/Sprite/KSSprite.h"
#include "game/UIManager/UIManager.h"
#include "game/base/ColorText.h"
#include "names/tables/MilitaryRankDataBase.h"
#include "names/texts/No.h"

namespace UI {

constexpr unsigned firstRank = 2;
constexpr engine::Color nickColor{ 255, 227, 72 };

static engine::TextStyle nickStyle()
{
    engine::TextStyle style;
    style.font = "game_data/fonts/迷你简黑体.ttf";
    style.size = 21;
    return style;
}

ChatUserNick::ChatUserNick()
    : rank_(engine::make<engine::Sprite>())
    , sex_(engine::make<engine::Sprite>())
    , nick_(engine::make<engine::Label>(DB::text(Texts::NoName), nickStyle()))
{
    nick_->tint().setColor(nickColor);
    rank_->setAnchor({});
    // Anchored at the middle of their left edge, these two are centred on the rank icon when
    // placed at half its height.
    for (engine::Node* node : std::initializer_list<engine::Node*>{ nick_.get(), sex_.get() })
        node->setAnchor({ 0, 0.5f });
    for (engine::Node* node : std::initializer_list<engine::Node*>{ rank_.get(), nick_.get(), sex_.get() })
        add(node);
    setMilitaryRank(firstRank);
    setSex(Base::Male);
    // Comes last, because the positions depend on the size of the icons just loaded.
    updateChatUser();
}

// What cannot be loaded leaves the old icon.
static void show(engine::Sprite& icon, const engine::RefPtr<Kestrin::KSSprite>& sprite)
{
    // Both a missing sprite and a sprite without a picture end up as an empty picture, which fails
    // this test.
    if (const engine::Picture picture = sprite ? sprite->getEngineSpriteFrame() : engine::Picture())
        icon.setPicture(picture);
}

// An unknown rank changes nothing. The row is not placed again here: after an icon of another
// size, call updateChatUser() or setNick().
void ChatUserNick::setMilitaryRank(unsigned rank)
{
    if (const auto row = MilitaryRankDataBase::find(rank))
        show(*rank_, UIManager::loadSpriteWithSpriteId(row.smallIcon().path(), row.smallIcon().index));
}

void ChatUserNick::setSex(int sex)
{
    // Any value other than Female shows the male icon.
    show(*sex_,
        UIManager::loadSpriteWithClientSpriteConfig(sex == Base::Female ? "FemaleSprite" : "MaleSprite"));
}

void ChatUserNick::setNick(const std::string& nick)
{
    nick_->setText(nick);
    updateChatUser();
}

void ChatUserNick::updateChatUser()
{
    const engine::Size rank = rank_->size();
    // With a rank icon of 30 by 20 and a name 80 wide, the name goes to (30, 10) and the sex icon
    // to (110, 10).
    nick_->setPosition({ rank.width, rank.height / 2 });
    sex_->setPosition({ rank.width + nick_->size().width, rank.height / 2 });
}

} // namespace UI
