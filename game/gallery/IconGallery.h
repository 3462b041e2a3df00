#pragma once

#include "client/ui/icons/CardDetailContent.h"
#include "client/ui/icons/GoodsContent.h"
#include "client/ui/icons/HonorContent.h"
#include "client/ui/icons/ItemBars.h"
#include "client/ui/icons/ItemContent.h"
#include "client/ui/icons/WaittingRoom.h"
#include "client/ui/lists/FadeInList.h"

namespace k7n {

class ITableDataManager;

/// A place in the gallery's list of cards.
class IconGalleryCard : public LoopContentBase<Own<CardData>>
{
    COMPONENT(IconGalleryCard)

public:
    void Show();

private:
    Ref<CardContent> cardIcon;
};

/// All cards of the master data, as the card list shows them.
class IconGalleryList : public FadeInContentLoopVertical<Own<CardData>>
{
    COMPONENT(IconGalleryList)

protected:
    void ContentSetInfo(Content& item, const Own<CardData>& card) override;
};

/// Cards that wait for their exchange.
class IconGalleryRoom : public engine::Component
{
    COMPONENT(IconGalleryRoom)

public:
    void Fill(std::vector<Own<CardData>> cards);

private:
    void Tap(CardData& card);
    void Exchange();

    Ref<WaittingRoomContentLoopVertical> waitingList;
    Ref<SimpleToggle> limitProtectToggle;
    Ref<MainButton> exchangeButton;
    int checked = 0;
};

/// Every icon of what a player can own, with the marks that it can carry.
class IconGallery : public engine::Component
{
    COMPONENT(IconGallery)

protected:
    void Start() override { Fill().Forget(); }

private:
    /// A tab, and what it shows.
    struct Page
    {
        Ref<SimpleToggle> tab;
        Ref<engine::Node> page;
        FIELDS(tab, page)
    };
    Task<> Fill();
    /// Who opens the gallery before he plays has one of each.
    void GiveCards();
    void ShowCards();
    void ShowMarks();
    void ShowOthers();
    void ShowSkills();
    /// What a card can become, and what is left of an item.
    void ShowDetails();

    Inject<ITableDataManager> tableDataManager;
    Inject<ITable> table;
    Inject<IUserData> userData;
    std::vector<Page> pages;
    Ref<IconGalleryList> cardList;
    Ref<IconGalleryRoom> waitingRoom;
    std::vector<Ref<CardContent>> marks;
    std::vector<Ref<ItemContent>> items;
    std::vector<Ref<CharaIconContent>> characters;
    Ref<MusicContent> music;
    Ref<CostumeContent> costume;
    Ref<CostumeContent> smallCostume;
    Ref<CharacterBackgroundSettingContent> background;
    Ref<PinContent> pin;
    std::vector<Ref<HonorContent>> honors;
    std::vector<Ref<CardSkillIconContent>> skills;
    Ref<CardEventFilterContent> eventFilter;
    std::vector<Ref<CardDetailContent>> details;
    Ref<ItemPossesionUseBar> use;
    std::vector<Ref<ItemNotEnoughBar>> counts;
};

} // namespace k7n
