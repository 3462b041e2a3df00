#include "client/frame/Feature.h"
#include "client/frame/TimeManager.h"
#include "game/debug/DebugScreen.h"
#include "game/debug/Orders.h"

#include <utility>

namespace k7n::DebugMode {

/// Tries out whether sending teams out for jobs is any fun: a place, a job, four people, and the wait.
class OrderPrototypeSceneView : public DebugScreen, public engine::IUpdate
{
    COMPONENT(OrderPrototypeSceneView)

public:
    void Update() override;

protected:
    void Build() override;
    std::string Status() override;

private:
    static double Now()
    {
        return (TimeManager::GetActualServerTime() - engine::DateTime::FromDate(2020, 1, 1)).TotalSeconds();
    }
    std::size_t Place() const { return static_cast<std::size_t>(place->Value()); }
    std::size_t Job() const { return offered[static_cast<std::size_t>(job->Value())]; }
    void ShowJobs();
    void End(std::size_t which);

    Inject<Orders> orders;
    std::mt19937 random{std::random_device()()};
    const DebugChoice* place = nullptr;
    DebugChoice* spot = nullptr;
    DebugChoice* kind = nullptr;
    DebugChoice* job = nullptr;
    std::vector<std::size_t> offered; ///< The jobs of that spot.
    std::int64_t shownAt = 0;         ///< The second.
};
REGISTER_COMPONENT(OrderPrototypeSceneView, DebugScreen)

void OrderPrototypeSceneView::Build()
{
    place = &AddChoice("オーダー枠", {"1", "2", "3"});
    AddTitle("エリアを選択");
    spot = &AddChoice("スポット", {"スポット1", "スポット2"});
    kind = &AddChoice("種類", {"通常", "限定"});
    job = &AddChoice("オーダー", {});
    spot->onValueChanged = kind->onValueChanged = Bind(this, &OrderPrototypeSceneView::ShowJobs);
    AddTitle("メンバー");
    std::vector<std::string> names;
    for (const Orders::Person& person : orders->People())
        names.push_back(person.name +
                        (person.isActive ? "  ランク" + std::to_string(person.fans / 100) : "  不在"));
    const auto* person = &AddChoice("キャラクター", std::move(names));
    AddButton("入れる・外す", [=, this] {
        orders->Choose(orders->People()[static_cast<std::size_t>(person->Value())]);
        Refresh();
    });
    AddButton("おまかせ", [this] {
        orders->ChooseByChance(random);
        Refresh();
    });
    AddButton("全員外す", [this] {
        orders->ClearTeam();
        Refresh();
    });
    AddButton("オーダー開始", [this] {
        Say(!offered.empty() && orders->Start(Place(), Job(), Now()) ? "出発しました" : "開始できません");
        ShowJobs();
    });
    AddTitle("進行中のオーダー");
    AddButton("オーダーを取り消す", [this] {
        if (!orders->At(Place()).team.empty())
            Ask("オーダーを取り消しますか？", [this] {
                orders->Stop(Place());
                Say("取り消しました");
            });
    });
    AddButton("すぐに終える", [this] {
        if (!orders->At(Place()).team.empty())
            End(Place());
    });
    ShowJobs();
}

void OrderPrototypeSceneView::ShowJobs()
{
    offered = orders->JobsAt(spot->Value(), kind->Value() == 1);
    std::vector<std::string> names;
    for (const std::size_t index : offered) {
        const Orders::Job& entry = orders->Jobs()[index];
        names.push_back((entry.isNew ? "NEW " : "") + entry.name);
    }
    job->SetOptions(std::move(names));
    Refresh();
}

std::string OrderPrototypeSceneView::Status()
{
    constexpr int BarLength = 12;
    const double now = Now();
    std::string text;
    for (std::size_t i = 0; i < Orders::Places; ++i) {
        const Orders::Running& order = orders->At(i);
        text += std::to_string(i + 1) + "  ";
        if (order.team.empty()) {
            text += "空き\n\n";
            continue;
        }
        text += orders->Jobs()[order.job].name + "\n";
        for (int part = 0; part < BarLength; ++part)
            text += part < orders->Progress(i, now) * BarLength ? "■" : "□";
        text += "  " + RemainingText(orders->SecondsLeft(i, now)) + "\n\n";
    }
    if (offered.empty()) {
        text += "ここにはオーダーがありません\n";
    } else {
        const Orders::Job& entry = orders->Jobs()[Job()];
        text += entry.name + "\n" + DurationText(entry.seconds) + "  " +
                (entry.maxPlays == 0
                     ? std::string("制限なし")
                     : std::to_string(entry.maxPlays - entry.plays) + "/" + std::to_string(entry.maxPlays)) +
                "\n";
    }
    for (std::size_t i = 0; i < Orders::TeamSize; ++i) {
        const std::uint32_t id = orders->Team()[i];
        text += std::to_string(i + 1) + " " + (id == 0 ? "－" : orders->People()[id - 1].name) + "   ";
    }
    return text;
}

/// Each order ends for itself.
void OrderPrototypeSceneView::End(std::size_t which)
{
    const Orders::Running order = orders->At(which);
    orders->Stop(which);
    std::string names;
    for (const std::uint32_t id : order.team)
        names += " " + orders->People()[id - 1].name;
    Say(orders->Jobs()[order.job].name + "が終わりました:" + names);
}

void OrderPrototypeSceneView::Update()
{
    const auto second = static_cast<std::int64_t>(Now());
    if (!place || std::exchange(shownAt, second) == second)
        return;
    for (std::size_t i = 0; i < Orders::Places; ++i) {
        if (!orders->At(i).team.empty() && orders->SecondsLeft(i, Now()) == 0)
            End(i);
    }
    Refresh();
}

namespace {

const Feature prototype([](engine::Container& container) {
    container.Register<Orders>(engine::Lifetime::Single);
});

} // namespace

} // namespace k7n::DebugMode
