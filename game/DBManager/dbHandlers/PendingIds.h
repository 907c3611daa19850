#pragma once

#include "game/base/Fields.h"

#include <algorithm>
#include <vector>

namespace DB {

// Ids that the server has announced and whose records are fetched in batches.
class PendingIds {
public:
    bool empty() const { return ids_.empty(); }
    void clear() { ids_.clear(); }
    void add(unsigned id)
    {
        if (id != 0 && std::ranges::find(ids_, id) == ids_.end())
            ids_.push_back(id);
    }

    // The next batch as a list for the request.
    Json::Value batch(std::size_t count) const
    {
        Json::Value list(Json::arrayValue);
        for (std::size_t i = 0; i < std::min(count, ids_.size()); ++i)
            list.append(ids_[i]);
        return list;
    }
    // What came for a batch. One of which nothing came is given up, and returned: there is no such thing any
    // more, and asking again would never end.
    std::vector<unsigned> answered(const Json::Value& batch, const std::vector<unsigned>& received)
    {
        const auto forget = [this](const std::vector<unsigned>& ids) {
            std::erase_if(ids_, [&](unsigned id) { return std::ranges::find(ids, id) != ids.end(); });
        };
        forget(received);
        std::vector<unsigned> asked = Base::valuesOf<unsigned>(batch);
        if (std::ranges::find_first_of(asked, received) != asked.end())
            return {};
        forget(asked);
        return asked;
    }

private:
    std::vector<unsigned> ids_;
};

} // namespace DB
