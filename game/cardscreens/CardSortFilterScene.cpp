/*
 * Runs the window in which the player sets the order, the filters and a free search word for a
 * list of cards. Opening it loads the settings for the given window type and builds the three tabs
 * from them; the tabs then work on that one settings object. OK tests whether any card would
 * remain, saves, and closes; the other ways out close without saving. The result travels from the
 * window through the view to the model, which tells the screen below to refresh if something was
 * saved, and then leaves.
 */
#include "game/cardscreens/CardSortFilterScene.h"

#include "client/frame/TextUtil.h"
#include "client/frame/services/CardLists.h"
#include "client/frame/services/Cards.h"
#include "client/frame/services/EventUtil.h"
#include "client/ui/MainButton.h"
#include "client/ui/SimpleToggle.h"
#include "engine/scene/Templates.h"
#include "engine/ui/InputField.h"
#include "engine/ui/ScrollView.h"
#include "game/cardscreens/FilterToggles.h"
#include "schema/ITable.h"
#include "schema/master/CardSkills.h"
#include "schema/runtime/Enum.h"

#include <set>

namespace k7n::CardScreens {

REGISTER_COMPONENT(CardSortFilterPopUp, PopUpBase, pages, sortToggles, filterGroups, filterScroll,
                   allEventsToggle, eventEntry, freeWordInput, historyButtons, clearBtn, defaultBtn, okBtn,
                   closeBtn)
REGISTER_COMPONENT(CardSortFilterErrorPopUp)
REGISTER_COMPONENT(CardSortFilterSceneView, View, popUpContainer)
REGISTER_COMPONENT(CardSortFilterSceneLifeTimeScope, MVPLifetimeScope)

namespace {

constexpr std::size_t LongestHistory = 3;

template <class T>
bool Contains(const std::vector<T>& list, std::size_t index)
{
    // Works because toggles and groups lie in the order of their enum, so a position can be cast
    // to the enum value.
    return std::ranges::find(list, static_cast<T>(index)) != list.end();
}

/// The first letters of a long word.
std::string Shortened(const std::string& word)
{
    constexpr int longest = 5;
    int letters = 0;
    for (std::size_t i = 0; i < word.size(); ++i) {
        // Bytes of the form 10xxxxxx continue a UTF-8 character, so counting the others counts
        // characters and the cut cannot fall inside one. "abcdefg" stops at the sixth letter and
        // gives "abcde...", while "abcde" comes back whole.
        if ((static_cast<unsigned char>(word[i]) & 0xC0) != 0x80 && letters++ == longest)
            return word.substr(0, i) + "...";
    }
    return word;
}

} // namespace

// The window.

bool CardSortFilterPopUp::HasFreeWord() const
{
    return pack.SortFilterWinType == SortFilterWinType::CardList ||
           pack.SortFilterWinType == SortFilterWinType::TeamSelect ||
           pack.SortFilterWinType == SortFilterWinType::TeamLeader;
}

void CardSortFilterPopUp::Open(const CardSortFilterSceneDataPack& newPack, Delegate<void(bool)> closeAction)
{
    pack = newPack;
    onClose = std::move(closeAction);
    settings = cardLists->LoadSortFilterData(pack.SortFilterWinType);
    for (std::size_t i = 0; i < pages.size(); ++i)
        pages[i].tab->Onclick = {this, [this, i](bool) { SetToggleIndex(static_cast<int>(i)); }};
    pages[FreeWord].tab->GetNode().SetActive(HasFreeWord());
    InitSortTab();
    InitFilterTab();
    InitFreeWordTab();
    defaultBtn->OnClick.Set(Bind(this, &CardSortFilterPopUp::DefaultBtn_OnClick));
    okBtn->OnClick.Set(Bind(this, &CardSortFilterPopUp::OkBtn_OnClick));
    closeBtn->OnClick.Set(Bind(this, &CardSortFilterPopUp::CurtainCallBack));
    // The remembered tab may be one that this list lacks: index 2, the free word, becomes 1, the
    // filters.
    SetToggleIndex(HasFreeWord() ? pack.place->ToggleIndex : std::min(pack.place->ToggleIndex, 1));
    OpenWindow().Forget();
    // The position is relative to the height of the content, so it is set after `InitFilterTab`
    // has sized the blocks.
    filterScroll->SetNormalizedPosition(pack.place->VerticalNormalizedPosition, true);
}

void CardSortFilterPopUp::SetToggleIndex(int index)
{
    toggleIndex = index;
    const auto chosen = static_cast<std::size_t>(index);
    for (std::size_t i = 0; i < pages.size(); ++i)
        pages[i].window->SetActive(i == chosen);
    pages[chosen].tab->SetIsOn(true);
    // The button resets the filters and nothing else, so it is shown on that tab alone.
    defaultBtn->GetNode().SetActive(chosen == Filter);
}

void CardSortFilterPopUp::InitSortTab()
{
    for (std::size_t i = 0; i < sortToggles.size(); ++i) {
        const auto& toggle = sortToggles[i];
        toggle->GetNode().SetActive(!Contains(pack.HideSortList, i));
        toggle->SetEnabled(!Contains(pack.DisableSortList, i));
        toggle->Onclick = {this, [this, i](bool) { settings->sortType = static_cast<std::int32_t>(i); }};
    }
    // The stored order serves as an index, so it must be smaller than the number of toggles.
    const auto chosen = static_cast<std::size_t>(settings->sortType);
    sortToggles[chosen]->SetIsOn(true);
}

std::vector<std::int32_t> CardSortFilterPopUp::CodesOf(FilterType type) const
{
    // Many effects can share a category. The set drops the repeats and puts the codes in ascending
    // order.
    std::set<std::int32_t> codes;
    if (type == FilterType::SpSkillType) {
        for (const EnumMember& member : MembersOf(SpSkillCategoryCode{}))
            codes.insert(static_cast<std::int32_t>(member.value));
    } else if (type == FilterType::AutoSkillType) {
        for (const MstAutoSkillEffect& effect : table->MstAutoSkillEffectTable->All()) {
            for (const AutoSkillCategoryCode code : effect.AutoSkillCategoryCodeList)
                codes.insert(static_cast<std::int32_t>(code));
        }
    }
    // Code 0 gets no toggle. Filter types without categories return an empty list, which tells
    // `InitFilterTab` to use the toggles already in the group.
    codes.erase(0);
    return {codes.begin(), codes.end()};
}

void CardSortFilterPopUp::InitFilterTab()
{
    for (std::size_t i = 0; i < filterGroups.size(); ++i) {
        const FilterGroup& group = filterGroups[i];
        const auto type = static_cast<FilterType>(i);
        group.block->SetActive(!Contains(pack.HideFilterList, i));

        std::vector<FilterToggle> options;
        const auto codes = CodesOf(type);
        if (codes.empty()) {
            // The size is read before the toggle is added, so the codes follow the order of the
            // children: 1 for the first, 2 for the second.
            for (SimpleToggle* toggle : group.options->AllInChildren<SimpleToggle>(true))
                options.push_back({toggle, static_cast<std::int32_t>(options.size()) + 1});
        }
        for (const std::int32_t code : codes) {
            const Ref<SimpleToggle> first = group.options->GetInChildren<SimpleToggle>(true);
            // The first toggle serves the first code and is the pattern for the rest, so a group
            // with codes needs at least one toggle in it.
            SimpleToggle* toggle = options.empty() ? first.Get() : engine::Instantiate(first, group.options);
            const std::string_view name =
                type == FilterType::SpSkillType
                    ? cardUtil->SpSkillCategoryCodeName(static_cast<SpSkillCategoryCode>(code))
                    : cardUtil->AutoSkillCategoryCodeName(static_cast<AutoSkillCategoryCode>(code));
            toggle->OnText()->SetText(name);
            toggle->OffText()->SetText(name);
            options.push_back({toggle, code});
        }
        constexpr std::size_t columns = 5;
        constexpr float lineHeight = 68;
        // Rounds up to full lines: 11 options make (11 + 4) / 5 = 3 lines, and the block becomes
        // 20 + 3 * 68 = 224 high.
        const std::size_t lines = (options.size() + columns - 1) / columns;
        group.block->SetHeight(20 + lineHeight * static_cast<float>(lines));

        InitFilter(group.all, options, type, settings);
        SetFilterToggle(group.all, options, settings->filterList[i].filterList);
        // The saved choice is put on the toggles first, so a disabled group still has it but can't
        // be changed by hand.
        if (Contains(pack.DisableFilterList, i)) {
            group.all->SetEnabled(false);
            for (const FilterToggle& option : options)
                option.toggle->SetEnabled(false);
        }
    }
    // Has to follow the loop, because it adds to the height that the loop gave the `EventUp`
    // block.
    InitEvents();
}

void CardSortFilterPopUp::InitEvents()
{
    EventToggles entries;
    for (const auto& event : eventUtil->GetRunningEvents()) {
        auto* entry = engine::Instantiate(eventEntry, eventEntry->GetNode().Parent());
        entry->SetData(event);
        entries.emplace_back(entry);
    }
    InitEventsFilter(allEventsToggle, entries, settings);
    SetEventsFilterToggle(allEventsToggle, entries, settings->EventsFilter.filterEventIdList);
    // With one event there is nothing to choose.
    constexpr float bannerHeight = 98;
    engine::Node& events = *eventEntry->GetNode().Parent();
    events.SetActive(entries.size() > 1);
    if (entries.size() > 1) {
        const auto& block = filterGroups[static_cast<std::size_t>(FilterType::EventUp)].block;
        // With one line of options, 88 grows to 186. Without several events the block keeps its
        // height.
        block->SetHeight(block->Size().y + bannerHeight);
    }
}

void CardSortFilterPopUp::InitFreeWordTab()
{
    acceptedWord = settings->freeWordFilter;
    freeWordInput->SetText(acceptedWord);
    // Only the button empties it. Who has changed nothing hears nothing.
    freeWordInput->onEndEdit.Add(Bind(this, [this](const std::string& word) {
        // A true result rejects the word, and the field falls back to the last accepted one. An
        // unchanged word skips the check.
        if (word != acceptedWord && textUtil->CheckAlertWords({&word, 1}, TextType::FreeWord))
            freeWordInput->SetText(acceptedWord);
        else
            acceptedWord = word;
    }));
    clearBtn->OnClick.Set(Bind(this, [this] {
        // Cleared together with the field; otherwise the next rejected word would bring the old
        // one back.
        acceptedWord.clear();
        freeWordInput->SetText("");
    }));
    history = cardLists->LoadFreeWordHistoryData();
    for (std::size_t i = 0; i < historyButtons.size(); ++i) {
        historyButtons[i]->GetNode().SetActive(i < history.size());
        if (i >= history.size())
            continue;
        // Just the label is shortened. The handler below holds its own copy of the full word and
        // puts that into the field.
        historyButtons[i]->Text()->SetPlainText(Shortened(history[i]));
        historyButtons[i]->OnClick.Set(Bind(this, [this, word = history[i]] {
            acceptedWord = word;
            freeWordInput->SetText(word);
        }));
    }
}

void CardSortFilterPopUp::AddFreeWordToHistory()
{
    const std::string& word = settings->freeWordFilter;
    // A word already in the history keeps its place; using it again does not make it newer.
    if (word.empty() || std::ranges::find(history, word) != history.end())
        return;
    // The oldest word is at the front: with a, b and c stored, adding d leaves b, c and d.
    if (history.size() >= LongestHistory)
        history.pop_front();
    history.push_back(word);
    cardLists->SaveFreeWordHistoryData(history);
}

void CardSortFilterPopUp::DefaultBtn_OnClick()
{
    for (const FilterGroup& group : filterGroups) {
        // Groups hidden for this list are skipped, so their stored conditions stay as they are.
        if (!group.block->IsActiveSelf())
            continue;
        group.all->SetIsOn(true);
        // The handler is called by hand after the mark is set, so that the reset takes the same
        // path as a tap on the toggle.
        group.all->Onclick(true);
    }
}

void CardSortFilterPopUp::OkBtn_OnClick()
{
    // Without the tab the word is emptied, so that no word the player can't see takes part in the
    // filtering.
    settings->freeWordFilter = HasFreeWord() ? freeWordInput->Text() : std::string();
    // Tested before anything is stored. If no card is left, the error opens on top, and this
    // window stays with the choices as they are.
    if (cardLists->CheckSortAndFilterEmpty(*settings)) {
        GetController()->CreatePopup<CardSortFilterErrorPopUp>()->Open({});
        return;
    }
    AddFreeWordToHistory();
    cardLists->SaveSortFilterData(*settings, pack.SortFilterWinType);
    Close(true);
}

void CardSortFilterPopUp::Close(bool isSaved)
{
    // The tab and scroll position are remembered on cancelling too, so they do not depend on
    // `isSaved`.
    pack.place->ToggleIndex = toggleIndex;
    pack.place->VerticalNormalizedPosition = filterScroll->NormalizedPosition().y;
    // The callback takes copies of the delegate and the flag, so it doesn't reach back into the
    // window while that is leaving.
    Leave(Lasting([onClose = onClose, isSaved] { onClose(isSaved); })).Forget();
}

// The screen.

void CardSortFilterSceneModel::AfterBind()
{
    OpenSortFilterWin(sceneDataPack->GetData<CardSortFilterSceneDataPack>());
    Model::AfterBind();
}

void CardSortFilterSceneModel::Close(bool isSaved)
{
    // The cast gives null if the screen below keeps no such list; the window then just leaves.
    auto* list = dynamic_cast<ICardSortFilterUpdater*>(ScreenBelow().Get());
    // Runs before leaving starts, so the list below is already asked to refresh by then. After a
    // cancel it is left untouched.
    if (list && isSaved)
        list->SortFilterUpdate();
    LeaveScreen().Forget();
}

void CardSortFilterSceneView::OpenSortFilterWin(const CardSortFilterSceneDataPack& pack)
{
    popUpContainer->CreatePopup<CardSortFilterPopUp>()->Open(
        pack, Bind(this, [this](bool isSaved) { CloseAction(isSaved); }));
}

} // namespace k7n::CardScreens
