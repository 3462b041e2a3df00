#pragma once

#include "client/frame/IconData.h"
#include "client/ui/LatePicture.h"
#include "client/ui/lists/PageList.h"

namespace engine {
class Graphic;
}

namespace k7n {
class ICharacterUtil;
class IEventUtil;
class ITable;
class ITextUtil;
class IUserData;
class IVibrationUtil;
class MainButton;
class SimpleToggle;
struct MstPuzzleMap;
} // namespace k7n

/// The puzzle's maps. Each is the terminal of a character, or of an event.
namespace k7n::PuzzleMap {

using Terminal = Own<PuzzleMapData>;

/// A terminal on the film.
class PuzzleMapTerminalContent : public LoopContentBase<Terminal>
{
    COMPONENT(PuzzleMapTerminalContent)

public:
    void Init(const Callbacks& actions) override;
    void ShowData();
    /// The others lie in the light of the chosen one.
    void SetOverlayColor(const engine::Color& color);

private:
    Inject<ITable> table;
    Inject<ICharacterUtil> characterUtil;
    Ref<engine::Image> icon;
    Ref<MainButton> iconBtn;
    Ref<engine::Graphic> bannerUI; ///< Has the character's colour.
    Ref<engine::Node> glowObj;     ///< Of the chosen one.
    Ref<engine::Graphic> overlayBannerUI;
    Own<engine::Sprite> defaultIcon;
    LatePicture picture;
};

/// The film with all terminals, which runs over a reel. The one on which it comes to rest is the chosen one;
/// a department's button runs it to the first of its members.
class PuzzleMapTerminalContentsLoop : public StaggeredPageContentLoopHorizontal<Terminal>
{
    COMPONENT(PuzzleMapTerminalContentsLoop)

public:
    using Base = StaggeredPageContentLoopHorizontal<Terminal>;
    /// `isNextPage`: it lies behind the one before.
    using OnSelect = Delegate<void(const Terminal&, bool isNextPage)>;

    void Init(OnSelect onSelect);
    void RefreshInfoList(std::vector<Terminal> terminals) override;
    /// The first one to be shown.
    Task<> SetTerminal(PuzzleMapId id);
    Task<> ChangePage(int page, bool immediately = false) override;
    void ChangeToLeftPage() { Step(-1); }
    void ChangeToRightPage() { Step(1); }

protected:
    void ContentSetInfo(Content& item, const Terminal&) override;
    void CheckAllowToScroll() override;
    void AdjustALLContent() override;
    void OnChangePage() override;
    void OnChangePageFinished() override;

private:
    void Step(int way);
    void SelectTerminal(const Terminal& terminal, bool isNextPage);
    void Mark(const PuzzleMapData* chosen);
    int PageOf(PuzzleMapId id) const;
    const Terminal& Shown() const { return infoList[static_cast<std::size_t>(PageToIndex(ShownPage()))]; }

    // Departments. What belongs to an event is that of code 0.
    void SetUpToggles();
    Task<> JumpToGroup(CharacterGroupCode code);
    CharacterGroupCode GroupOf(const PuzzleMapData& terminal) const;
    const MstPuzzleMap* RowOf(const PuzzleMapData& terminal) const;
    engine::Color ColorOf(const PuzzleMapData& terminal) const;

    Inject<IUserData> userData;
    Inject<ITable> table;
    Inject<ICharacterUtil> characterUtil;
    Inject<IVibrationUtil> vibrationUtil;
    Inject<IEventUtil> eventUtil;
    Inject<ITextUtil> textUtil;
    std::vector<Ref<SimpleToggle>> affiliationToggles; ///< That of events, then one for each department.
    Ref<engine::Node> film;
    float reelRadius = 5200; ///< The film bends over it.
    float holeDistance = 48;

    OnSelect onPuzzleMapSelect;
    engine::Color overlayColor;
    int currentPage = 0; ///< That of the chosen terminal.
    bool isAlreadySetInitialChara = false;
    bool shouldPlayAdjustSe = true;
    engine::Vec2 filmPlace;
};

} // namespace k7n::PuzzleMap
