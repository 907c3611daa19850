#include "game/TableManager/TableFile.h"

#include "engine/base/Log.h"
#include "names/TableInfos.h"
#include "names/Tables.h"
#include "names/tables/CardBaseDataBase.h"

#include <cstddef>

// Whatever a table file holds, every row that comes out of it can be read to its end.
extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size)
{
    engine::setLogListener([](engine::LogLevel, std::string_view) {});
    if (size == 0)
        return 0;
    const TableInfo& info = tableInfos[data[0] % std::size(tableInfos)];
    const std::string content(reinterpret_cast<const char*>(data + 1), size - 1);
    const auto table = TableFile::parse(content, info);
    for (int i = 0; table && i < table->count(); ++i) {
        const TableRow row = table->row(i);
        info.hasTextKey ? static_cast<void>(info.textKey(row)) : static_cast<void>(info.numberKey(row));
        const CardBaseDataBase card(row); // has texts and pictures
        if (info.id == TableId::CardBaseData)
            static_cast<void>(card.bigPicture().path() + card.locationAttrs());
    }
    return 0;
}
