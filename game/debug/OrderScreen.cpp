/*
 * Runs a screen with places at which teams are out on jobs. The state lives in the shared Orders;
 * the controller remembers just the selected place and what it has drawn last, and Refresh redraws
 * from there. Starting leads through three windows whose callbacks end in Orders::Start. Update
 * looks once per second for an order whose time is up, ends it and opens its result.
 */
#include "client/frame/Feature.h"
#include "client/frame/TimeManager.h"
#include "client/models/SkeletalController.h"
#include "client/models/SkeletalManager.h"
#include "client/ui/Buttons.h"
#include "client/ui/MainButton.h"
#include "engine/text/Label.h"
#include "engine/ui/Slider.h"
#include "game/debug/DebugScreen.h"
#include "game/debug/OrderWindows.h"
#include "schema/ITable.h"
#include "schema/master/Characters.h"

#include <utility>

namespace k7n::DebugMode {

/// One of the three jobs that can be under way.
class OrderSlot : public engine::Component
{
    COMPONENT(OrderSlot)

public:
    Delegate<void()> onSelect;

    void Show(const Orders& orders, std::size_t place, double now, bool isChosen)
    {
        // An empty team marks a free place. Its job is then the default 0, which would name the
        // first job of the list, so the fields are blanked instead.
        const Orders::Running& order = orders.At(place);
        const bool isFree = order.team.empty();
        orderTitle->SetPlainText(isFree ? "空き" : orders.Jobs()[order.job].name);
        orderSlider->SetValue(isFree ? 0 : static_cast<float>(orders.Progress(place, now)));
        orderRemainTime->SetText(isFree ? "" : RemainingText(orders.SecondsLeft(place, now)));
        chosen->SetActive(isChosen);
    }

protected:
    void Awake() override
    {
        // onSelect is read at the click, so the owner may set it after Awake.
        button->OnClick.Set(Bind(this, [this] { onSelect(); }));
    }

private:
    Ref<MainButton> button;
    Ref<engine::Label> orderTitle;
    Ref<engine::Slider> orderSlider;
    Ref<engine::Label> orderRemainTime;
    Ref<engine::Node> chosen;
};
REGISTER_COMPONENT(OrderSlot, engine::Component, button, orderTitle, orderSlider, orderRemainTime, chosen)

/// Tries out whether sending teams out for jobs is any fun: a place, a job, four people, and the wait.
class OrderTopController : public View, public engine::IUpdate
{
    COMPONENT(OrderTopController)

public:
    void Initialize() override;
    void AfterBind() override { Select(0); }
    void Refresh() override;
    void Update() override;

private:
    // Orders works with differences between such values, so the date is arbitrary, but starting
    // and asking must use the same one.
    static double Now()
    {
        return (TimeManager::GetActualServerTime() - engine::DateTime::FromDate(2020, 1, 1)).TotalSeconds();
    }
    void Select(std::size_t place);
    void ChooseOrder();
    void OrderRetire();
    void OrderEnd(std::size_t place);
    Task<> ShowTeam(CancellationToken token);

