#pragma once

#include <json/value.h>

#include <algorithm>
#include <utility>
#include <vector>

namespace DB {

// Ids that the server has announced and whose records are fetched in batches.
class PendingIds {
public:
    bool empty() const { return ids_.empty(); }
    void clear() { ids_.clear(), asked_.clear(); }
    void add(unsigned id)
    {
        if (id != 0 && std::ranges::find(ids_, id) == ids_.end())
            ids_.push_back(id);
    }

    // The next batch as a list for the request.
    Json::Value ask(std::size_t count)
    {
        asked_.assign(ids_.begin(), ids_.begin() + static_cast<std::ptrdiff_t>(std::min(count, ids_.size())));
        Json::Value list(Json::arrayValue);
        for (const unsigned id : asked_)
            list.append(id);
        return list;
    }
    // What came with the answer. A batch of which nothing came is given up, and returned: there is no such
    // thing any more, and asking again would never end.
    std::vector<unsigned> answered(const std::vector<unsigned>& received)
    {
        const std::size_t before = ids_.size();
        std::erase_if(ids_, [&](unsigned id) { return std::ranges::find(received, id) != received.end(); });
        if (ids_.size() != before)
            return asked_.clear(), std::vector<unsigned>();
        std::erase_if(ids_, [&](unsigned id) { return std::ranges::find(asked_, id) != asked_.end(); });
        return std::exchange(asked_, {});
    }

private:
    std::vector<unsigned> ids_, asked_;
};

} // namespace DB
