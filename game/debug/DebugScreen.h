#pragma once

#include "client/frame/screens/SceneLoaderManager.h"
#include "client/net/Api.h"
#include "client/ui/PopUp.h"
#include "game/debug/DebugFields.h"
#include "schema/runtime/Enum.h"

#include <functional>
#include <map>

namespace engine {
class ScrollView;
}

namespace k7n {
class LabelReturnButton;
class SimpleToggle;
} // namespace k7n

namespace k7n::DebugMode {

/// One of the makers' screens: a column of fields and buttons, and beside them how things are and what was
/// done. `Build` makes the column:
///
///     void DebugStaminaSceneView::Build()
///     {
///         auto* count = &AddNumber("スタミナ", 100);
///         AddButton(
///             "設定", [=, this] { Send<CheatStaminaAPI>(CheatStaminaInParam{count->Unsigned()}).Forget(); },
///             [=] { return count->IsWithin(0, 255); });
///     }
class DebugScreen : public View
{
    COMPONENT_BASE(DebugScreen)

public:
    void Initialize() override;
    void AfterBind() override;
    void SetShow(bool value) override { GetNode().SetActive(value); }
    /// Shows how things are now.
    void Refresh() override;

protected:
    using Action = std::function<void()>;
    using Condition = std::function<bool()>;
    void OnDestroy() override;
    virtual void Build() = 0;
    /// How things are.
    virtual std::string Status() { return {}; }

    void AddTitle(const std::string& caption);
    engine::InputField& AddField(const std::string& caption, const std::string& text = {});
    IncrementalInputField& AddNumber(const std::string& caption, int first = 1, int step = 1);
    MultipleIncrementalInputField& AddNumbers(const std::string& caption);
    DebugChoice& AddChoice(const std::string& caption, std::vector<std::string> options);
    template <class T>
    DebugChoice& AddChoiceOf(const std::string& caption)
    {
        std::vector<std::string> names;
        for (const EnumMember& member : MembersOf(T{}))
            names.emplace_back(member.name);
        return AddChoice(caption, std::move(names));
    }
    template <class T>
    static T Chosen(const DebugChoice& choice)
    {
        return static_cast<T>(MembersOf(T{})[static_cast<std::size_t>(choice.Value())].value);
    }
    SimpleToggle& AddSwitch(const std::string& caption, bool isOn = false,
                            std::function<void(bool)> changed = {});
    /// Offers all of the cast by their names.
    DebugChoice& AddCharacterChoice(const std::string& caption);
    CharacterId ChosenCharacter(const DebugChoice& choice) const;
    MainButton& AddButton(const std::string& caption, Action action, Condition isPossible = {});
    /// It can only be pressed while it `isPossible`.
    void SetCondition(MainButton& button, Condition isPossible);
    /// What a field of this screen is called from now on.
    static void SetCaption(const engine::Component& field, const std::string& caption);
    /// Without captions of their own: buttons and fields of the screen's own templates.
    engine::Node& AddRow(const std::string& templateName,
                         const std::map<std::string, std::string>& parameters);

    void Say(std::string_view text);
    /// Says how it ended. False when it failed, of which the player has been told, and when the screen has
    /// gone meanwhile.
    Task<bool> Send(Own<ApiCall> call, IApiManager::Options options = {});
    template <class TApi, class TIn>
    Task<bool> Send(TIn request)
    {
        return Send(engine::New<TApi>(std::move(request)));
    }
    /// Asks before `action`, and offers another one if it is given.
    void Ask(const std::string& question, Action action, const std::string& otherText = {},
             Action other = {});
    virtual void Leave();

    Inject<ITable> table;
    Inject<IApiManager> apiManager;
    Inject<SceneLoaderManager> sceneLoaderManager;
    Ref<PopUpContainer> popUpContainer;

private:
    struct ConditionalButton
    {
        Ref<MainButton> button;
        Condition isPossible;
    };
    void ShowMenu(bool value);

    Ref<LabelReturnButton> labelReturnButton;
    Ref<engine::ScrollView> fields;
    Ref<engine::ScrollView> messages;
    Ref<engine::Label> statusText;
    Ref<engine::Label> messageText;
    std::vector<std::string> said;
    std::vector<ConditionalButton> conditionalButtons;
};

/// The way back. The game may have been started with this screen: then nothing lies below.
void LeaveOrGoToTitle(const engine::Component& screen);

class DebugSceneModel : public Model
{
public:
    void Initialize() override {}
};

/// Without the start option that allows them, a maker's screen stays hidden and doesn't start, whoever opens
/// it.
void RequireDebugMenu(const engine::Component& scope);

template <class TView>
class DebugViewPresenter : public Presenter<TView, DebugSceneModel>
{
public:
    explicit DebugViewPresenter(Container& scope) : Presenter<TView, DebugSceneModel>(scope) {}

protected:
    void BindToModel() override {}
    void BindToView() override {}
};

/// For views that do everything by themselves.
template <class TView>
class DebugViewScope : public MVPLifetimeScope<DebugViewPresenter<TView>, DebugSceneModel, TView>
{
    COMPONENT_BASE(DebugViewScope, MVPLifetimeScopeBase)

protected:
    void Configure(Container& builder) override
    {
        RequireDebugMenu(*this);
        MVPLifetimeScope<DebugViewPresenter<TView>, DebugSceneModel, TView>::Configure(builder);
    }
};

class DebugSceneLifeTimeScope : public DebugViewScope<DebugScreen>
{
    COMPONENT(DebugSceneLifeTimeScope)
};

} // namespace k7n::DebugMode