    Inject<ITable> table;
    Inject<Orders> orders;
    Ref<PopUpContainer> popUpContainer;
    Ref<LabelReturnButton> labelReturnButton;
    // The index is the place in Orders, so there may be no more slots than Orders::Places; At
    // would throw.
    std::vector<Ref<OrderSlot>> slots;
    std::vector<Ref<engine::Node>> places; ///< Where the small characters of the chosen job stand.
    Ref<engine::Node> emptyText;
    Ref<MainButton> orderBtn;
    Ref<MainButton> endBtn;
    Ref<MainButton> stopBtn;
    std::size_t current = 0;
    std::int64_t shownAt = 0; ///< The second.
    // The team that ShowTeam was last called for. It starts empty like a free place, so nothing is
    // loaded until somebody is out.
    std::vector<std::uint32_t> shownTeam;
    std::vector<Ref<SkeletalController>> team;
    engine::CancellationSource loading;
};
REGISTER_COMPONENT(OrderTopController, View, popUpContainer, labelReturnButton, slots, places, emptyText,
                   orderBtn, endBtn, stopBtn)

class OrderPrototypeSceneLifeTimeScope : public DebugViewScope<OrderTopController>
{
    COMPONENT(OrderPrototypeSceneLifeTimeScope)
};
REGISTER_COMPONENT(OrderPrototypeSceneLifeTimeScope, MVPLifetimeScopeBase)

void OrderTopController::Initialize()
{
    for (std::size_t i = 0; i < slots.size(); ++i)
        slots[i]->onSelect = Bind(this, [this, i] { Select(i); });
    labelReturnButton->SetCallBack(Bind(this, [this] { LeaveOrGoToTitle(*this); }));
    orderBtn->OnClick.Set(Bind(this, &OrderTopController::ChooseOrder));
    endBtn->OnClick.Set(Bind(this, [this] { OrderEnd(current); }));
    stopBtn->OnClick.Set(Bind(this, &OrderTopController::OrderRetire));
}

void OrderTopController::Select(std::size_t place)
{
    current = place;
    Refresh();
}

void OrderTopController::Refresh()
{
    const double now = Now();
    for (std::size_t i = 0; i < slots.size(); ++i)
        slots[i]->Show(*orders, i, now, i == current);
    const auto& there = orders->At(current).team;
    orderBtn->GetNode().SetActive(there.empty());
    emptyText->SetActive(there.empty());
    endBtn->GetNode().SetActive(!there.empty());
    stopBtn->GetNode().SetActive(!there.empty());
    // The comparison keeps the models while the team is the same; without it the calls from Update
    // would load them anew every second. The new team is stored first because ShowTeam reads
    // shownTeam.
    if (std::exchange(shownTeam, there) != there)
        ShowTeam(loading.Renew()).Forget();
}

Task<> OrderTopController::ShowTeam(CancellationToken token)
{
    for (const auto& member : std::exchange(team, {})) {
        if (member)
            member->GetNode().Destroy();
    }
    // Both live in the coroutine: self tells after the wait whether the screen is still there, and
    // wanted stays the same when a later Refresh replaces shownTeam.
    const Ref<OrderTopController> self = this;
    const std::vector<std::uint32_t> wanted = shownTeam;
    for (std::size_t i = 0; i < wanted.size(); ++i) {
        const auto costume = static_cast<CostumeMiniId>(wanted[i]); // Everybody's first one.
        const MstCostumeMini* row = table->MstCostumeMiniTable->TryFindByCostumeMiniId(costume);
        // The load goes by the screen's token, not this run's. A run that was replaced therefore
        // waits for its model and destroys it below instead of adding it to its successor's team.
        SkeletalController* made = row ? co_await SkeletalManager::GenerateSkeletal(
                                             row->CostumeMiniFileName, places[i], {}, 0.1F, "Default", 1,
                                             i % 2 == 0 ? "Idle_Loop" : "Dance", true, DestroyToken())
                                       : nullptr;
        if (!self)
            co_return;
        if (made && token.IsCancellationRequested())
            co_return made->GetNode().Destroy();
        team.emplace_back(made);
    }
}

/// A place, a job, a team: each window leads to the next, and closing one leads back here.
void OrderTopController::ChooseOrder()
{
    // Read from the bottom up: the map gives the spot, the list the job, the team window the
    // signal to start. The place is read at that last moment.
    const auto start = [this](std::size_t job) {
        orders->Start(current, job, Now());
        Refresh();
    };
    const auto chooseTeam = [this, start](std::size_t job) {
        popUpContainer->CreatePopup<OrderTeamController>()->Open(*orders, job,
                                                                 Bind(this, [start, job] { start(job); }));
    };
    const auto chooseJob = [this, chooseTeam](int spot) {
        popUpContainer->CreatePopup<OrderListController>()->Open(*orders, spot, Bind(this, chooseTeam));
    };
    popUpContainer->CreatePopup<OrderMapController>()->Open(Bind(this, chooseJob));
}

void OrderTopController::OrderRetire()
{
    popUpContainer->CreatePopup<DebugUnlockConfirmPopUp>()->Open(Bind(this,
                                                                      [this] {
                                                                          // Stop frees the place and nothing else: the play
                                                                          // that Start counted stays counted.
                                                                          orders->Stop(current);
                                                                          Refresh();
                                                                      }),
                                                                 "オーダーを取り消しますか？");
}

/// Each order ends for itself.
void OrderTopController::OrderEnd(std::size_t place)
{
    // At returns a reference, and Stop resets what it refers to. The copy keeps job and team for
    // the result window.
    const Orders::Running order = orders->At(place);
    orders->Stop(place);
    Refresh();
    popUpContainer->CreatePopup<ResultWindowController>()->Open(*orders, order);
}

void OrderTopController::Update()
{
    const auto second = static_cast<std::int64_t>(Now());
    // The second is stored even while a window is open, so the next check waits for a new one:
    // closed at 10.4, it comes at 11. Behind a window no order ends by itself.
    if (std::exchange(shownAt, second) == second || !popUpContainer->PopUps().empty())
        return;
    for (std::size_t i = 0; i < Orders::Places; ++i) {
        // One order per check. If places 0 and 2 are done in the same second, 0 opens its window
        // and 2 follows after that is closed.
        if (!orders->At(i).team.empty() && orders->SecondsLeft(i, Now()) == 0)
            return OrderEnd(i);
    }
    Refresh();
}

namespace {

// A single instance, so whoever injects Orders from this container sees the same running jobs.
const Feature prototype([](engine::Container& container) {
    container.Register<Orders>(engine::Lifetime::Single);
});

} // namespace

} // namespace k7n::DebugMode
