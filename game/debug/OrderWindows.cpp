/*
 * Fills the four windows around an order. Each Open sets labels and button handlers and calls
 * Begin last. The map hands on a spot, the list an index into Jobs(), and the team window no value
 * at all: its clicks change the team inside Orders, and its start handler merely gives the signal.
 * The result window reads an order that has ended.
 */
#include "game/debug/OrderWindows.h"

#include "client/ui/MainButton.h"
#include "client/ui/SimpleToggle.h"
#include "client/ui/icons/ItemContent.h"
#include "engine/scene/Templates.h"
#include "engine/text/Label.h"

#include <algorithm>
#include <utility>

namespace k7n::DebugMode {

REGISTER_COMPONENT(OrderMapController, DebugWindow, spotPointBtn)
REGISTER_COMPONENT(OrderListContent, engine::Component, btn, tittle, costTime, playTimes, charactersLock,
                   isNew)
REGISTER_COMPONENT(OrderListController, DebugWindow, normalOrderBtn, spOrderBtn, normalOrderBtnNewMark,
                   spOrderBtnNewMark, list, rowPrefab, noOrderMask)
REGISTER_COMPONENT(CharacterSelectContent, engine::Component, icon, charaRank, fanCount, characterDetail,
                   selectObj, selectNum)
REGISTER_COMPONENT(OrderTeamController, DebugWindow, orderName, orderInfo, playerCountText, rows, rowPrefab,
                   personPrefab, members, clearBtn, randomBtn, sortBtn, startOrderBtn)
REGISTER_COMPONENT(ResultWindowController, DebugWindow, nextPageBtn, resultWindow1, resultWindow2, orderName,
                   fans, members)

// The place

void OrderMapController::Open(Delegate<void(int spot)> onSelect)
{
    // The position of a button is its spot. The handler copies onSelect and captures no window, so
    // what it calls doesn't depend on this one.
    for (std::size_t spot = 0; spot < spotPointBtn.size(); ++spot)
        spotPointBtn[spot]->OnClick.Set(
            Closing(Lasting([onSelect, spot] { onSelect(static_cast<int>(spot)); })));
    Begin();
}

// The job

void OrderListContent::ShowData(const Orders::Job& job, Delegate<void()> onSelect)
{
    tittle->SetPlainText(job.name);
    costTime->SetText(DurationText(job.seconds));
    playTimes->SetText(PlaysText(job));
    charactersLock->SetActive(job.isSpecial);
    isNew->SetActive(job.isNew);
    btn->OnClick.Set(std::move(onSelect));
    // A special job with one play allowed is over after its first start; its row stays, without
    // the button.
    if (job.IsOver())
        btn->HideButton();
}

void OrderListController::Open(Orders& allOrders, int spot, Delegate<void(std::size_t job)> onSelect)
{
    orders = &allOrders;
    spotPoint = spot;
    callbackOnOrderSelect = std::move(onSelect);
    // Looked up once per opening. That is enough, as a job loses its mark when it is chosen, which
    // closes the window.
    const auto hasNews = [this](bool special) {
        return std::ranges::any_of(orders->JobsAt(spotPoint, special),
                                   [this](std::size_t job) { return orders->Jobs()[job].isNew; });
    };
    normalOrderBtnNewMark->SetActive(hasNews(false));
    spOrderBtnNewMark->SetActive(hasNews(true));
    normalOrderBtn->Onclick = Bind(this, [this](bool) { ShowTab(false); });
    spOrderBtn->Onclick = Bind(this, [this](bool) { ShowTab(true); });
    ShowTab(false);
    Begin();
}

void OrderListController::ShowTab(bool special)
{
    // Both tabs share one list, so the rows of the other tab have to go first.
    list->DestroyChildren();
    const auto jobs = orders->JobsAt(spotPoint, special);
    noOrderMask->SetActive(jobs.empty());
    for (const std::size_t job : jobs) {
        auto* row = engine::Instantiate(rowPrefab->GetNode(), list.Get())->Get<OrderListContent>();
        row->GetNode().SetActive(true);
        row->ShowData(orders->Jobs()[job], Closing(Bind(this, [this, job] {
                          // Just the chosen job stops being new; the others keep their marks for
                          // the next opening.
                          orders->SetSeen(job);
                          callbackOnOrderSelect(job);
                      })));
    }
}

// The team

void CharacterSelectContent::Init(const Orders::Person& person, Delegate<void()> onClick)
{
    icon->SetInfo(static_cast<CharacterId>(person.id), CharaIconType{});
    icon->SetShadow(!person.isActive);
    // Whole hundreds of fans: 1400 give 14.
    charaRank->SetText(std::to_string(person.fans / 100));
    fanCount->SetText("顧客数 " + std::to_string(person.fans));
    characterDetail->SetActive(false);
    const auto showDetail = [this](bool value) {
        return Bind(this, [this, value](CharacterId) { characterDetail->SetActive(value); });
    };
    // The icon takes three handlers: the click, then one that shows the detail and one that hides
    // it.
    icon->InitClick(Bind(this, [onClick](CharacterId) { onClick(); }), showDetail(true), showDetail(false));
}

void CharacterSelectContent::ShowSelectMark(std::size_t number)
{
    selectObj->SetActive(number > 0);
    selectNum->SetText(std::to_string(number));
}

void OrderTeamController::Open(Orders& allOrders, std::size_t job, Delegate<void()> onStart)
{
    orders = &allOrders;
    const Orders::Job& wanted = orders->Jobs()[job];
    orderName->SetPlainText(wanted.name);
    orderInfo->SetText(DurationText(wanted.seconds) + "   " + PlaysText(wanted));
    // Sending away the second of {3, 5, 9, 0} leaves {3, 0, 9, 0}: the rest keep their numbers,
    // and the next one chosen fills the gap. There may be no more icons than Orders::TeamSize.
    for (std::size_t i = 0; i < members.size(); ++i)
        members[i]->InitClick(Bind(this, [this, i](CharacterId) {
            orders->SendAway(i);
            RefreshCharactersList();
        }));
    clearBtn->OnClick.Set(Bind(this, [this] {
        orders->ClearTeam();
        RefreshCharactersList();
    }));
    randomBtn->OnClick.Set(Bind(this, [this] {
        orders->ChooseByChance();
        RefreshCharactersList();
    }));
    sortBtn->OnClick.Set(Bind(this, [this] {
        isReversed = !isReversed;
        FillRows();
    }));
    startOrderBtn->OnClick.Set(Closing(std::move(onStart)));
    FillRows();
    Begin();
}

void OrderTeamController::FillRows()
{
    constexpr const char* Colors[] = {"#FF9D9D", "#9DCAFF", "#FFF49D"};
    rows->DestroyChildren();
    people.clear();
    engine::Node* row = nullptr;
    // No person has the row -1, so the first one opens a row and `row` is set before it is used. A
    // new node comes whenever the number changes, which needs People() grouped by row.
    int shown = -1;
    for (const Orders::Person& person : orders->People()) {
        if (std::exchange(shown, person.row) != person.row) {
            row = engine::Instantiate(*rowPrefab, rows.Get());
            row->SetActive(true);
            // Turns round the order of the rows; inside a row the people stay as they are.
            if (isReversed)
                row->SetAsFirstSibling();
            engine::Color color;
            // The colors repeat after three, so row 3 gets the first again.
            engine::Color::TryParse(Colors[person.row % 3], color);
            row->GetInChildren<engine::Graphic>()->SetColor({color.r, color.g, color.b, 0.2F});
        }
        auto* content = engine::Instantiate(personPrefab->GetNode(), row)->Get<CharacterSelectContent>();
        content->GetNode().SetActive(true);
        // The handler keeps a reference into Orders. The people are filled in by its constructor
        // and not moved afterwards, so it stays valid.
        content->Init(person, Bind(this, [this, &person] {
                          orders->Choose(person);
                          RefreshCharactersList();
                      }));
        // Kept in the order of People() even when the rows are reversed, as RefreshCharactersList
        // matches the two by index.
        people.emplace_back(content);
    }
    RefreshCharactersList();
}

void OrderTeamController::RefreshCharactersList()
{
    const auto& team = orders->Team();
    // Zeros are gaps: {3, 0, 9, 0} counts 2, shown as "2 / 4".
    const auto count = team.size() - static_cast<std::size_t>(std::ranges::count(team, 0U));
    for (std::size_t i = 0; i < members.size(); ++i) {
        members[i]->GetNode().SetActive(team[i] != 0);
        if (team[i] != 0)
            members[i]->SetInfo(static_cast<CharacterId>(team[i]), CharaIconType{});
    }
    for (std::size_t i = 0; i < people.size(); ++i) {
        // The mark is the position plus one: in that team person 9 gets 3. Whoever isn't found
        // gets 0, which hides the mark.
        const auto member = std::ranges::find(team, orders->People()[i].id);
        people[i]->ShowSelectMark(member == team.end() ? 0
                                                       : static_cast<std::size_t>(member - team.begin()) + 1);
    }
    playerCountText->SetText(std::to_string(count) + " / " + std::to_string(Orders::TeamSize));
    orders->IsTeamComplete() ? startOrderBtn->ShowButton() : startOrderBtn->HideButton();
    count > 0 ? clearBtn->ShowButton() : clearBtn->HideButton();
}

/// Whoever was chosen and not sent out is free again.
void OrderTeamController::OnDestroy()
{
    // orders is empty when the window goes before Open has run. A successful start has already
    // cleared the team, so this matters to those who leave without one.
    if (orders)
        orders->ClearTeam();
    DebugWindow::OnDestroy();
}

// What they bring home

void ResultWindowController::Open(const Orders& orders, const Orders::Running& order)
{
    const Orders::Job& job = orders.Jobs()[order.job];
    orderName->SetPlainText(job.name);
    int sum = 0;
    for (std::size_t i = 0; i < members.size(); ++i) {
        members[i]->SetInfo(static_cast<CharacterId>(order.team[i]), CharaIconType{});
        // The ids run from 1 without gaps, so id - 1 is the index. For the team 1, 2, 3, 5 the sum
        // is 1000 + 1100 + 1200 + 1400 = 4700.
        sum += orders.People()[order.team[i] - 1].fans;
    }
    fans->SetText("顧客数の合計 " + std::to_string(sum));
    resultWindow2->SetActive(false);
    nextPageBtn->OnClick.Set(Bind(this, [this] {
        resultWindow1->SetActive(false);
        resultWindow2->SetActive(true);
        nextPageBtn->GetNode().SetActive(false);
    }));
    Begin();
}

} // namespace k7n::DebugMode
