#pragma once

#include "game/debug/DebugWindow.h"
#include "game/debug/Orders.h"

namespace engine {
class Label;
}

namespace k7n {
class CharaIconContent;
class SimpleToggle;
} // namespace k7n

/// The windows through which a team is sent out: a place, a job, four people; and what they bring home.
namespace k7n::DebugMode {

class OrderMapController : public DebugWindow
{
    COMPONENT(OrderMapController)

public:
    void Open(Delegate<void(int spot)> onSelect);

private:
    std::vector<Ref<MainButton>> spotPointBtn;
};

/// A job of the list.
class OrderListContent : public engine::Component
{
    COMPONENT(OrderListContent)

public:
    void ShowData(const Orders::Job& job, Delegate<void()> onSelect);

private:
    Ref<MainButton> btn;
    Ref<engine::Label> tittle;
    Ref<engine::Label> costTime;
    Ref<engine::Label> playTimes;
    Ref<engine::Node> charactersLock;
    Ref<engine::Node> isNew;
};

class OrderListController : public DebugWindow
{
    COMPONENT(OrderListController)

public:
    void Open(Orders& orders, int spot, Delegate<void(std::size_t job)> onSelect);

private:
    void ShowTab(bool special);

    Ref<Orders> orders;
    int spotPoint = 0;
    Delegate<void(std::size_t job)> callbackOnOrderSelect;
    Ref<SimpleToggle> normalOrderBtn;
    Ref<SimpleToggle> spOrderBtn;
    Ref<engine::Node> normalOrderBtnNewMark;
    Ref<engine::Node> spOrderBtnNewMark;
    Ref<engine::Node> list;
    Ref<OrderListContent> rowPrefab;
    Ref<engine::Node> noOrderMask;
};

/// Somebody who may be sent out.
class CharacterSelectContent : public engine::Component
{
    COMPONENT(CharacterSelectContent)

public:
    void Init(const Orders::Person& person, Delegate<void()> onClick);
    /// The number in the team; 0 for none.
    void ShowSelectMark(std::size_t number);

private:
    Ref<CharaIconContent> icon;
    Ref<engine::Label> charaRank;
    Ref<engine::Label> fanCount;
    Ref<engine::Node> characterDetail; ///< While the finger rests on it.
    Ref<engine::Node> selectObj;
    Ref<engine::Label> selectNum;
};

class OrderTeamController : public DebugWindow
{
    COMPONENT(OrderTeamController)

public:
    /// `onStart` comes with a complete team.
    void Open(Orders& orders, std::size_t job, Delegate<void()> onStart);

protected:
    void OnDestroy() override;

private:
    void FillRows();
    void RefreshCharactersList();

    Ref<Orders> orders;
    Ref<engine::Label> orderName;
    Ref<engine::Label> orderInfo;
    Ref<engine::Label> playerCountText;
    Ref<engine::Node> rows;
    Ref<engine::Node> rowPrefab;
    Ref<CharacterSelectContent> personPrefab;
    std::vector<Ref<CharaIconContent>> members;
    Ref<MainButton> clearBtn;
    Ref<MainButton> randomBtn;
    Ref<MainButton> sortBtn;
    Ref<MainButton> startOrderBtn;
    bool isReversed = false;
    std::vector<Ref<CharacterSelectContent>> people; ///< In the order of their ids.
};

/// Who was out, then what the job has brought.
class ResultWindowController : public DebugWindow
{
    COMPONENT(ResultWindowController)

public:
    void Open(const Orders& orders, const Orders::Running& order);

private:
    Ref<MainButton> nextPageBtn;
    Ref<engine::Node> resultWindow1;
    Ref<engine::Node> resultWindow2;
    Ref<engine::Label> orderName;
    Ref<engine::Label> fans;
    std::vector<Ref<CharaIconContent>> members;
};

} // namespace k7n::DebugMode
