/*
 * Wraps an action so that it works on the newest copy of a shared part: the highest "changes"
 * wins, so with 3 of his own and 5 and 4 at others, the copy with 5 is taken.
 */
#include "practice/Sharing.h"

namespace practice {

Action sharing(const Sharing& shared, Action act)
{
    return [shared, act = std::move(act)](Request& request) {
        Json::Value& own = request.player[shared.name];
        for (Player* player : shared.players(request))
            if (const Json::Value& other = (*player)[shared.name];
                other["changes"].asInt64() > own["changes"].asInt64()) {
                for (const char* part : shared.parts)
                    own[part] = other[part];
                own["changes"] = other["changes"];
            }
        // Taken after the copying, so that only what the action itself changes raises the count,
        // here from 5 to 6.
        const Json::Value before = own;
        const Code code = act(request);
        if (own != before)
            own["changes"] = own["changes"].asInt64() + 1;
        return code;
    };
}

} // namespace practice
