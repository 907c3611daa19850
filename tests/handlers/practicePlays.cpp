/*
 * Runs short text scripts against a game server living in the same process and checks what comes
 * back. The parameterised test at the bottom takes one script, cuts it into lines and hands each
 * line either to play(), which changes the world or sends a request, or to check(), which looks at
 * the outcome. The two share the last answer and a flag saying that it still has to prove granted.
 * That is why the order of lines matters: a `=>` line judges the request most recently sent, and a
 * refusal must be named before the next request goes out.
 */
#include "game/DBManager/common/DBHandlerManager.h"
#include "tests/handlers/PlayedServer.h"

#include <algorithm>
#include <regex>
#include <sstream>

// What a player does in each feature, line by line, and what the answer says then:
//
//     as captain                            logs him in
//     set info.gold 100                     brings him into a state
//     pass 24                               lets hours pass
//     mall.openOneChest {"chestId": 1}      asks; what is not to be refused is granted. Others go by their
//                                           accounts: {"userId": emperor}
//         => item.count 2                   a part of that answer; "me." leads into the player himself
//         => refused 6                      with this code
//         => hears card.synCardInfo         what comes with the answer
//         => tells emperor arena.revenge    what comes to another who plays
namespace {

// One script and the name it runs under. Both members are plain pointers that own nothing, so a
// Play may be copied freely but must point at text that outlives the tests, as the string literals
// in the table below do.
struct Play {
    // `feature` becomes the last part of the test's name, so GoogleTest wants it unique within the
    // table and made of ASCII letters, digits and underscores only. `lines` is the script itself;
    // its indentation and blank lines carry no meaning.
    const char *feature, *lines;
};

// GoogleTest finds this by argument-dependent lookup, so it has to stay in the same namespace as
// Play. Without it a parameter would be shown as the raw bytes of two pointers, which says nothing
// about the script and can change from run to run.
void PrintTo(const Play& play, std::ostream* out)
{
    *out << play.feature;
}

// PlayedServer brings the test fixture and the means used here: session, enter, set, ask, state,
// clock, game and heard. WithParamInterface adds only GetParam, because the base is already a test
// class. What the test body calls is protected, since TEST_P generates a class derived from this
// one; the remembered answer and sessions are private, so a script can reach them only through
// play() and check(). GoogleTest builds a new fixture for each script, so none of these members
// carry over from one to the next.
class Plays : public PlayedServer, public testing::WithParamInterface<Play> {
protected:
    // Carries out one line that is not a check. `as`, `set` and `pass` return early and leave
    // answer_ and isGranted_ as they were; only a request replaces them. A script may therefore
    // switch players or alter state between a request and the checks on its answer. A first word
    // that is none of the three is taken for a route and sent, so a misspelt verb turns into a
    // request.
    void play(const std::string& verb, const std::string& rest)
    {
        if (verb == "as") {
            // The session being left is kept before enter() brings in the next player, because
            // `tells` needs it later to ask what reached him. Leaving again under the same account
            // overwrites the older copy. The first `as` of a script also stores the session the
            // fixture started with, under whatever account that one carries.
            others_[session.account] = session;
            return enter(rest);
        }
        if (verb == "set") {
            // Only the first space divides path from value, so the value may hold spaces of its
            // own. `gamble {"readyAt": 1, "winners": [0, 0]}` gives the path `gamble` and the
            // whole object as value. The path itself cannot contain a space, and the line needs
            // both halves.
            const auto space = rest.find(' ');
            // valueOf decides the kind of the value: `set info.gold 100` stores a number, `set
            // social.remark "3"` a string and `set fight.isLost false` a boolean. Account names
            // are not turned into user ids here, as they are in the body of a request.
            return set(rest.substr(0, space), valueOf(rest.substr(space + 1)));
        }
        // Hours become seconds, and fractions are allowed: `pass 24` moves the clock by 86400,
        // `pass 0.1` by 360. std::stod throws if the text does not begin with a number, which
        // fails the test.
        if (verb == "pass")
            return clock.pass(3600 * std::stod(rest));
        // The previous answer is judged only now, because until this moment a `=> refused` line
        // could still have excused it. This has to come before the next statement overwrites
        // answer_, or a refusal that the script did not expect would go unnoticed.
        expectGranted();
        answer_ = ask(verb, withNumbers(rest));
        // From here on the answer counts as one that must be granted, until a `refused` line says
        // otherwise. A request with no `=>` lines at all is thus still tested.
        isGranted_ = true;
    }

