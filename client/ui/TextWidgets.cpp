/*
 * Small helpers around text labels: one fills a long text in steps and lets it scroll past a
 * certain length, one fills whole lists of labels by text number, one picks a panel width by text
 * length, and one opens a tapped link. They work independently of each other.
 */
#include "client/ui/TextWidgets.h"

#include "client/frame/screens/GameManager.h"
#include "engine/device/Phone.h"
#include "engine/device/System.h"
#include "engine/draw/Canvas.h"
#include "engine/text/Label.h"
#include "engine/text/Utf.h"
#include "engine/ui/Layout.h"
#include "engine/ui/ScrollView.h"

#include <optional>

namespace k7n {

using engine::ScrollView;

REGISTER_COMPONENT(LongTextScrollView, Component, longText, contentVerticalLayoutGroup, scrollRect)
REGISTER_COMPONENT(MstTextLabelList, Component, mstTextLabelList, mstTextLabelListList)
REGISTER_COMPONENT(TextWidthAdjuster, Component, minWidth, maxWidth, characterThreshold, checkTextLabel,
                   adjustUIRectTransform)
REGISTER_COMPONENT(HyperLinkAssistant, Component, textLabel)

// LongTextScrollView

Task<> LongTextScrollView::SetLongText(ITextUtil* textUtil, int textId, std::string text, int maxTextByStep,
                                       Ref<engine::CanvasGroup> canvasGroup)
{
    if (canvasGroup)
        canvasGroup->SetAlpha(0);
    scrollRect->vertical = false;
    {
        // Lives just as long as this block, so the indicator is gone before the text is made
        // visible.
        std::optional<LoadingIndicator> indicator;
        if (gameManager) // Screens that are opened by themselves have none.
            indicator.emplace(*gameManager);
        try {
            if (!text.empty())
                co_await textUtil->SetLabelLongText(longText, std::move(text), maxTextByStep);
            else if (textId != 0)
                co_await textUtil->SetLabelLongText(longText, textId, maxTextByStep);
        } catch (const engine::OperationCanceled&) {
            // What is there by now can be read.
        }
        // Also reached after a cancel, and when neither a text nor a number is given and the label
        // keeps what it had.
        LayOut();
    }
    if (canvasGroup)
        canvasGroup->SetAlpha(1);
}

void LongTextScrollView::LayOut()
{
    constexpr int LinesThatFit = 12;
    if (contentVerticalLayoutGroup)
        contentVerticalLayoutGroup->SetControl(true, true);
    // The lines are counted after the rebuild, so that the count goes by the current layout. 12
    // lines stay fixed, 13 scroll.
    RebuildLayout(*scrollRect->content);
    const bool isLong = longText->LineCount() > LinesThatFit;
    scrollRect->movementType = isLong ? ScrollView::MovementType::Elastic : ScrollView::MovementType::Clamped;
    scrollRect->vertical = isLong;
    scrollRect->SetNormalizedPosition(1, true);
}

void MstTextLabelList::SetText(ITextUtil* textUtil) const
{
    // Goes down into nested lists, so a list must not contain itself, directly or through others.
    for (const auto& list : mstTextLabelListList) {
        if (list)
            list->SetText(textUtil);
    }
    for (const auto& data : mstTextLabelList) {
        if (data.Text)
            textUtil->SetLabelText(data.Text, data.TextId);
    }
}

// TextWidthAdjuster

const std::string& TextWidthAdjuster::Text() const
{
    return checkTextLabel->Text();
}

void TextWidthAdjuster::SetText(std::string_view value)
{
    checkTextLabel->SetText(value);
    AdjustWidth();
}

void TextWidthAdjuster::AdjustWidth()
{
    // Counted in UTF-16 units, so an emoji outside the basic plane counts as two. With the default
    // threshold, 30 units stay narrow and 31 turn wide.
    const bool isLong = engine::Utf16Length(checkTextLabel->Text()) > characterThreshold;
    adjustUIRectTransform->SetSizeDelta({isLong ? maxWidth : minWidth, adjustUIRectTransform->SizeDelta().y});
}

void HyperLinkAssistant::OnPointerClick(engine::PointerEvent& event)
{
    // Without a label, or without a link at that point, the string is empty and nothing opens.
    const std::string link =
        textLabel ? textLabel->LinkAt(ScreenToLocal(textLabel->GetNode(), event.position)) : std::string();
    if (!link.empty())
        engine::Phone::Get().system->OpenUrl(link);
}

} // namespace k7n
