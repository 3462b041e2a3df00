/*
 * Declares the help screen as a list of sections, its rows, and a view that inherits the page of
 * entries from InfoBase. A row reports a tap to the list, the list decides whether the section has
 * changed, and only then tells the view. Model and presenter pass nothing on, since the view reads
 * the help's fixed data directly.
 */
#pragma once

#include "client/ui/lists/PageList.h"
#include "game/menu/InfoBase.h"

namespace k7n {
class DefaultCanvasFadeController;
class IGameManager;
class IMusicUtil;
class LabelReturnButton;
class SimpleToggle;
} // namespace k7n

/// The help: its sections on the left, the entries of one of them beside it.
namespace k7n::Help_Info {

class HelpMenuContent : public LoopContentBase<HelpMenuInfo>
{
    COMPONENT(HelpMenuContent)

public:
    void Init(const Callbacks& funcList) override;
    // Besides the words and icons this sets the toggle, so it has to run again whenever the
    // selection changes.
    void ShowData(const HelpMenuInfo& menuInfo, bool isSelected);

private:
    Inject<ITextUtil> textUtil;
    // All of them get the same name, just as all the icons get the same picture.
    std::vector<Ref<engine::Label>> storeNames;
    std::vector<Ref<engine::Image>> icons;
    Ref<SimpleToggle> menu;
};

/// Towards its foot it turns away, like a wheel.
class HelpMenuContentLoop : public BasicPageContentLoopVertical<HelpMenuInfo>
{
    COMPONENT(HelpMenuContentLoop)

public:
    void SetUp(std::vector<HelpMenuInfo> menu, Delegate<void(const HelpMenuInfo&)> onSelect);

protected:
    void ContentSetInfo(Content& item, const HelpMenuInfo& info) override;
    void AdjustOneContent(LoopContent& item) override;

private:
    // Serves both the taps and the first selection made by SetUp.
    void Select(const HelpMenuInfo& info);

    Delegate<void(const HelpMenuInfo&)> onSelect;
    // No section is chosen yet, so the first one selected counts as new and gets loaded.
    ViewType selected = ViewType::None;
};

class HelpSceneView : public InfoBase
{
    COMPONENT(HelpSceneView)

public:
    void Initialize() override;
    void AfterBind() override;

private:
    /// Shows another section.
    Task<> AccordionProcess(ViewType section);

    Inject<IGameManager> gameManager;
    Inject<IMusicUtil> musicUtil;
    Ref<HelpMenuContentLoop> helpMenuContentLoop;
    Ref<DefaultCanvasFadeController> fadeController;
    Ref<LabelReturnButton> labelReturnButton;
};

// Has no data to hold; it is there because the lifetime scope asks for a model type.
class HelpSceneModel : public Model
{
public:
    void Initialize() override {}
};
class HelpScenePresenter : public Presenter<HelpSceneView, HelpSceneModel>
{
public:
    explicit HelpScenePresenter(Container& scope) : Presenter(scope) {}

protected:
    void BindToModel() override {}
    void BindToView() override {}
};
class HelpSceneLifeTimeScope : public MVPLifetimeScope<HelpScenePresenter, HelpSceneModel, HelpSceneView>
{
    COMPONENT(HelpSceneLifeTimeScope)
};

} // namespace k7n::Help_Info