    // Compares one part of the outcome with what the script expects. `refused`, `hears` and
    // `tells` are reserved words; anything else is read as a path into the answer or, after `me.`,
    // into the player. The checks use EXPECT, so a failed one does not stop the script and the
    // later lines still run.
    void check(const std::string& part, const std::string& expected)
    {
        if (part == "refused") {
            // Lifts the demand that the answer be granted. It is cleared before the comparison, so
            // a wrong code is reported once, here, and not a second time by expectGranted().
            isGranted_ = false;
            EXPECT_EQ(std::to_string(answer_.code), expected);
            // A refusal has to come from the rules of the game and not from a request the server
            // could not make sense of. Otherwise a slip in the script's own JSON might pass for
            // the refusal it was meant to provoke.
            EXPECT_NE(answer_.code, practice::BadRequest);
            // The code must also have a text in the server's table of return strings, so a refusal
            // with a number unknown to that table fails even if the script expects it. The cast
            // narrows the code to 16 bits for the lookup; the comparison above has already looked
            // at the full value.
            EXPECT_NE(DB::getServerReturnString(static_cast<unsigned short>(answer_.code)), "");
        } else if (part == "hears") {
            EXPECT_TRUE(has(heard, expected));
        } else if (part == "tells") {
            // The expected text holds an account and a route: `emperor consortia.notice` looks up
            // emperor's session and searches his messages for `consortia.notice`. The account must
            // have been played earlier in the script and left by a later `as`, because only then
            // is it in others_; for any other name at() throws and the test fails.
            const auto space = expected.find(' ');
            EXPECT_TRUE(has(game.hear(others_.at(expected.substr(0, space))), expected.substr(space + 1)));
        } else {
            // `me.info.gold` is cut to `info.gold` and read from the player's present state, so it
            // also works right after `as`, while answer_ still belongs to someone else. Other
            // paths go into the data of the answer, where a path may begin with an index if the
            // data is an array, as in `[1].roleId`. JsonCpp yields null for a member or index that
            // does not exist, which is how `[1] null` checks that a list has no second entry.
            const Json::Value value = part.starts_with("me.") ? state(part.substr(3))
                                                              : Json::Path('.' + part).resolve(answer_.data);
            // Both sides are compared as written JSON, so the kind of a value counts as well as
            // its content: `selfRank "3"` wants a string, `maxFloor 10` a number. Objects and
            // arrays are compared whole, as with `me.formations [1011, 1002]`, where the order of
            // the elements matters too. The path is added to the failure message because the two
            // values alone would not say which part differed.
            EXPECT_EQ(practice::writeJson(value), practice::writeJson(valueOf(expected))) << part;
        }
    }

    // True if at least one message has exactly this route. Its content, its position and the
    // number of such messages play no part, and an empty list gives false.
    static bool has(const std::vector<practice::Message>& messages, const std::string& route)
    {
        return std::ranges::count(messages, route, &practice::Message::route) > 0;
    }

    // Checks the last request unless a `refused` line has spoken for it. It runs late on purpose:
    // play() calls it before sending the next request, and the test body calls it once more after
    // the last line. It leaves the flag as it is, so a caller that goes on to send something has
    // to set up the flag anew.
    void expectGranted()
    {
        // False before the first request of a script, when there is no answer to judge yet, and
        // after an expected refusal.
        if (isGranted_) {
            // The route is printed because the trace around this failure shows the line being run
            // now, which comes after the request that went wrong, or no line at all when the
            // script has ended.
            EXPECT_EQ(answer_.code, practice::Done) << answer_.route;
        }
    }

    // As it is typed into the running server.
    static Json::Value valueOf(const std::string& text)
    {
        // The brackets make a bare value into a whole JSON document, an array of one element, so
        // numbers, strings, booleans, null, arrays and objects all go the same way: `100` is
        // parsed as `[100]` and its first element taken.
        const auto json = practice::parseJson('[' + text + ']');
        // Text that is not JSON stands for itself, so a name such as 花弄影 may be written without
        // quotes. Quotes are needed where the bare text would parse as something else: `3600` is a
        // number, `"3600"` a string. An array is wrapped once more, so `[1011, 1002]` comes back
        // whole and not as its first number.
        return json ? (*json)[0] : Json::Value(text);
    }

private:
    // Puts user ids in place of the account names in a request, so that scripts need not know the
    // numbers of the two players. It works on plain text before any JSON is parsed, which is why
    // the names stand in the scripts without quotes. Only request bodies pass through here:
    // `tells` takes the account name itself, and values that are set or expected are left as
    // written.
    std::string withNumbers(std::string body) const
    {
        // Each occurrence is replaced, even inside a longer word. The script for TwoInAGuild
        // relies on that: if emperor had the id 42, `{"id": 1emperor}` would become `{"id": 142}`.
        // The reverse holds as well: a message text containing one of these names would be
        // changed. The id is looked up whether or not the name occurs, so userId() has to cope
        // with an account that has not entered yet. `newcomer` is not in the list and cannot be
        // used in a body.
        for (const char* account : { "captain", "emperor" })
            body = std::regex_replace(
                body, std::regex(account), std::to_string(game.world().accounts.userId(account)));
        return body;
    }

