#pragma once

#include "client/frame/TextUtil.h"
#include "engine/draw/Canvas.h"
#include "engine/ui/Pointer.h"

#include <string>
#include <string_view>
#include <vector>

namespace engine {
class Label;
class ScrollView;
class VerticalLayoutGroup;
} // namespace engine

namespace k7n {

class IGameManager;

/// A long text that scrolls if it has to. It is filled step by step while the loading indicator shows.
class LongTextScrollView : public engine::Component
{
    COMPONENT(LongTextScrollView)

public:
    /// From the master texts, or (when given) `text` as it is.
    Task<> SetLongText(ITextUtil* textUtil, int textId, std::string text = {}, int maxTextByStep = 500,
                       Ref<engine::CanvasGroup> canvasGroup = {});

private:
    void LayOut();

    engine::Inject<IGameManager> gameManager;
    Ref<engine::Label> longText;
    engine::Optional<engine::VerticalLayoutGroup> contentVerticalLayoutGroup;
    Ref<engine::ScrollView> scrollRect;
};

/// Labels with the numbers of their master texts, filled in one go.
class MstTextLabelList : public engine::Component
{
    COMPONENT(MstTextLabelList)

public:
    struct TextData
    {
        int TextId = 0;
        engine::Optional<engine::Label> Text;
        FIELDS(TextId, Text)
    };
    void SetText(ITextUtil* textUtil) const;

private:
    std::vector<TextData> mstTextLabelList;
    std::vector<engine::Optional<MstTextLabelList>> mstTextLabelListList;
};

/// Widens its panel for a long text.
class TextWidthAdjuster : public engine::Component
{
    COMPONENT(TextWidthAdjuster)

public:
    const std::string& Text() const;
    void SetText(std::string_view value);
    void AdjustWidth();

private:
    float minWidth = 740;
    float maxWidth = 1150;
    int characterThreshold = 30;
    Ref<engine::Label> checkTextLabel;
    Ref<engine::Node> adjustUIRectTransform;
};

/// Opens the links of a text in the browser.
class HyperLinkAssistant : public engine::Component, public engine::IPointerClick
{
    COMPONENT(HyperLinkAssistant)

public:
    void SetTextLabel(engine::Label* label) { textLabel = label; }
    void OnPointerClick(engine::PointerEvent& event) override;

private:
    engine::Optional<engine::Label> textLabel;
};

} // namespace k7n
