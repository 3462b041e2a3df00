/*
 * Fills a sample screen with icons in many states, using rows of the master tables. Fill waits for
 * those tables, then shows the full card list, a set of cards with different marks and layouts,
 * and finally items, characters and one piece of music.
 */
#include "client/ui/icons/IconGallery.h"

#include "client/assets/TableDataManager.h"
#include "schema/ITable.h"
#include "schema/master/Cards.h"
#include "schema/master/Items.h"
#include "schema/messages/Friends.h"

namespace k7n {

REGISTER_COMPONENT(IconGalleryCard, LoopContentBase<Own<CardData>>, cardIcon)
REGISTER_COMPONENT(IconGalleryList, FadeInContentLoopVertical<Own<CardData>>)
REGISTER_COMPONENT(IconGallery, engine::Component, cardList, marks, items, characters, music)

void IconGalleryCard::Show()
{
    cardIcon->SetInfo(info);
}

void IconGalleryList::ContentSetInfo(Content& item, const Own<CardData>& /*card*/)
{
    // The card argument isn't needed, because Show reads the cell's own info, which must already
    // hold the card by now.
    static_cast<IconGalleryCard&>(item).Show();
}

Task<> IconGallery::Fill()
{
    // The three steps below read the tables, so they wait for the load; if it reports false, the
    // gallery stays as it is.
    if (!co_await tableDataManager->LoadMasterData(false, DestroyToken()))
        co_return;
    ShowCards();
    ShowMarks();
    ShowOthers();
}

void IconGallery::ShowCards()
{
    std::vector<Own<CardData>> cards;
    for (const MstCharacterCard& card : table->MstCharacterCardTable->All())
        cards.push_back(engine::New<CardListData>(card.CharacterCardId));
    cardList->Init(std::move(cards));
    // Not awaited, so the other icons are filled while the list fades in.
    cardList->FadeIn().Forget();
}

void IconGallery::ShowMarks()
{
    const auto& cards = table->MstCharacterCardTable->All();
    // Steps of seven spread the samples over the table, and the remainder keeps them inside it.
    // With 20 cards, i of 0 to 4 gives rows 0, 7, 14, 1 and 8.
    const auto idOf = [&](int i) { return cards[i * 7 % cards.Count()].CharacterCardId; };
    const auto show = [&](std::size_t i, const Own<CardData>& data, CardLayoutType layout) {
        if (i >= marks.size())
            return;
        marks[i]->SetInfo(data);
        marks[i]->SetLayout(layout);
    };
    const auto selected = engine::New<CardListData>(idOf(0));
    selected->isSelected = true;
    show(0, selected, CardLayoutType::Default);
    const auto organized = engine::New<ProfileRecommendedCardData>(idOf(1));
    organized->isOrganized = true;
    show(1, organized, CardLayoutType::Default);
    const auto shadowed = engine::New<EventCardData>(idOf(2));
    show(2, shadowed, CardLayoutType::Level);
    marks[2]->AddIconViewType(CardContent::IconViewType::Shadow);
    const auto support = engine::New<SupportCardData>(idOf(3));
    support->supportCardLimitBreakCount = LimitBreakCount::Two;
    show(3, support, CardLayoutType::LimitBreak);
    marks[3]->AddIconViewType(CardContent::IconViewType::LeaderSupportFrame);
    const auto full = engine::New<SupportCardData>(idOf(4));
    full->supportCardRevisionRank = RevisionRank::Four;
    show(4, full, CardLayoutType::Revision);
    // Data made without an id, to show an icon that has no card.
    show(5, engine::New<CardData>(), CardLayoutType::Level);
}

void IconGallery::ShowOthers()
{
    const auto& rows = table->MstItemTable->All();
    int number = 0;
    for (const auto& item : items) {
        item->SetInfo(rows[number * 5 % rows.Count()].ItemId);
        // Grows quickly to try numbers of different width: 3, 1253, 5003, 11253 for the first
        // four.
        item->SetPossession(static_cast<std::uint32_t>(number * number * 1250 + 3));
        ++number;
    }
    // Gives the ids 1, 5, 9 and so on.
    for (std::size_t i = 0; i < characters.size(); ++i)
        characters[i]->SetInfo(static_cast<CharacterId>(i * 4 + 1), CharaIconType::ModelChara);
    music->SetInfo(MusicId{1});
}

} // namespace k7n