    // The answer to the latest request. It outlives `as`, `set` and `pass`, so checks after those
    // lines still read it.
    practice::Message answer_;
    // Whether answer_ is still required to be granted. Set by each request, cleared by a `refused`
    // check, and false at the start so that nothing is judged before the first request.
    bool isGranted_ = false;
    // Copies taken at the moment each player was left. A player who has come back keeps his older
    // copy here until he is left again, so this map is meant for looking up the others and not the
    // one now playing, whose session is in the base class.
    std::map<std::string, practice::Session> others_; // by account
};

} // namespace

// Runs one script from top to bottom. Failed checks are collected and the script goes on, so a
// single broken step may bring further failures after it; the first one reported is the one to
// look at.
TEST_P(Plays, ChangeWhatTheServerAnswers)
{
    std::istringstream lines(GetParam().lines);
    // std::ws swallows the indentation and also any empty lines, newlines included. After the last
    // line it runs to the end of the text, getline then fails and the loop stops, so the blanks
    // before the closing quote do not produce an empty line.
    for (std::string line; std::getline(lines >> std::ws, line);) {
        // Adds the script line to each failure raised within this pass of the loop. Without it the
        // checks would point only at check(), which is the same place for all scripts.
        SCOPED_TRACE(line);
        std::istringstream words(line);
        // Declared anew for each line because getline leaves `rest` untouched when nothing follows
        // the first word. A request without a body, such as `dragon.join`, then goes out with an
        // empty one; if these strings lived outside the loop, it would carry the body of the line
        // before.
        std::string verb, part, rest;
        words >> verb;
        // Only a check has a second word of its own. It ends at the first blank, so a path cannot
        // contain one, while the expected value after it may: `=> me.formations [1011, 1002]`
        // gives the part `me.formations` and the rest `[1011, 1002]`.
        if (verb == "=>")
            words >> part;
        // Takes all that remains after the separating blanks, inner spaces included. Blanks at the
        // end of a line would stay too, and they count wherever the text is compared as it stands,
        // as with a route or an unquoted name.
        std::getline(words >> std::ws, rest);
        verb == "=>" ? check(part, rest) : play(verb, rest);
    }
    // The last request has no successor to trigger its check, so it is made here. The script for
    // Abyss, for one, ends with a bare `palace.rank`, whose refusal would otherwise pass unseen.
    expectGranted();
}

