/*
 * Shows a gacha's page, built at run time from a simple text format. The model gets the text for
 * the gacha or, if the id isn't known, from the pack; `ReadPage` turns it into blocks, and the
 * view copies a template for each heading, text, table and card. Blocks are handled in order,
 * because `Horizontal` and `EndHorizontal` decide where the following ones go.
 */
#include "game/gacha/GachaDetailWindow.h"

#include "client/frame/HistoryManager.h"
#include "client/frame/UtilText.h"
#include "client/frame/packs/News.h"
#include "engine/scene/Templates.h"
#include "engine/ui/Layout.h"
#include "schema/ITable.h"
#include "schema/master/Gacha.h"

#include <cstdlib>

namespace k7n::Gacha {

REGISTER_COMPONENT(GachaDetailSceneView, GachaWindowView, headingTemplate, textTemplate, tableTemplate,
                   rowTemplate, cellTemplate, pairTemplate, cardTemplate)
REGISTER_COMPONENT(GachaDetailSceneLifeTimeScope, MVPLifetimeScope)

namespace {

// Takes off spaces and line ends, but not tabs; a text of nothing else gives an empty view.
std::string_view Trim(std::string_view text)
{
    const std::size_t first = text.find_first_not_of(" \r\n");
    return first == text.npos ? std::string_view()
                              : text.substr(first, text.find_last_not_of(" \r\n") - first + 1);
}

// Empty parts are kept, so columns stay in place: "a||b" gives three parts, "a|" two, and an empty
// text one empty part. The parts point into `text`, which must outlive them.
std::vector<std::string_view> Split(std::string_view text, char separator)
{
    std::vector<std::string_view> parts;
    for (std::size_t start = 0; start <= text.size();) {
        const std::size_t end = std::min(text.find(separator, start), text.size());
        parts.push_back(Trim(text.substr(start, end - start)));
        start = end + 1;
    }
    return parts;
}

engine::Node* Add(const engine::Node& prefab, engine::Node* place)
{
    engine::Node* node = engine::Instantiate(prefab, place);
    node->SetActive(true);
    return node;
}

} // namespace

// Works line by line. `Name` opens a block and the other keys add to the latest one; lines without
// a colon, before the first `Name` or with an unknown key are dropped. Only the first colon
// splits, so a value may contain more.
std::vector<PageBlock> ReadPage(std::string_view text)
{
    std::vector<PageBlock> page;
    for (std::string_view line : Split(text, '\n')) {
        if (line.starts_with("- "))
            line = Trim(line.substr(2));
        const std::size_t colon = line.find(':');
        if (colon == line.npos)
            continue;
        const std::string_view key = line.substr(0, colon), value = Trim(line.substr(colon + 1));
        if (key == "Name") {
            page.push_back({.kind = std::string(value)});
        } else if (page.empty()) {
            continue;
        } else if (key == "Text") {
            // A value has just one line, so its breaks are written as a backslash and an n.
            page.back().text = Util::ReplaceAll(std::string(value), "\\n", "\n");
        } else if (key == "Table") {
            // "A|1,B|2" becomes two rows of two cells. The cells are copied into strings, as the
            // page may outlive the text.
            for (const std::string_view row : Split(value, ',')) {
                const auto cells = Split(row, '|');
                page.back().rows.emplace_back(cells.begin(), cells.end());
            }
        } else if (key == "OverrideSize") {
            for (const std::string_view size : Split(value, '|'))
                page.back().widths.push_back(std::strtof(std::string(size).c_str(), nullptr));
        }
    }
    return page;
}

void GachaDetailSceneModel::AfterBind()
{
    const auto& pack = sceneDataPack->GetData<News::NewsDetailSceneDataPack>();
    const MstGacha* gacha = table->MstGachaTable->TryFindByGachaId(pack.gachaId);
    OnShowPage(ReadPage(gacha ? gachaUtil->GetGachaDetailPage(pack.gachaId) : pack.wun));
    if (gacha) {
        for (const CharacterCardId id : gacha->CostumeIntroductionCharacterCardIds)
            OnShowCard(id);
    }
    Model::AfterBind();
}

void GachaDetailSceneModel::Close()
{
    HistoryManager::ReturnScene(false, true).Forget();
}

void GachaDetailSceneView::Initialize()
{
    PopUpBase::Initialize();
    PopUpContainer->CreatePopup<GachaDetailSceneView>(layer);
    SetUpClosing(100005);
}

void GachaDetailSceneView::ShowPage(const std::vector<PageBlock>& page)
{
    engine::Node* const all = textTemplate->Parent();
    engine::Node* place = all;
    for (const PageBlock& block : page) {
        // Pairs don't nest: each `Horizontal` starts a new place directly under `all`.
        if (block.kind == "Horizontal")
            place = Add(*pairTemplate, all);
        else if (block.kind == "EndHorizontal")
            place = all;
        else if (block.kind == "Table")
            AddTable(block, place);
        else if (!block.text.empty())
            Add(block.kind == "DividingLine" ? *headingTemplate : *textTemplate, place)
                ->GetInChildren<engine::Label>(true)
                ->SetText(block.text);
    }
}

void GachaDetailSceneView::AddTable(const PageBlock& block, engine::Node* place)
{
    engine::Node* const table = Add(*tableTemplate, place);
    for (const auto& cells : block.rows) {
        engine::Node* const row = Add(*rowTemplate, table);
        // Only the first row has its graphic enabled; comparing addresses finds it even if a later
        // row has the same cells.
        row->Get<engine::Graphic>()->SetEnabled(&cells == &block.rows.front());
        for (std::size_t i = 0; i < cells.size(); ++i) {
            engine::Node* const cell = Add(*cellTemplate, row);
            cell->Get<engine::Label>()->SetText(cells[i]);
            // A row with one name needs all the space.
            const bool isName = i == 0 && cells.size() == 2 && cells[1].empty();
            // With widths {2, 1} the first two columns get 2 and 1, and a third gets 1. In a row
            // like "Name|" the first cell's 1000 leaves the empty one next to nothing.
            const float share = isName ? 1000 : i < block.widths.size() ? block.widths[i] : 1;
            cell->Get<engine::LayoutElement>()->SetFlexibleSize({share, 0});
        }
    }
}

void GachaDetailSceneView::ShowCard(CharacterCardId id)
{
    Add(cardTemplate->GetNode(), cardTemplate->GetNode().Parent())
        ->Get<CardDetailContent>()
        ->SetUp(id, false);
}

} // namespace k7n::Gacha
