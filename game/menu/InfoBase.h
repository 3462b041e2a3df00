#pragma once

#include "client/ui/PopUp.h"
#include "game/menu/HelpInfoData.h"

namespace engine {
class CanvasGroup;
class Label;
class ScrollView;
} // namespace engine

namespace k7n {
class GachaHistoryFoldingParent;
class ITextUtil;
class MainButton;
} // namespace k7n

/// What the help screen and the windows of help buttons share.
namespace k7n::Help_Info {

/// An entry of the help. Its title unfolds words, pictures and tables.
class AccordionContentForHelp : public engine::Component
{
    COMPONENT(AccordionContentForHelp)

public:
    static constexpr float SLIDEANIMATION_TIME = 0.15F;

    /// Tells that it is about to open, or to close.
    Delegate<void(AccordionContentForHelp&)> OnToggle;

    /// Ends once the body is complete, and folded.
    Task<> Initializer(InfoContentData info);
    void Open();
    void Close();
    /// It is open from now on.
    void NotTap();
    /// How high the body is when it is open.
    float GetHeight() const { return folderHeight; }
    bool GetIsOpen() const { return OpenFold; }

private:
    void Toggle(bool isOpen);
    void ShowState();
    void MeasureBody();
    void AddText(std::string_view text);
    Task<> AddImage(std::string fileName);
    void AddTable(std::string_view text);

    Inject<ITextUtil> textUtil;
    Ref<engine::Label> title;
    Ref<GachaHistoryFoldingParent> foldingRect;     ///< What opens and closes.
    Ref<engine::Node> body;                         ///< All that is in there, as high as it needs to be.
    Ref<engine::Node> parts;                        ///< The words, pictures and tables among it.
    std::vector<Ref<engine::Node>> baseContentList; ///< One of each.
    std::vector<Ref<MainButton>> arrow;             ///< The title, and the sign at the foot of the body.
    Ref<engine::Node> openArrow;                    ///< The sign beside the title.
    Ref<engine::Node> openLight;                    ///< How an open one looks.
    float folderHeight = 0;
    bool OpenFold = false;
    bool isFixed = false;
};

/// A page of entries, of which one at a time is open.
class InfoBase : public PopUpBase
{
    COMPONENT_BASE(InfoBase)

protected:
    static constexpr float FADE_ANIMATION_TIME = 0.15F;

    /// Builds them one after another. Hidden until the caller shows them.
    Task<> CreateAccordions(std::vector<InfoContentData> entries, CancellationToken token);
    void ClearView();
    void ShowMainView();
    /// From the top.
    void ResetScroll();

    Ref<AccordionContentForHelp> base_accordionContent;
    Ref<engine::CanvasGroup> mainViewCanvasGroup;
    Ref<engine::ScrollView> scrollRect;
    Ref<engine::Node> createParent;
    std::vector<Ref<AccordionContentForHelp>> accordionList;

private:
    void OnToggle(AccordionContentForHelp& accordion);
    void ScrollTo(const AccordionContentForHelp& accordion);
};

} // namespace k7n::Help_Info