// Each entry becomes a test of its own, named by the function at the end, for example
// Practice/Plays.ChangeWhatTheServerAnswers/Cards. Many expected numbers rest on what an account
// holds when it enters: Friends expects appFriendCount 5 with nothing set before it, so a change
// to that starting state shifts them. Others follow from a `set` just above, as in Abyss, where
// 157000 exp and a gain of 450 make 157450. A script must not contain a closing parenthesis
// followed directly by a double quote, which would end the raw string, and has no syntax for
// comments.
INSTANTIATE_TEST_SUITE_P(Practice, Plays,
    testing::Values(Play{ "Cards", R"(
            as captain
            set today.strengthened 9
            card.upgrade {"autoId1": 5, "autoId2": 11}
                => addExp 750
                => critRate 1.5
                => skipLevel 5
            equip.undoEquip {"equipId": "1111011_1_1"}
                => hears card.synCardInfo
            otherPlayer.playerInfo {"userId": 9001}
                => data[0].autoId 90010
            illus.konIllus {"heroid": 1}
                => praryLeftAward 1
            illus.konIllus {"heroid": 2}
                => refused 5
            illus.gainreward {"heroid": 1}
                => praryLeftAward 0
                => me.more.element 832
            illus.gainreward {"heroid": 1}
                => refused 6
        )" },
        Play{ "Campaign", R"(
            as emperor
            dup.playInfo {"diff": 1}
                => plays[4].status 1
            dup.getChapterPrize {"userId": 1, "chapter": 1, "diff": 2}
                => other[0].num 2000
            dup.getBattle {"diff": 1, "chapter": 1}
                => easy 1
                => nightmare 2
            dup.getChapterPrize {"userId": 1, "chapter": 1, "diff": 2}
                => refused 5
            dup.cleanOut {"type": 2, "battle": 101}
                => leftNum 35
            user.activeInfo
                => activeInfo[0].count 10
            set today.attempts 1
            dup.elitepur {"fightid": 1}
                => leftNum 4
            dup.elitepur {"fightid": 1}
                => refused 6
            dup.elitepur {"fightid": 10}
                => ablepur 1
        )" },
        Play{ "DailyActivity", R"(
            as newcomer
            user.acceptActiveAward {"id": 1}
                => refused 5
            set today.activities[0].count 10
            user.acceptActiveAward {"id": 1}
                => awards[0].count 300
                => me.info.gold 1300
                => me.info.strength 110
            user.acceptActiveExp {"id": 1}
                => me.info.exp 52
            card.upgrade {"autoId1": 1, "autoId2": 0}
            card.syntheticStarStone {"starStoneLevel": 1, "type": 1, "material": [{"itemId": 201, "count": 1}]}
            user.activeInfo
                => activeInfo[2].count 1
                => activeInfo[4].count 1
        )" },
        Play{ "Arena", R"(
            as captain
            arena.generalClub {"operate": 2}
                => data.salary 800
                => data.status true
            arena.generalClub {"operate": 2}
                => refused 6
            arena.getAwardInfo {"genId": 0}
                => refused 4
            arena.getAwardInfo {"genId": 2147483647}
                => refused 4
            arena.myMaster
                => userRole 花弄影
            set guards[0].dispatchTime 1
            arena.harvest {"slaveId": 9009}
                => slaveId 9009
            arena.dispatch {"slaveId": 9009}
            arena.harvest {"slaveId": 9009}
                => refused 5
            set guards[0].endTime 1
            set info.gold 0
            arena.release {"slaveId": 9009}
                => me.info.gold 200
                => calc.equips[0] 1115014
        )" },
        Play{ "ArenaMaster", R"(
            as captain
            arena.getFighter {"defenser": 9002, "revenge": 0}
            set fight.isLost false
            arena.start
            arena.resultCalc {"battleId": "1"}
                => me.info.isSlave false
            arena.myMaster
                => userId 0
        )" },
        Play{ "MilitaryRanks", R"(
            as captain
            arena.recommend {"refresh": 0}
                => leftNum 6
            set info.general 6
            arena.recommend {"refresh": 0}
                => leftNum 7
            escort.friends {"userId": 1}
                => leftNum 3
        )" },
        Play{ "Abyss", R"(
            as emperor
            set info.gold 0
            set info.exp 157000
            palace.clean {"floor": 5}
                => data[0].floor 5
                => addCoin 450
                => addExp 450
                => me.info.exp 157450
            palace.check
                => floor 6
                => star 5
            palace.clean {"floor": 6}
                => refused 5
            set abyss.floor 8
            set abyss.highest 0
            palace.clean {"floor": 8}
                => refused 5
            set abyss.highest 10
            set abyss.status 2
            palace.rank {"oper": 2}
            palace.rank {"oper": 2}
                => refused 5
            pass 24
            palace.check
                => floor 1
                => status 1
                => maxFloor 10
            palace.rank {"oper": 2}
        )" },
        Play{ "CampWar", R"(
            as emperor
            set war.team1num 150
            activity.teambattle_choose {"team": 1}
                => refused 5
            activity.teambattle_choose {"team": 3}
                => refused 4
            activity.teambattle_choose {"team": 2}
                => team2num 23
            activity.teambattle_defence {"fort_id": 10}
                => towers[9].player_n 3
            pass 0.1
            activity.teambattle_defence {"fort_id": 2}
                => towers[9].player_n 2
            pass 0.1
            activity.teambattle_defence {"fort_id": 10}
                => towers[9].player_n 3
            set info.gold 0
            set war.standsSince 1
            activity.teambattle_enter
                => me.info.gold 5760
            set war.exploit 100
            activity.teambattle_rank {"team": 2}
                => heroN 3
                => fightFlag false
            activity.teambattle_hero_getFighter
                => refused 5
            set war.exploit 1300
            activity.teambattle_rank {"team": 2}
                => selfRank "3"
                => heroFlag true
                => heroN 4
            activity.teambattle_rank {"team": 1}
                => selfRank "0"
            as captain
            activity.teambattle_choose {"team": 2}
            set war.exploit 1000
            activity.teambattle_rank {"team": 2}
                => fightFlag true
            activity.teambattle_hero_getFighter
            set fight.isLost false
            activity.teambattle_hero_fightStart
            activity.teambattle_hero_fightResultCalc {"battleId": "1"}
            activity.teambattle_rank {"team": 2}
                => heroFlag true
                => heroN 4
        )" },
        Play{ "CampBoss", R"(
            as captain
            activity.teambattle_choose {"team": 1}
            set war.bossLife 1
            set war.points[4].team 1
            activity.teambattle_getFighter {"fort_id": 14}
            set fight.isLost false
            activity.teambattle_fightStart {"battleId": "1"}
            activity.teambattle_fightResultCalc {"battleId": "1"}
                => oldExploit 100
                => newExploit 600
        )" },
        Play{ "CampVictory", R"(
            as emperor
            activity.teambattle_choose {"team": 2}
            as captain
            activity.teambattle_choose {"team": 2}
                => teambattleinfo.fort_id 2
            activity.teambattle_getFighter_check {"fort_id": 8}
                => check true
                => me.war.exploit 126
            as emperor
            activity.teambattle_sync_exploit
                => exploit 1226
                => me.mails[8].title "阵营战报"
        )" },
        Play{ "Guild", R"(
            as captain
            consortia.leave
            consortia.myHave
                => refused 5
            set info.level 30
            consortia.create {"bloodName": "青龙会"}
                => refused 13
            consortia.create {"bloodName": "桃园结义"}
            consortia.myHave
                => roleId 1
            consortia.applyProcess {"id": 19007, "oper": 1}
            consortia.applyProcess {"id": 19007, "oper": 1}
                => refused 4
            consortia.memberList
                => [1].roleId 3
            arena.recOne {"userId": 9007}
                => TODO1 "桃园结义"
            consortia.expel {"userId": 9007}
            consortia.memberList
                => [1] null
            arena.recOne {"userId": 9007}
                => TODO1 ""
        )" },
        Play{ "TwoInAGuild", R"(
            as captain
            consortia.leave
            set info.level 30
            consortia.create {"bloodName": "桃园结义"}
            as emperor
            consortia.dismiss
            consortia.apply {"bloodId": captain}
            as captain
            consortia.applyProcess {"id": 1emperor, "oper": 1}
                => tells emperor consortia.notice
            consortia.appoint [emperor]
                => tells emperor consortia.notice
            consortia.handover {"toUserId": emperor}
                => tells emperor consortia.notice
            consortia.leave
                => tells emperor consortia.notice
            consortia.apply {"bloodId": emperor}
            as emperor
            consortia.myHave
                => roleId 1
            pass 1
            as captain
            consortia.myHave
                => roleId 3
            as newcomer
            consortia.apply {"bloodId": emperor}
            consortia.myHave
                => tells captain consortia.notice
            as emperor
            consortia.expel {"userId": captain}
                => tells captain consortia.notice
                => tells newcomer consortia.notice
            consortia.dismiss
                => tells newcomer consortia.notice
        )" },
        Play{ "FullGuild", R"(
            as captain
            consortia.leave
            consortia.apply {"bloodId": emperor}
            as emperor
            consortia.applyProcess {"id": 19007, "oper": 1}
            consortia.applyProcess {"id": 19008, "oper": 1}
            pass 1
            as captain
            consortia.myHave
                => refused 5
        )" },
        Play{ "GuildBoss", R"(
            as emperor
            dragon.join
                => refused 5
            dragon.apply
                => hears consortia.notice
            set hunt.startTime 1
            dragon.join
            dragon.joinConfirm
            set hunt.leftHp 10
            sys.gameHeartBeat
                => hears dragon.start
                => hears dragon.succeed
            sys.gameHeartBeat
                => hears consortia.notice
            dragon.index
                => gain 1
            dragon.getNormalAward
            dragon.getNormalAward
                => refused 5
            pass 1
            dragon.apply
            set hunt.startTime 2
            dragon.join
            dragon.joinConfirm
            sys.gameHeartBeat
                => hears dragon.start
            set hunt.leftHp 5000
            dragon.joinConfirm
            sys.gameHeartBeat
                => hears dragon.start
            dragon.index
                => leftHp 5000
            pass 1
            sys.gameHeartBeat
                => hears mail.newMail
        )" },
        Play{ "Friends", R"(
            as captain
            user.LoadFriends
                => appFriendCount 5
                => friendCountUp 39
                => fansCount 5
                => data[5].friend false
            user.CancelAppFriend {"userId": 1, "to": 9007}
            user.LoadFriends
                => appFriendCount 4
            user.askSpritpot {"userid": 9001}
            user.LoadFriends
                => data[0].ask 1
        )" },
        Play{ "TwoFriends", R"(
            as captain
            user.presentSpritpot {"userid": emperor}
                => refused 5
            user.AddFriend {"userId": 1, "to": emperor}
            user.presentSpritpot {"userid": emperor}
            user.askSpritpot {"userid": emperor}
            mail.sendMail {"sender": captain, "receiver": emperor, "title": "1", "context": "2"}
            chat.sendPrivateMsg {"receiver": emperor, "content": "4"}
            set social.remark "3"
            as emperor
            set day 0
            otherPlayer.playerInfo {"userId": captain}
                => userInfo.remark "3"
                => userInfo.fans 6
                => userInfo.city 0
                => userInfo.vipLevel 2
            user.LoadFriends
                => data[6].asked 1
                => data[6].ableGain 1
            user.gainSpritpot {"userid": captain}
            user.gainSpritpot {"userid": captain}
                => refused 6
            user.presentSpritpot {"userid": captain}
            user.LoadFriends
                => data[6].asked 0
            mail.receiveList {"userId": 1}
                => data[8].context "2"
            set friendLimit 7
            as captain
            user.DelFriend {"userId": 1, "to": emperor}
            as emperor
            user.AddFriend {"userId": 1, "to": 9007}
            escort.rank {"userId": 1}
                => [7].userId 9007
                => [7].friend true
            as captain
            user.AddFriend {"userId": 1, "to": emperor}
                => refused 5
        )" },
        Play{ "TwoRivals", R"(
            as emperor
            set info.rank 119
            as captain
            arena.recommend {"refresh": 0}
                => data[9].userRole 练习皇帝
            arena.getFighter {"defenser": emperor, "revenge": 0}
            set fight.isLost false
            arena.start
            arena.resultCalc {"battleId": "1"}
                => newRank 119
            as emperor
                => me.info.rank 120
            arena.history
                => [0].userRole 练习队长
            arena.awardgainInfo
                => fightHistoryFlag true
            arena.history
            arena.awardgainInfo
                => fightHistoryFlag false
            arena.getFighter {"defenser": captain, "revenge": 0}
            arena.recommend {"refresh": 0}
                => leftNum 9
        )" },
        Play{ "ConvoyOfAnother", R"(
            as captain
            escort.getHoldupFighter {"userId": 1, "tUid": 9001}
            arena.getFighter {"defenser": 9002, "revenge": 0}
                => me.info.gold 20000
                => me.mall.spent 1500
        )" },
        Play{ "RivalsAtOnce", R"(
            as emperor
            set info.rank 119
            arena.getFighter {"defenser": captain, "revenge": 0}
            set fight.isLost false
            arena.start
            as captain
            arena.getFighter {"defenser": emperor, "revenge": 0}
            set fight.isLost false
            arena.start
            arena.resultCalc {"battleId": "1"}
                => newRank 119
            as emperor
            arena.resultCalc {"battleId": "1"}
                => newRank 119
            as captain
                => me.info.rank 120
        )" },
        Play{ "TwoConvoys", R"(
            as captain
            set escort.place 2
            escort.getFighter {"userId": 1, "place": 2, "fUid": 9001, "pos": 5}
            set fight.isLost false
            escort.start {"userId": 1, "place": 2, "fUid": 9001}
            escort.resultCalc {"userId": 1, "battleId": "1"}
            as emperor
            escort.holdupSel {"userId": 1}
                => [0].userRole 练习队长
                => [0].targetName 独孤求败
                => [0].num 0
            escort.getHoldupFighter {"userId": 1, "tUid": captain}
            set fight.isLost false
            escort.holdup {"userId": 1}
            escort.holdCalc {"userId": 1, "battleId": "1"}
            escort.getHoldupFighter {"userId": 1, "tUid": captain}
                => refused 4
            as captain
                => me.lettersToCome[0].things[0][2] 450
        )" },
        Play{ "TwoCamps", R"(
            as captain
            activity.teambattle_choose {"team": 1}
            activity.teambattle_getFighter {"fort_id": 3}
            set fight.isLost false
            activity.teambattle_fightStart {"battleId": "1"}
            activity.teambattle_fightResultCalc {"battleId": "1"}
            as emperor
            activity.teambattle_choose {"team": 2}
                => team1num 25
            activity.teambattle_enter
                => towers[2].team 1
            set war.resetsAt 1
            activity.teambattle_enter
                => towers[2].team 3
        )" },
        Play{ "ComradesAtOnce", R"(
            as captain
            activity.teambattle_choose {"team": 1}
            activity.teambattle_getFighter {"fort_id": 3}
            set fight.isLost false
            activity.teambattle_fightStart {"battleId": "1"}
            as emperor
            activity.teambattle_choose {"team": 1}
            activity.teambattle_getFighter {"fort_id": 3}
            set fight.isLost false
            activity.teambattle_fightStart {"battleId": "1"}
            activity.teambattle_fightResultCalc {"battleId": "1"}
                => defenceFlag true
            activity.teambattle_defence {"fort_id": 3}
                => towers[2].player_n 2
            as captain
            activity.teambattle_fightResultCalc {"battleId": "1"}
                => newDefenceN 2
                => defenceFlag false
        )" },
        Play{ "TwoHunters", R"(
            as emperor
            dragon.apply
            set hunt.startTime 1
            dragon.index
            as captain
            dragon.join
            as emperor
            dragon.join
            dragon.joinConfirm
            consortia.handover {"toUserId": captain}
            set hunt.leftHp 10
            sys.gameHeartBeat
                => hears dragon.succeed
            as captain
            dragon.joinConfirm
            sys.gameHeartBeat
                => hears dragon.start
            dragon.index
                => leftHp 0
                => gain 0
            as emperor
            consortia.leave
            chat.sendAllianceMsg {"content": "1"}
                => refused 5
            dragon.index
                => gain 0
        )" },
        Play{ "Chat", R"(
            as captain
            chat.sendWorldMsg {"content": "1", "money": 5}
                => me.info.gold 19995
                => hears chat.receiveWorldMsg
            chat.sendWorldMsg {"content": "1", "money": 50}
                => me.info.gold 19995
            chat.sendCampMsg {"content": "2", "money": 0}
                => hears chat.receiveCampMsg
            chat.sendAllianceMsg {"content": "3"}
                => hears chat.receiveAllianceMsg
            chat.sendPrivateMsg {"receiver": 9001, "content": "4"}
                => hears chat.receivePrivateMsg
            chat.sendLaBaMsg {"content": "5"}
                => me.info.labaCount 2
        )" },
        Play{ "ExperienceCharm", R"(
            as captain
            user.validateOverrideExpItem {"activeId": 5}
                => showOvrride 0
            mall.buyActivityItem {"activeId": 5}
            user.getExpItemRemainTime
                => expItemRemainTime "3600"
            user.validateOverrideExpItem {"activeId": 5}
                => showOvrride 1
            user.validateOverrideExpItem {"activeId": 6}
                => showOvrride 0
            set info.exp 9500
            dup.cleanOut {"type": 1, "battle": 101}
                => me.info.exp 10160
        )" },
        Play{ "Letters", R"(
            as captain
            set info.cardBpCount 0
            mall.openOneChest {"chestId": 101}
            mall.openOneChest {"chestId": 101}
                => hears mail.newMail
                => me.mails[3].things[1][2] 1
            mall.buyActivityItem {"activeId": 5}
                => hears mail.newMail
            escort.rankAward {"userId": 1}
                => hears mail.newMail
            set mall.rankingEnds 1
            set mall.lotteryRace.score 1200
            mall.playLotteryScoreRankAward {"activeId": 1}
                => hears mail.newMail
        )" },
        Play{ "Chests", R"(
            as captain
            set info.gold 100
            mall.openOneChest {"chestId": 1}
                => item.count 2
                => money 100
            mall.updateChestFreeCount
                => freeChests[0].count 0
            mall.openOneChest {"chestId": 1}
                => money 0
            mall.scoreRankAward {"activeId": 2}
                => refused 5
            set mall.rankingEnds 4000000000
            set mall.chestRace.score 990
            set info.gold 300
            mall.openOneChest {"chestId": 100}
            mall.openOneChest {"chestId": 100}
                => refused 114
            mall.scoreRank
                => scores[0].score 1000
            mall.scoreRankAward {"activeId": 2}
                => refused 5
            set mall.rankingEnds 1
            mall.scoreRankAward {"activeId": 2}
                => chestId 201
            mall.scoreRankAward {"activeId": 2}
                => refused 6
        )" },
        Play{ "NewWeeks", R"(
            as captain
            mall.buyActivityItem {"activeId": 7}
            mall.buyActivityItem {"activeId": 7}
                => refused 6
            pass 24
            mall.scoreRank
                => scores[0].score 300
            mall.buyActivityItem {"activeId": 7}
                => refused 6
            pass 48
            mall.scoreRank
                => scores[0].score 0
            mall.buyActivityItem {"activeId": 7}
        )" },
        Play{ "Formations", R"(
            as emperor
            set war.exploit 5000
            activity.teambattle_shop_buy {"autoId": 30001}
                => hears user.queryFormationList
                => me.formations [1011, 1002]
                => me.formationId 1002
            activity.teambattle_shop_buy {"autoId": 40001}
                => me.formationId 1003
            set war.bought []
            activity.teambattle_shop_buy {"autoId": 30001}
                => refused 6
            activity.teambattle_shop_show {"shop_id": 3}
                => items[1].buyFlag false
                => items[2].buyFlag true
        )" },
        Play{ "Merchant", R"(
            as captain
            store.init {"type": 3}
            store.purchase {"place": 0}
            store.purchase {"place": 0}
                => refused 6
            pass 1
            store.purchase {"place": 1}
                => refused 4
            store.init {"type": 3}
                => data[0].pstatus 0
                => data[0].propid 1001001
            store.flush {"type": 1}
                => date[0].propid 1001008
        )" },
        Play{ "ThoseWhoAreAway", R"(
            as captain
            otherplayer.rebirth {"userid": emperor, "cardid": 1004001}
                => cardid 1004001
            set newAttacks false
            dragon.index
                => apply 0
            sys.gameHeartBeat
            dragon.index
                => apply 1
            arena.notice {"id": 3}
                => hears sys.sysNotice
            pass 24
            arena.awardgainInfo
                => fightHistoryFlag true
        )" },
        Play{ "Gifts", R"(
            as newcomer
            user.daysRewardGet {"day": 2}
                => refused 5
            user.daysRewardGet {"day": 1}
            user.daysRewardGet {"day": 1}
                => refused 5
            user.acceptUpgradeGift {"id": 1}
                => refused 5
            set info.level 2
            user.acceptUpgradeGift {"id": 1}
            user.acceptUpgradeGift {"id": 1}
                => id 1
            user.acceptVipGift {"vipLevel": 1}
                => refused 5
        )" },
        Play{ "Recharging", R"(
            as newcomer
            mall.getFirstRechargeAward {"id": 1}
                => refused 5
            user.dayFirstPayActivityGet
                => refused 5
            mall.recharge {"id": 3}
                => hears mall.remind
                => me.info.gold 85520
                => me.info.vipLevel 5
            mall.getFirstRechargeAward {"id": 1}
                => award.itemId 1003008
            user.dayFirstPayActivityGet
                => me.info.strength_limit 110
            user.acceptVipEveryDayGift
            user.acceptVipEveryDayGift
                => refused 6
            dup.cleanOutCheck {"type": 1, "battle": 101}
                => leftNum 30
            user.acceptGrowGold
                => getGold 3000
            set pool.filledAt 1
            user.getGrowGold
                => growGold 500
            set pool.gold 900
            set pool.filledAt 9000000000
            user.getGrowGold
                => growGold 900
            mall.recharge {"id": 3}
            user.acceptVipEveryDayGift
                => me.info.vipEveryDayGift 6
            mall.recharge {"id": 101}
            set day 0
            month.count
                => hears mail.newMail
                => month[0].leftDays 29
        )" },
        Play{ "Lottery", R"(
            as emperor
            mall.userLotteryList
                => lotteryCount 2
                => costInfos[1].lotteryId 2
            set lottery.1.cells[0] {"type": 9, "itemId": 902, "lotteryId": 1, "index": 1}
            set lottery.next 1
            set info.gold 50
            mall.playLottery {"lotteryId": 1}
                => specialItems[0].count 1
                => me.info.gold 0
            set lottery.1.cells[1] {"type": 3, "itemId": 8, "lotteryId": 1, "index": 2}
            set lottery.next 2
            mall.playLottery {"lotteryId": 1}
                => specialItems []
            mall.playLottery {"lotteryId": 1}
                => refused 114
            set lottery.2.cells[1] {"type": 3, "itemId": 8, "lotteryId": 2, "index": 2}
            set lottery.1.exp 95
            set info.gold 50
            mall.playLottery {"lotteryId": 1}
                => specialItems[0].lotteryId 2
            mall.playLottery {"lotteryId": 2}
                => specialItems []
        )" },
        Play{ "Achievements", R"(
            as newcomer
            achiev.playerReceiveAchievement {"id": 1, "nobel": 1, "type1": 1}
                => refused 5
            set info.level 10
                => hears achiev.playerGoodAchievement
            achiev.queryAchivementList
                => achiveList[0].guage 10
                => achiveList[0].achieve true
            achiev.playerReceiveAchievement {"id": 1, "nobel": 1, "type1": 1}
                => addCoin 200
            achiev.queryHistoryAchivementList
                => achiveList[0].receive true
            achiev.playerReceiveAllAchievement
            achiev.playerReceiveAllAchievement
                => refused 6
        )" },
        Play{ "Events", R"(
            as captain
            user.dayLoginRewardGet {"day": 1, "getType": 2}
                => history[0] 1
            activity.getCheese
            activity.cheeseStatus
                => isGet true
            activity.getCheese
                => refused 6
            pass 1
            activity.cheeseStatus
                => open false
                => nextTime 54000
            activity.getCheese
                => refused 5
            pass 15
            activity.getCheese
            ai.startSystemAi
                => firstTime true
                => hears mail.newMail
            ai.startSystemAi
                => firstTime false
            user.userRewardShow
                => reward[0].getFlag 1
            set info.strength 3
            player.strengthBuy
                => me.info.strength 120
            activity.startGambling {"id": 3}
                => refused 5
            activity.buyGambling {"id": 3}
            activity.gambling {"id": 3}
                => gambling.flagCountDown true
            set gamble.readyAt 1
            activity.startGambling {"id": 3}
                => gambling.spareCount 7
            activity.gambling {"id": 3}
                => gamblings[4].userRole 练习队长
            set gamble {"readyAt": 1, "winners": [0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0]}
            activity.startGambling {"id": 3}
            activity.gambling {"id": 3}
                => gamblings[19].userRole 练习队长
                => gamblings[20] null
        )" },
        Play{ "LineUp", R"(
            as captain
            pass 0.1
            card.equip {"autoId": 5, "place": 5}
                => refused 5
                => me.info.strength 81
            set info.level 25
            card.equip {"autoId": 5, "place": 5}
                => cards[0].place 5
        )" }),
    [](const testing::TestParamInfo<Play>& info) { return info.param.feature; });
