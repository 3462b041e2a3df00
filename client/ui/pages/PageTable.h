#pragma once

#include "client/frame/Mvp.h"
#include "client/ui/pages/LayoutDocument.h"

#include <string>
#include <vector>

namespace engine {
class BoxGraphic;
class Label;
} // namespace engine

namespace k7n {
class ITextUtil;
}

namespace k7n::Pages {

class RichTextAssistant;

/// A cell of a table.
class TableContent : public engine::Component
{
    COMPONENT(TableContent)

public:
    static constexpr float TABLE_BASE_SPACE_HEIGHT = 2;

    /// As high as its text, if not told otherwise.
    void Initialize(const std::string& title, bool isHeader, const engine::Vec2* overrideSize);
    void RefreshWidth(float width) { GetNode().SetWidth(width); }
    void RefreshHeight(float height) { GetNode().SetHeight(height); }
    void SetAlpha(float alpha);
    engine::Vec2 GetTableSize() const { return GetNode().Size(); }
    engine::Vec2 GetTextSize() const;

private:
    Inject<ITextUtil> _textUtil;
    std::vector<engine::Color> _tableColors; ///< Of the body, and of the head.
    Ref<engine::BoxGraphic> _tableImage;
    Ref<engine::Label> _title;
    Ref<RichTextAssistant> _textAssistant;
};

/// A column of a table: its cells stand one below the other.
class TableGroup : public engine::Component
{
    COMPONENT(TableGroup)

public:
    static constexpr float ROW_SPACE = 2;
    static constexpr float COLUMN_SPACE = 2;
    static constexpr float TABLE_BASE_SPACE_WIDTH = 2;

    /// An empty cell joins the column's head to that of the one before.
    void Initialize(const std::vector<std::string>& rowList, TableGroup* latestGroup, bool isMatrixHeader,
                    const engine::Vec2* overrideSize);
    /// Stands to the right of another column.
    void InitializePosition(const engine::Node& latestRect);
    /// None if there is no such row.
    TableContent* FindByTableContent(int row) const;
    const std::vector<Ref<TableContent>>& ALLTableContentList() const { return _tableContentList; }

private:
    float InitializeWidth(const engine::Vec2* overrideSize);

    Ref<TableContent> _tableContentBase;
    std::vector<Ref<TableContent>> _tableContentList;
};

/// A table of texts: `table->Initialize({{"いつ", "どこで"}, {"12時", "劇場"}});`. The first row is its head.
/// A column is as wide as its longest text, a row as high as its highest.
class Table : public engine::Component
{
    COMPONENT(Table)

public:
    /// With `isMatrixHeader`, the first column is a head, too. Sizes are those of the columns' cells.
    void Initialize(const Matrix& matrix, bool isMatrixHeader = false,
                    const std::vector<engine::Vec2>& overrideSize = {});
    TableGroup* FindByTableGroup(int column) const;
    TableContent* FindByTableContent(int row, int column) const;

private:
    void LevelRows(int rows);
    void RefreshTableScale(const TableGroup& group);

    Ref<TableGroup> _tableGroupBase;
    std::vector<Ref<TableGroup>> _tableGroupList;
};

} // namespace k7n::Pages
