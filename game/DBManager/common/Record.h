#pragma once

#include "engine/base/RefPtr.h"

namespace DB {

// Base of records that are shared by reference and copied by value. A copy is an object of its own.
class Record : public engine::Object {
public:
    Record() = default;
    Record(const Record&)
        : engine::Object()
    {
    }
    Record& operator=(const Record&) { return *this; }
};

} // namespace DB
