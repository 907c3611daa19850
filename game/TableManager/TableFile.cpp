#include "game/TableManager/TableFile.h"

#include "engine/base/Files.h"
#include "game/base/Check.h"

#include <algorithm>

namespace {

constexpr std::size_t headerSize = 21;

std::uint32_t wordAt(const std::string& content, std::size_t offset)
{
    return TableRow(content.data()).numberAt<std::uint32_t>(static_cast<int>(offset));
}

// The width of a column by its letter, 0 for an unknown one.
int widthOf(char letter)
{
    switch (letter) {
    case 'B':
    case 'b':
        return 1;
    case 'S':
    case 's':
        return 2;
    case 'I':
    case 'i':
    case 'f':
    case 'V':
        return 4;
    case 'L':
    case 'l':
    case 'd':
        return 8;
    default:
        return 0;
    }
}

// The columns of a row as the file tells them.
struct RowLayout {
    int size = 0;
    std::vector<int> textColumns;

    static std::optional<RowLayout> read(std::string_view letters)
    {
        constexpr int largestRow = 0xFFFF;
        RowLayout layout;
        for (const char letter : letters) {
            const int width = widthOf(letter);
            if (width == 0 || layout.size + width > largestRow)
                return std::nullopt;
            if (letter == 'V')
                layout.textColumns.push_back(layout.size);
            layout.size += width;
        }
        return layout;
    }
};

} // namespace

std::string TableFile::pathOf(const char* fileName)
{
    return engine::files::fullPath(std::string("game_data/table/") + fileName);
}

std::optional<TableFile> TableFile::load(const TableInfo& info)
{
    if (!ENGINE_CHECK(info.file))
        return std::nullopt;
    const auto content = engine::files::read(pathOf(info.file));
    if (!GAME_CHECK(content && !content->empty(), "打开表格文件%s失败", info.file))
        return std::nullopt;
    return parse(*content, info);
}

std::optional<TableFile> TableFile::parse(const std::string& content, const TableInfo& info)
{
    if (!ENGINE_CHECK(content.size() >= headerSize) || !ENGINE_CHECK(content[8] == 0))
        return std::nullopt;
    const std::uint64_t letters = wordAt(content, 9);
    const std::uint64_t rows = wordAt(content, 13);
    const std::uint64_t texts = wordAt(content, 17);
    if (!ENGINE_CHECK(headerSize + letters + rows + texts <= content.size()))
        return std::nullopt;

    const std::string_view body = std::string_view(content).substr(headerSize);
    const auto layout = RowLayout::read(body.substr(0, letters));
    const auto expected = RowLayout::read(info.columns);
    if (!ENGINE_CHECK(layout && layout->size > 0) || !ENGINE_CHECK(rows % layout->size == 0))
        return std::nullopt;
    GAME_CHECK(layout->size == expected->size,
        "%s 中数据定义的长度和表头中保存的长度不一致，请检查xml配置和数据文件是否一致！", info.file);

    TableFile file;
    file.rowSize_ = std::max(layout->size, expected->size);
    file.count_ = static_cast<int>(rows / layout->size);
    constexpr std::uint64_t largestBlock = 0x7FFFFFFF; // as far as the way to a text reaches
    if (!ENGINE_CHECK(file.rowsSize() + texts < largestBlock))
        return std::nullopt;
    file.copyRows(body.substr(letters, rows), static_cast<std::size_t>(layout->size));
    const std::string_view area = body.substr(letters + rows, texts);
    file.block_.insert(file.block_.end(), area.begin(), area.end());
    file.block_.push_back('\0'); // ends a last text that lacks its own end
    ENGINE_CHECK(file.bindTexts(layout->textColumns, texts));
    for (const int column : expected->textColumns)
        if (!std::ranges::binary_search(layout->textColumns, column) && column < layout->size)
            file.clearColumn(column); // the file has no text there
    return file;
}

// Rows shorter than the game expects are filled up, so that nobody reads behind the last.
void TableFile::copyRows(std::string_view rows, std::size_t rowSize)
{
    block_.resize(rowsSize());
    for (int i = 0; i < count_; ++i)
        std::ranges::copy(rows.substr(i * rowSize, rowSize), block_.begin() + i * rowSize_);
}

// Turns every place in the text area into the way there from the column itself. A place outside gets the
// empty text. False when the file has texts that do not lie between two ends.
bool TableFile::bindTexts(const std::vector<int>& textColumns, std::size_t textSize)
{
    const char* texts = block_.data() + rowsSize();
    bool sound = textSize == 0 || (texts[0] == '\0' && texts[textSize - 1] == '\0');
    for (int i = 0; i < count_; ++i)
        for (const int column : textColumns) {
            char* field = block_.data() + i * rowSize_ + column;
            const auto place = TableRow(field).numberAt<std::uint32_t>(0);
            const bool inside = place < textSize;
            sound = sound && (place == 0 || (inside && texts[place - 1] == '\0'));
            const auto way = static_cast<std::int32_t>(place != 0 && inside ? texts + place - field : 0);
            std::memcpy(field, &way, sizeof way);
        }
    return sound;
}

void TableFile::clearColumn(int offset)
{
    ENGINE_CHECK(!"texts lie where the game expects them");
    for (int i = 0; i < count_; ++i)
        std::fill_n(block_.begin() + i * rowSize_ + offset, sizeof(std::int32_t), '\0');
}
