/*
 * Carries what the debug screens share: rows made from templates, a status text, buttons that
 * depend on conditions, a log of messages and the sending of API calls. Initialize lets the
 * derived Build fill the column; AfterBind then hides a menu lying below and does the first
 * Refresh. From then on changed fields, choices and switches, and each new message, lead back to
 * Refresh, which asks Status and all button conditions anew.
 */
#include "game/debug/DebugScreen.h"

#include "client/frame/HistoryManager.h"
#include "client/frame/SceneLoader.h"
#include "client/frame/Settings.h"
#include "client/frame/UtilText.h"
#include "client/ui/Buttons.h"
#include "client/ui/MainButton.h"
#include "client/ui/SimpleToggle.h"
#include "engine/core/DateTime.h"
#include "engine/scene/Templates.h"
#include "engine/text/Label.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Layout.h"
#include "engine/ui/ScrollView.h"
#include "game/debug/DebugWindow.h"
#include "schema/ITable.h"
#include "schema/master/Characters.h"

#include <utility>

namespace k7n::DebugMode {

COMPONENT_FIELDS(DebugScreen, View, popUpContainer, labelReturnButton, fields, messages, statusText,
                 messageText)
REGISTER_COMPONENT(DebugSceneLifeTimeScope, MVPLifetimeScopeBase)

void RequireDebugMenu(const engine::Component& scope)
{
    if (Settings::Get().hasDebugMenu)
        return;
    // Comes before the throw, which ends the scope's Configure before its base class has
    // registered anything.
    scope.GetNode().SetActive(false);
    throw std::logic_error("the makers' screens need the start option --debug");
}

void LeaveOrGoToTitle(const engine::Component& screen)
{
    if (HistoryManager::IsFirstTimeScene())
        SceneLoader::Instance->LoadSceneAsync("TitleScene", LoadSceneMode::Single).Forget();
    else
        HistoryManager::Leave(screen).Forget();
}

void DebugScreen::Initialize()
{
    labelReturnButton->SetCallBack(Bind(this, &DebugScreen::Leave));
    messages->content->Get<engine::VerticalLayoutGroup>()->SetControl(true, true);
    Build();
}

void DebugScreen::AfterBind()
{
    ShowMenu(false);
    Refresh();
}

void DebugScreen::OnDestroy()
{
    ShowMenu(true);
    View::OnDestroy();
}

/// Its fields would lie over the models of this screen.
void DebugScreen::ShowMenu(bool value)
{
    // The cast fits only the presenter of a plain DebugScreen view. With nothing below, or a
    // screen with another presenter, it gives null and nothing is shown or hidden.
    if (auto* menu = dynamic_cast<DebugViewPresenter<DebugScreen>*>(ScreenBelow().Get()))
        menu->SetShow(value);
}

void DebugScreen::Leave()
{
    LeaveOrGoToTitle(*this);
}

// What it shows

void DebugScreen::Refresh()
{
    statusText->SetPlainText(Status());
    // Buttons added without a condition aren't in this list and are left as they are.
    for (const auto& [button, isPossible] : conditionalButtons) {
        if (isPossible())
            button->ShowButton();
        else
            button->HideButton();
    }
}

// Puts the newest message on top. It ends in Refresh, so neither Status nor a condition may call
// it, or the two would call each other without end.
void DebugScreen::Say(std::string_view text)
{
    constexpr std::size_t MostMessages = 30;
    said.insert(said.begin(), engine::DateTime::LocalNow().Format("HH:mm:ss") + "  " + std::string(text));
    // The minimum keeps resize from filling a short list with empty messages: 3 stay 3, while 31
    // become 30.
    said.resize(std::min(said.size(), MostMessages));
    std::string all;
    for (const std::string& message : said)
        all += message + "\n";
    messageText->SetPlainText(all);
    Refresh();
}

Task<bool> DebugScreen::Send(Own<ApiCall> call, IApiManager::Options options)
{
    // Copied now, because the call is moved away below and its name is needed after the answer.
    const std::string name(call->Name());
    // The screen may be destroyed while the answer is awaited. This reference is checked before
    // Say touches any member.
    const Ref<DebugScreen> self = this;
    const bool isDone = static_cast<bool>(co_await apiManager->Send(std::move(call), options));
    if (!self)
        co_return false;
    Say(name + (isDone ? " : OK" : " : 失敗"));
    co_return isDone;
}

void DebugScreen::Ask(const std::string& question, Action action, const std::string& otherText, Action other)
{
    // Without `other` an empty Delegate is passed on; one wrapped around an empty std::function
    // would throw when called.
    popUpContainer->CreatePopup<DebugUnlockConfirmPopUp>()->Open(
        Bind(this, std::move(action)), question,
        other ? Delegate<void()>(this, std::move(other)) : Delegate<void()>(), otherText);
}

// What it asks for

engine::Node& DebugScreen::AddRow(const std::string& templateName,
                                  const std::map<std::string, std::string>& parameters)
{
    return *engine::Instantiate(templateName, fields->content.Get(), parameters);
}

void DebugScreen::AddTitle(const std::string& caption)
{
    AddRow("debugTitle", {{"text", caption}});
}

engine::InputField& DebugScreen::AddField(const std::string& caption, const std::string& text)
{
    auto& field = *AddRow("debugField", {{"caption", caption}}).GetInChildren<engine::InputField>();
    // The text is set before the listener is added, so a row made in Build doesn't call Refresh
    // while later rows are still missing. The other Add methods keep the same order.
    field.SetText(text);
    field.onValueChanged.Add(Bind(this, [this](const std::string&) { Refresh(); }));
    return field;
}

IncrementalInputField& DebugScreen::AddNumber(const std::string& caption, int first, int step)
{
    auto& field = *AddRow("debugNumber", {{"caption", caption}}).Get<IncrementalInputField>();
    field.SetFirstValue(first);
    field.StepValue = step;
    // This assigns and doesn't add, so a screen that assigns its own handler afterwards loses the
    // Refresh.
    field.onValueChanged = Bind(this, [this] { Refresh(); });
    return field;
}

MultipleIncrementalInputField& DebugScreen::AddNumbers(const std::string& caption)
{
    auto& field = *AddRow("debugNumbers", {{"caption", caption}}).Get<MultipleIncrementalInputField>();
    field.SetFirstValues({MultipleIncrementalInputField::MinValue});
    field.onValueChanged = Bind(this, [this] { Refresh(); });
    return field;
}

DebugChoice& DebugScreen::AddChoice(const std::string& caption, std::vector<std::string> options)
{
    auto& choice = *AddRow("debugChoice", {{"caption", caption}}).Get<DebugChoice>();
    choice.SetOptions(std::move(options));
    choice.onValueChanged = Bind(this, [this] { Refresh(); });
    return choice;
}

DebugChoice& DebugScreen::AddCharacterChoice(const std::string& caption)
{
    std::vector<std::string> names;
    // Every row is taken in table order and none is skipped, because ChosenCharacter uses the
    // position in the dropdown as the index into the same table.
    for (const MstCharacter& row : table->MstCharacterTable->All())
        names.push_back(row.CharacterNameJpn);
    return AddChoice(caption, std::move(names));
}

CharacterId DebugScreen::ChosenCharacter(const DebugChoice& choice) const
{
    // Works only for a choice made by AddCharacterChoice. The index isn't checked against the
    // table.
    return table->MstCharacterTable->All()[static_cast<std::size_t>(choice.Value())].CharacterId;
}

SimpleToggle& DebugScreen::AddSwitch(const std::string& caption, bool isOn, std::function<void(bool)> changed)
{
    auto& toggle = *AddRow("debugSwitch", {{"caption", caption}}).GetInChildren<SimpleToggle>();
    toggle.SetIsOn(isOn);
    // The change is made first, so that Status and the conditions already see it in the Refresh.
    toggle.Onclick = Bind(this, [this, changed = std::move(changed)](bool value) {
        if (changed)
            changed(value);
        Refresh();
    });
    return toggle;
}

MainButton& DebugScreen::AddButton(const std::string& caption, Action action, Condition isPossible)
{
    auto& button = *AddRow("debugButton", {{"caption", caption}}).GetInChildren<MainButton>();
    button.OnClick.Set(Bind(this, std::move(action)));
    if (isPossible)
        SetCondition(button, std::move(isPossible));
    return button;
}

void DebugScreen::SetCondition(MainButton& button, Condition isPossible)
{
    // The condition isn't asked here but at the next Refresh, and then at each one, so it should
    // be quick and change nothing. If a button is given two conditions, both are asked and the
    // later one decides.
    button.forceSwitchShownStatusOnEnabled = false;
    conditionalButtons.push_back({&button, std::move(isPossible)});
}

void DebugScreen::SetCaption(const engine::Component& field, const std::string& caption)
{
    // The field's template needs a node named "Caption" with a Label, somewhere below the field's
    // own node.
    field.GetNode().FindDeep("Caption")->Get<engine::Label>()->SetPlainText(caption);
}

} // namespace k7n::DebugMode
