/*
 * Fills the icon pages with sample values taken from the master tables. IconGallery::Fill wires
 * the tabs, waits for the master data and then runs the Give and Show steps, which index the
 * tables directly and so can't run earlier. The sample rows are picked by simple arithmetic, so
 * the same tables give the same picture at every start. The card list and the waiting room get
 * separate data objects for the same cards; in the room, taps flip a mark on the data and keep the
 * count that decides whether the exchange button shows.
 */
#include "game/gallery/IconGallery.h"

#include "client/assets/TableDataManager.h"
#include "client/frame/AssetNames.h"
#include "client/frame/services/EventUtil.h"
#include "client/ui/MainButton.h"
#include "client/ui/SimpleToggle.h"
#include "client/user/UserData.h"
#include "client/user/UserTables.h"
#include "schema/ITable.h"
#include "schema/master/CardSkills.h"
#include "schema/master/Cards.h"
#include "schema/master/Characters.h"
#include "schema/master/Home.h"
#include "schema/master/Items.h"
#include "schema/master/Profile.h"
#include "schema/messages/Friends.h"

namespace k7n {

REGISTER_COMPONENT(IconGalleryCard, LoopContentBase<Own<CardData>>, cardIcon)
REGISTER_COMPONENT(IconGalleryList, FadeInContentLoopVertical<Own<CardData>>)
REGISTER_COMPONENT(IconGalleryRoom, engine::Component, waitingList, limitProtectToggle, exchangeButton)
REGISTER_COMPONENT(IconGallery, engine::Component, pages, cardList, waitingRoom, marks, items, characters,
                   music, costume, smallCostume, background, pin, honors, skills, eventFilter, details, use,
                   counts)

void IconGalleryCard::Show()
{
    // `info` comes from the base class, so the entry has to be in place before Show is called.
    cardIcon->SetInfo(info);
}

void IconGalleryList::ContentSetInfo(Content& item, const Own<CardData>& /*card*/)
{
    // The cast isn't checked at run time: the list's places must be IconGalleryCard. The card
    // passed in goes unused, because Show reads the entry from the place itself.
    static_cast<IconGalleryCard&>(item).Show();
}

// The waiting room.

void IconGalleryRoom::Fill(std::vector<Own<CardData>> cards)
{
    waitingList->Init(std::move(cards), {Bind(this, [this](const Own<CardData>& card) { Tap(*card); })});
    // Applies the toggle's present state once, since the handler below runs only on later changes.
    waitingList->UpdateContentList(limitProtectToggle->IsOn());
    limitProtectToggle->Onclick = {this, [this](bool isOn) { waitingList->UpdateContentList(isOn); }};
    exchangeButton->OnClick.Set(Bind(this, &IconGalleryRoom::Exchange));
    // `checked` starts at 0, so the button begins hidden and Tap brings it out.
    exchangeButton->HideButton();
}

void IconGalleryRoom::Tap(CardData& card)
{
    // Holds because ShowCards puts nothing but WaitingCardData into the vector it gives to Fill. A
    // list with another kind of card would break this cast.
    auto& waiting = static_cast<WaitingCardData&>(card);
    waiting.isCheck = !waiting.isCheck;
    // Runs after the flip, so it counts the new state. Two ticked cards make 2; unticking one
    // leaves 1 and the button stays, unticking the other gives 0 and hides it.
    checked += waiting.isCheck ? 1 : -1;
    checked > 0 ? exchangeButton->ShowButton() : exchangeButton->HideButton();
}

void IconGalleryRoom::Exchange()
{
    // The container is looked up among the parents and used at once, so the room has to sit below
    // a PopUpContainer.
    GetInParent<PopUpContainer>()->CreatePopup<ExchangeCompleteWin>()->Open();
}

// The gallery.

Task<> IconGallery::Fill()
{
    // Wired before the wait below, so that the tabs already switch pages while the data loads.
    for (const Page& page : pages)
        page.tab->Onclick = {this, [this, wanted = page.page](bool) {
                                 // Walks over all pages, so opening one closes the rest. The
                                 // toggle's own state is ignored: a second tap on the same tab
                                 // leaves its page open.
                                 for (const Page& each : pages)
                                     each.page->SetActive(each.page.Get() == wanted.Get());
                             }};
    // If loading fails, the pages stay unfilled, though their tabs still work.
    if (!co_await tableDataManager->LoadMasterData(false, DestroyToken()))
        co_return;
    GiveCards();
    ShowCards();
    ShowMarks();
    ShowOthers();
    ShowDetails();
}

void IconGallery::GiveCards()
{
    // One record is enough to leave the player's cards alone. It also makes a second call do
    // nothing once the first has filled the table.
    if (!userData->UserCharacterCardTable->GetAllData().empty())
        return;
    UserCharacterCardTable::Records cards;
    for (const MstCharacterCard& card : table->MstCharacterCardTable->All()) {
        CharacterCardInfo info;
        info.CharacterCardId = card.CharacterCardId;
        // `cards.size()` is the index of the current card, as it is appended last. Index 8 gets 8
        // % 7 + 4 = 5 duplicates and limit break 8 % 5 = 3; over the table, duplicates run from 4
        // to 10 and limit breaks from 0 to 4.
        info.DuplicatedCardCount = static_cast<std::uint32_t>(cards.size() % 7 + 4);
        info.LimitBreakCount = static_cast<LimitBreakCount>(cards.size() % 5);
        info.SpSkillLevel = SpSkillLevel::One;
        info.AutoSkillLevel = AutoSkillLevel::One;
        info.CombinationLevel = CombinationLevel::One;
        cards.push_back(std::move(info));
    }
    userData->UserCharacterCardTable->SetInfos(cards);
}

void IconGallery::ShowCards()
{
    std::vector<Own<CardData>> cards;
    std::vector<Own<CardData>> waiting;
    // Two objects for each card: the room needs WaitingCardData for its tick, and ticking there
    // must not touch the entry in the other list.
    for (const MstCharacterCard& card : table->MstCharacterCardTable->All()) {
        cards.push_back(engine::New<CardListData>(card.CharacterCardId));
        waiting.push_back(engine::New<WaitingCardData>(card.CharacterCardId));
    }
    cardList->Init(std::move(cards));
    // Needs the entries from Init. It isn't awaited, so the waiting room is filled without waiting
    // for the fade.
    cardList->FadeIn().Forget();
    waitingRoom->Fill(std::move(waiting));
}

void IconGallery::ShowMarks()
{
    const auto& cards = table->MstCharacterCardTable->All();
    // Steps through the table by 7 and wraps at its end: with 20 cards, mark 3 takes row 21 % 20 =
    // 1.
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
    // Built without a card id, unlike the marks before it.
    show(5, engine::New<CardData>(), CardLayoutType::Level);
}

void IconGallery::ShowOthers()
{
    const auto& rows = table->MstItemTable->All();
    int number = 0;
    for (const auto& item : items) {
        // With enough rows, the third item (number 2) takes row 10 and a possession of 2 * 2 *
        // 1250 + 3 = 5003. The first shows 3, so short and long numbers both appear.
        item->SetInfo(rows[number * 5 % rows.Count()].ItemId);
        item->SetPossession(static_cast<std::uint32_t>(number * number * 1250 + 3));
        ++number;
    }
    // Gives the ids 1, 5, 9 and so on.
    for (std::size_t i = 0; i < characters.size(); ++i)
        characters[i]->SetInfo(static_cast<CharacterId>(i * 4 + 1), CharaIconType::ModelChara);
    music->SetInfo(MusicId{1});
    const auto worn = engine::New<CostumeModelData>(table->MstCostumeModelTable->All()[0].CostumeModelId);
    worn->isSetting = true;
    costume->SetInfo(worn);
    smallCostume->SetInfo(table->MstCostumeMiniTable->All()[0].CostumeMiniId);
    background->ShowData(table->MstHomeBackgroundTable->All()[0].BackgroundId);
    pin->ShowData(table->MstPinTable->All()[0].PinId);
    // Needs exactly two places; with another number, none is filled. The second goes in wrapped as
    // HideHonorData, to set it beside the plain one.
    if (honors.size() == 2) {
        honors[0]->ShowData(table->MstHonorTable->All()[1].HonorId);
        honors[1]->ShowData(engine::New<HideHonorData>(table->MstHonorTable->All()[2].HonorId));
    }
    ShowSkills();
}

void IconGallery::ShowSkills()
{
    const auto& rows = table->MstAutoSkillEffectTable->All();
    int number = 0;
    for (const auto& icon : skills) {
        // Starts again at the first row when there are more icons than rows.
        const MstAutoSkillEffect& row = rows[number++ % rows.Count()];
        const auto skill = engine::New<AutoSkillData>();
        skill->IconFileName = row.IconFileName;
        skill->Effect = row.SkillName;
        skill->Description = row.SkillDescription;
        icon->SetInfo(skill);
    }
    const auto event = engine::New<Event::EventData>();
    event->BannerFileName = Util::GetEventHomeBannerFileName(1);
    eventFilter->SetData(event);
}

void IconGallery::ShowDetails()
{
    constexpr std::array rarities{CardRarityCode::SSR, CardRarityCode::R};
    // Stops at the shorter of the two, so spare places stay as they are and no rarity is read past
    // the end.
    for (std::size_t i = 0; i < std::min(details.size(), rarities.size()); ++i) {
        const auto& cards = table->MstCharacterCardTable->All();
        // Compares the rarity of each card and takes the first match in table order. Without a
        // match, the place is left alone.
        const auto found = std::ranges::find(cards, rarities[i], &MstCharacterCard::CardRarityCode);
        if (found != cards.end())
            details[i]->SetUp(found->CharacterCardId, i == 0);
    }
    constexpr ItemId shownItem{3};
    use->SetItem(shownItem, 12);
    // The colours are cast from 1 upwards, so value 0 isn't shown.
    for (std::size_t i = 0; i < counts.size(); ++i)
        counts[i]->SetItem(shownItem, 1250, static_cast<ItemNotEnoughColor>(i + 1));
}

} // namespace k7n
