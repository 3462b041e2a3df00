/*
 * Builds a table column by column from a matrix of texts given row by row. Each column creates its
 * cells, takes its width from them and is placed to the right of the one before; only then are the
 * rows levelled and the whole measured. That order matters, since each step reads sizes the
 * previous one has set. Given sizes replace the measured ones and switch the levelling off.
 * Lookups outside the table are logged and yield null.
 */
#include "client/ui/pages/PageTable.h"

#include "client/frame/TextUtil.h"
#include "client/ui/pages/LayoutText.h"
#include "client/ui/pages/PageParts.h"
#include "engine/draw/Image.h"
#include "engine/scene/Templates.h"
#include "engine/text/Label.h"

#include <algorithm>
#include <cmath>

namespace k7n::Pages {

REGISTER_COMPONENT(TableContent, engine::Component, _tableColors, _tableImage, _title, _textAssistant)
REGISTER_COMPONENT(TableGroup, engine::Component, _tableContentBase)
REGISTER_COMPONENT(Table, engine::Component, _tableGroupBase)

using engine::Vec2;

// A cell

void TableContent::Initialize(const std::string& title, bool isHeader, const Vec2* overrideSize)
{
    constexpr int headerFont = 1, bodyFont = 3;
    constexpr float smallest = 15;
    _title->SetText(title);
    // The flag serves as the index: 0 for the body, 1 for the head. If the list is too short, the
    // image keeps its colour.
    if (const auto color = static_cast<std::size_t>(isHeader); color < _tableColors.size())
        _tableImage->SetColor(_tableColors[color]);
    _title->SetFont(isHeader ? "Default" : "Medium");
    if (const TextFontData* const font = _textUtil->GetFontMaterial(isHeader ? headerFont : bodyFont))
        _title->SetStyle(font->FontMaterial);
    // Text, font and style must be set by now, as they decide what is measured. The column later
    // reads this width through GetTextSize.
    _textAssistant->SetTextSize({}, true);
    // The present font size is the upper limit, so the text can shrink down to 15 but not grow.
    if (overrideSize) // It can't grow with its text.
        _title->SetAutoSize(true, smallest, _title->FontSize());
    // A text measured at 40 makes a cell of 42; a given height is taken as it is, without the
    // extra 2.
    RefreshHeight(overrideSize ? overrideSize->y : GetTextSize().y + TABLE_BASE_SPACE_HEIGHT);
}

void TableContent::SetAlpha(float alpha)
{
    _tableImage->SetAlpha(alpha);
}

Vec2 TableContent::GetTextSize() const
{
    return _textAssistant->GetTextSize();
}

// A column

void TableGroup::Initialize(const std::vector<std::string>& rowList, TableGroup* latestGroup,
                            bool isMatrixHeader, const Vec2* overrideSize)
{
    bool isMergeHeader = false;
    for (const std::string& written : rowList) {
        const std::string text(WUNStringOperation::Trim(written));
        // An empty text in any row is enough, not just in the first, and one of blanks counts as
        // empty after trimming.
        isMergeHeader = isMergeHeader || text.empty();
        TableContent* const cell = engine::Instantiate(_tableContentBase, &GetNode());
        // The list is still empty for the first cell, which makes that one the head.
        cell->Initialize(text, isMatrixHeader || _tableContentList.empty(), overrideSize);
        cell->GetNode().SetActive(true);
        _tableContentList.emplace_back(cell);
    }
    const float width = InitializeWidth(overrideSize);
    if (!isMergeHeader)
        return;
    // There is a first cell here, since only a text from the list can have set the flag. Just its
    // background turns transparent.
    _tableContentList[0]->SetAlpha(0);
    // The previous head stretches over this column and the gap: 100 wide, with a column of 80, it
    // becomes 100 + 80 + 2 = 182. Only that cell widens, not its column's node, so the placing of
    // columns is not disturbed.
    if (TableContent* const head = latestGroup ? latestGroup->FindByTableContent(0) : nullptr)
        head->RefreshWidth(head->GetTableSize().x + width + COLUMN_SPACE);
}

// Takes the widest text or the given width, adds 2 and gives all cells and the column's node the
// same width: texts of 120 and 90 make 122.
float TableGroup::InitializeWidth(const Vec2* overrideSize)
{
    float width = overrideSize ? overrideSize->x : 0;
    for (const auto& cell : _tableContentList)
        width = overrideSize ? width : std::max(width, cell->GetTextSize().x);
    width += TABLE_BASE_SPACE_WIDTH;
    for (const auto& cell : _tableContentList)
        cell->RefreshWidth(width);
    GetNode().SetWidth(width);
    return width;
}

void TableGroup::InitializePosition(const engine::Node& latestRect)
{
    // A column at 0 with a width of 122 puts this one at 0 + 122 + 2 = 124. The previous column
    // must have its final width and place by then.
    GetNode().SetAnchoredPosition({latestRect.AnchoredPosition().x + latestRect.Size().x + COLUMN_SPACE,
                                   GetNode().AnchoredPosition().y});
}

TableContent* TableGroup::FindByTableContent(int row) const
{
    if (row >= 0 && row < static_cast<int>(_tableContentList.size()))
        return _tableContentList[static_cast<std::size_t>(row)];
    WUNError::CustomLog("存在しない行を参照しようとしてます。\n　row : " + std::to_string(row) +
                        " tableGroups : " + std::to_string(_tableContentList.size()));
    return nullptr;
}

// The table

void Table::Initialize(const Matrix& matrix, bool isMatrixHeader, const std::vector<Vec2>& overrideSize)
{
    if (matrix.empty() || matrix[0].empty())
        return WUNError::CustomLog("Listが空です。 ComponentActionForTableを確認してください。");
    // The first row sets the number of columns; what a longer row has beyond that is left out.
    for (std::size_t column = 0; column < matrix[0].size(); ++column) {
        std::vector<std::string> texts;
        for (const auto& row : matrix) // A cell that was forgotten shows nothing, but joins no heads.
            texts.push_back(column < row.size() ? row[column] : std::string("\u200B"));
        TableGroup* const latest = _tableGroupList.empty() ? nullptr : _tableGroupList.back().Get();
        TableGroup* const group = engine::Instantiate(_tableGroupBase, &GetNode());
        // A column beyond the end of the given sizes gets none and measures its own texts.
        group->Initialize(texts, latest, isMatrixHeader && column == 0,
                          column < overrideSize.size() ? &overrideSize[column] : nullptr);
        if (latest)
            group->InitializePosition(latest->GetNode());
        group->GetNode().SetActive(true);
        _tableGroupList.emplace_back(group);
    }
    // Must come before the table is measured, which adds up the cells' heights.
    if (overrideSize.empty())
        LevelRows(static_cast<int>(matrix.size()));
    RefreshTableScale(*_tableGroupList.back());
}

void Table::LevelRows(int rows)
{
    for (int row = 0; row < rows; ++row) {
        float height = 0;
        // The lookup can't yield null here, because each column was given one text for each row of
        // the matrix. All columns are measured before any is changed: heights of 42 and 62 both
        // become 62.
        for (const auto& group : _tableGroupList)
            height = std::max(height, group->FindByTableContent(row)->GetTableSize().y);
        for (const auto& group : _tableGroupList)
            group->FindByTableContent(row)->RefreshHeight(height);
    }
}

// The last column stands for the whole table: its right edge is the width, its cells and the gaps
// between them the height. Three cells of 42 make 126 + 4 = 130. It needs at least one cell, or
// the count of gaps would wrap around.
void Table::RefreshTableScale(const TableGroup& group)
{
    const auto& cells = group.ALLTableContentList();
    float height = TableGroup::ROW_SPACE * static_cast<float>(cells.size() - 1);
    for (const auto& cell : cells)
        height += cell->GetTableSize().y;
    const engine::Node& last = group.GetNode();
    GetNode().SetSize({std::floor(last.AnchoredPosition().x + last.Size().x), std::floor(height)});
}

TableGroup* Table::FindByTableGroup(int column) const
{
    if (column >= 0 && column < static_cast<int>(_tableGroupList.size()))
        return _tableGroupList[static_cast<std::size_t>(column)];
    WUNError::CustomLog("存在しないテーブルを参照しようとしてます。\n　col : " + std::to_string(column) +
                        " tableGroups : " + std::to_string(_tableGroupList.size()));
    return nullptr;
}

TableContent* Table::FindByTableContent(int row, int column) const
{
    TableGroup* const group = FindByTableGroup(column);
    // A column that doesn't exist has been logged already, so the row isn't looked up.
    return group ? group->FindByTableContent(row) : nullptr;
}

} // namespace k7n::Pages
