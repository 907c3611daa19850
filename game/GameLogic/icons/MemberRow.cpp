/*
 * Shows a guild member as any other person through showPerson and adds the name of his post.
 */
#include "game/GameLogic/icons/MemberRow.h"

#include "game/DBManager/common/DBHandlerManager.h"
#include "names/texts/Post.h"

namespace UI {

static std::string postOf(const DB::ConsortiaMembersData& member)
{
    // The texts of the posts must have consecutive ids, in the order of the roles. Ids 100 to 104
    // would make 5 the last role with a text; roles outside the range get an empty label.
    constexpr unsigned lowest = Texts::PostNewcomer - Texts::PostLeader + 1;
    return member.roleId >= DB::Chairman && member.roleId <= lowest
        ? DB::text(Texts::PostLeader + member.roleId - DB::Chairman)
        : "";
}

void showMember(const ControlAccess& place, const PersonControls& ids, ControlId post,
    const DB::ConsortiaMembersData& member)
{
    showPerson(place, ids, member);
    place.setLabelString(post, postOf(member));
}

} // namespace UI
