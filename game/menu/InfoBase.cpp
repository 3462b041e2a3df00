/*
 * Builds the foldable entries of a help page and keeps at most one tapped entry open.
 * CreateAccordions copies a template for each entry and waits while its text is cut into words,
 * pictures and tables, so the entries and their parts keep their order. A tap goes from the entry
 * to the page through OnToggle before the entry changes, which lets the page fold the others and
 * scroll to where the title will end up. Callers clear the page first, build it, and show it last.
 */
#include "game/menu/InfoBase.h"

#include "client/assets/ResourceManager.h"
#include "client/frame/TextUtil.h"
#include "client/ui/FoldingParent.h"
#include "client/ui/MainButton.h"
#include "client/ui/pages/PageParts.h"
#include "client/ui/pages/PageTable.h"
#include "engine/anim/Tween.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/Image.h"
#include "engine/scene/Templates.h"
#include "engine/ui/Layout.h"
#include "engine/ui/ScrollView.h"

#include <algorithm>

namespace k7n::Help_Info {

REGISTER_COMPONENT(AccordionContentForHelp, engine::Component, title, foldingRect, body, parts,
                   baseContentList, arrow, openArrow, openLight)
COMPONENT_FIELDS(InfoBase, PopUpBase, base_accordionContent, mainViewCanvasGroup, scrollRect, createParent)

using engine::Tweens;

// An entry

constexpr float TextMargin = 54; ///< Where the title begins.

Task<> AccordionContentForHelp::Initializer(InfoContentData info)
{
    title->SetText(textUtil->GetText(info.titleID));
    // The title works both ways, while the sign at the foot can only close.
    arrow[0]->OnClick.Set(Bind(this, [this] { Toggle(!OpenFold); }));
    arrow[1]->OnClick.Set(Bind(this, [this] { Toggle(false); }));
    for (const Segment& segment : ExtractTutorials(textUtil->GetText(info.textID))) {
        if (segment.first == InfoContentType::Image)
            co_await AddImage(segment.second);
        else if (segment.first == InfoContentType::Table)
            AddTable(segment.second);
        else
            AddText(segment.second);
    }
    // Measured before the folding node is switched off; NotTap likewise switches it on before it
    // measures.
    MeasureBody();
    foldingRect->GetNode().SetActive(false);
    ShowState();
}

void AccordionContentForHelp::AddText(std::string_view text)
{
    // The templates go by position: 0 for words, 1 for pictures, 2 for tables.
    engine::Node* part = engine::Instantiate(*baseContentList[0], parts);
    part->SetActive(true);
    part->Get<engine::Label>()->SetText(text);
    // Leaves the margin free on both sides: parts 700 wide give lines of 700 - 108 = 592.
    part->Get<Pages::RichTextAssistant>()->SetTextSize(parts->Size().x - TextMargin * 2, false);
}

Task<> AccordionContentForHelp::AddImage(std::string fileName)
{
    // "$$" in a text yields an empty name, for which nothing is loaded.
    const Own<engine::Sprite> picture =
        fileName.empty()
            ? nullptr
            : co_await ResourceManager::LoadAsync<engine::Sprite>(std::move(fileName), DestroyToken());
    if (!picture) // The words around it still help.
        co_return;
    engine::Node* part = engine::Instantiate(*baseContentList[1], parts);
    part->SetActive(true);
    auto* image = part->Get<engine::Image>();
    image->SetSprite(picture);
    image->SetNativeSize();
    // Pictures are only ever made smaller, and keep their proportions: 800 by 400 in a room of 600
    // becomes 600 by 300.
    if (const float room = parts->Size().x; part->Size().x > room)
        part->SetSize(part->Size() * (room / part->Size().x));
}

void AccordionContentForHelp::AddTable(std::string_view text)
{
    engine::Node* part = engine::Instantiate(*baseContentList[2], parts);
    part->SetActive(true);
    part->Get<Pages::Table>()->Initialize(ReadTable(text));
}

void AccordionContentForHelp::MeasureBody()
{
    engine::RebuildLayout(*body);
    folderHeight = body->Size().y;
}

void AccordionContentForHelp::Open()
{
    OpenFold = true;
    foldingRect->Open({}, folderHeight, SLIDEANIMATION_TIME);
    ShowState();
}

// The page calls this on the other entries. It bypasses OnToggle, so folding them does not start
// another round of folding and scrolling.
void AccordionContentForHelp::Close()
{
    OpenFold = false;
    foldingRect->Close(true);
    ShowState();
}

// Call it after Initializer has ended, as that switches the folding node off. The body is measured
// again because it has lost the sign at its foot.
void AccordionContentForHelp::NotTap()
{
    isFixed = true;
    arrow[1]->GetNode().SetActive(false);
    foldingRect->GetNode().SetActive(true);
    MeasureBody();
    Open();
}

void AccordionContentForHelp::Toggle(bool isOpen)
{
    if (isFixed || isOpen == OpenFold)
        return;
    // Has to come before the change: ScrollTo takes an entry that is still closed for one about to
    // open.
    OnToggle(*this);
    isOpen ? Open() : Close();
}

void AccordionContentForHelp::ShowState()
{
    openLight->SetActive(OpenFold);
    openArrow->SetActive(!OpenFold && !isFixed);
}

// The page

Task<> InfoBase::CreateAccordions(std::vector<InfoContentData> entries, CancellationToken token)
{
    for (const InfoContentData& entry : entries) {
        auto* accordion = engine::Instantiate(base_accordionContent, createParent.Get());
        accordion->GetNode().SetActive(true);
        // Done before Initializer, since AddText and AddImage read the width of parts.
        engine::RebuildLayout(*createParent); // Texts need to know how wide they are.
        accordion->OnToggle = Bind(this, &InfoBase::OnToggle);
        // Listed before the wait, so that ClearView also finds an entry that is only half built.
        accordionList.emplace_back(accordion);
        co_await accordion->Initializer(entry);
        // The page may have gone during the wait; this stops the loop before it touches the page
        // again.
        token.ThrowIfCancellationRequested();
    }
}

void InfoBase::ClearView()
{
    mainViewCanvasGroup->SetAlpha(0);
    for (const auto& accordion : accordionList)
        accordion->GetNode().Destroy();
    accordionList.clear();
}

void InfoBase::ShowMainView()
{
    // Comes before the fade, so the jump to the top happens while the page is still hidden.
    ResetScroll();
    Tweens::Kill(mainViewCanvasGroup.Get());
    Tweens::Fade(mainViewCanvasGroup.Get(), 1, FADE_ANIMATION_TIME);
}

void InfoBase::ResetScroll()
{
    // The position is relative to the content's height, which has to be up to date first. 1 is the
    // top.
    engine::RebuildLayout(*createParent);
    scrollRect->StopMovement();
    scrollRect->SetNormalizedPosition(1, true);
}

void InfoBase::OnToggle(AccordionContentForHelp& accordion)
{
    for (const auto& other : accordionList) {
        if (other != &accordion && other->GetIsOpen())
            other->Close();
    }
    ScrollTo(accordion);
}

/// To where its title will be once all others are folded.
void InfoBase::ScrollTo(const AccordionContentForHelp& accordion)
{
    constexpr float seconds = 0.3F;
    // The height of a folded entry, taken from the template, plus the gap to the next.
    const float line = base_accordionContent->GetNode().Size().y +
                       createParent->Get<engine::VerticalLayoutGroup>()->Spacing();
    const auto index = std::ranges::find(accordionList, &accordion, &Ref<AccordionContentForHelp>::Get) -
                       accordionList.begin();
    const float body = accordion.GetIsOpen() ? 0 : accordion.GetHeight();
    const float hidden =
        line * static_cast<float>(accordionList.size()) + body - scrollRect->ViewRect().Size().y;
    // With lines of 100, ten entries, a body of 300 and a view of 600, hidden is 700: entry 3
    // scrolls to 300, entry 8 to 700 instead of 800. The maximum keeps the upper bound from
    // falling below 0 on a short page.
    const float target = std::clamp(line * static_cast<float>(index), 0.0F, std::max(hidden, 0.0F));
    scrollRect->StopMovement();
    // The tween below is tagged with this page, so a new tap replaces a scroll that is still
    // running instead of competing with it.
    Tweens::Kill(this);
    // The lambdas hold the content themselves and do not reach through the page.
    const Ref<engine::Node> content = createParent;
    Tweens::To<float>([content] { return content->AnchoredPosition().y; },
                      [content](const float& y) {
                          content->SetAnchoredPosition({content->AnchoredPosition().x, y});
                      },
                      target, seconds)
        .SetTarget(this);
}

} // namespace k7n::Help_Info
