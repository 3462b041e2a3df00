/*
 * Shows the cards of a draw and leads on to the next one. On its first binding the model opens the
 * draw animation; on a later one it passes the results to the view, which seats a hidden icon for
 * each card, and Present then brings them out by turns. A next draw arrives through ReceiveData,
 * replaces the results in the data pack and starts the animation again. The presenter's delegates
 * join model and view, and the model's AfterBind calls them, so they have to be bound by then.
 */
#include "game/gacha/GachaResultScene.h"

#include "client/frame/AssetNames.h"
#include "client/frame/HistoryManager.h"
#include "client/frame/TextUtil.h"
#include "client/frame/UtilText.h"
#include "client/frame/screens/SceneLoaderManager.h"
#include "client/frame/services/Cards.h"
#include "client/frame/services/TutorialUtil.h"
#include "client/ui/MainButton.h"
#include "client/ui/Sound.h"
#include "client/ui/TouchBlock.h"
#include "client/user/UserData.h"
#include "engine/anim/Tween.h"
#include "engine/core/Finally.h"
#include "engine/core/Loop.h"
#include "engine/draw/Image.h"
#include "engine/scene/Templates.h"
#include "schema/ITable.h"
#include "schema/master/Cards.h"
#include "schema/master/Gacha.h"
#include "schema/master/Items.h"
#include "schema/master/Shops.h"
#include "schema/messages/Cards.h"
#include "schema/messages/Items.h"

#include <algorithm>
#include <optional>
#include <set>

namespace k7n::Gacha {

using engine::Ease;
using engine::Tweens;

REGISTER_COMPONENT(GachaResultCardIcon, engine::Component, cardIcon, newMark, srEffect, srName, ssrEffect,
                   ssrName, ssrRays, back, poster, illust, rarity, characterName, cardName, person,
                   personPicture)
REGISTER_COMPONENT(GachaResultSceneView, View, defaultCanvasFadeController, ptIcon, exchangePtBefore,
                   exchangePtAfter, exchangePtLabel, iconTemplate, IconParent, lights, people, panel, note,
                   leftCurtain, rightCurtain, flash, touch, gachaButton, closeButton, closeButtonShopType,
                   infoBar)
REGISTER_COMPONENT(GachaResultSceneLifeTimeScope, MVPLifetimeScope)

namespace {

constexpr engine::Vec2 IconSize{226, 226};

/// One card fills the screen on the stage, a few stand side by side as posters. Whoever is on a card stands
/// at its corner, before the gap to the next one.
std::vector<Seat> SeatsOfFew(std::size_t count)
{
    constexpr float floor = -338;
    if (count == 1)
        return {{.position = {0, -2},
                 .size = {520, 318},
                 .scale = 1.6F,
                 .isStar = true,
                 .person = engine::Vec2{420, floor},
                 .personScale = 1.2F}};
    constexpr float room = 1244;
    constexpr float pitch = 296;
    // Up to three cards get the full 1.4. Four shrink to about 1.05 and five to about 0.84, so
    // that the row still fits into the room.
    const float scale = std::min(1.4F, room / (pitch * static_cast<float>(count)));
    std::vector<Seat> seats;
    for (std::size_t i = 0; i < count; ++i) {
        // Counted from the middle of the row: four cards get -1.5, -0.5, 0.5 and 1.5.
        const float place = static_cast<float>(i) - static_cast<float>(count - 1) / 2;
        const float x = place * pitch * scale;
        // The farther out, the lower and the more tilted: the first of four hangs at 6 - 12 = -6
        // and is turned by 2.4.
        seats.push_back({.position = {x, 6 - 8 * std::abs(place)},
                         .size = {240, 340},
                         .scale = scale,
                         .angle = -1.6F * place,
                         .isStar = true,
                         .person = engine::Vec2{x + 117 * scale, floor},
                         .personScale = 0.72F * scale});
    }
    return seats;
}

/// Rows of five that are all alike.
std::vector<Seat> SeatsOfMany(std::size_t count)
{
    constexpr std::size_t columns = 5;
    // Rounded up, so 11 cards take 3 rows.
    const std::size_t rows = (count + columns - 1) / columns;
    std::vector<Seat> seats;
    for (std::size_t i = 0; i < count; ++i) {
        // The last row may be shorter and is centred by its own length. Of 7 cards the last two
        // form a row of 2, at x -128 and 128.
        const std::size_t inRow = std::min(count - i / columns * columns, columns);
        // Rows are centred as well: two of them lie at y 133 and -133.
        seats.push_back(
            {.position = {256 * (static_cast<float>(i % columns) - static_cast<float>(inRow - 1) / 2),
                          266 * (static_cast<float>(rows - 1) / 2 - static_cast<float>(i / columns))},
             .size = IconSize});
    }
    return seats;
}

/// The rarest of ten fills the middle of the stage. The others lie around it in the order in which they were
/// drawn.
std::vector<Seat> SeatsAroundTheRarest(const std::vector<GachaResultData>& cards)
{
    constexpr float pitch = 196;
    constexpr float scale = 0.82F;
    constexpr float top = 167;
    constexpr float starScale = 1.3F;
    // The room of three cells by two, gaps included: 2 * 196 + 226 * 0.82 is about 577 wide, and
    // 196 + 185 about 381 high.
    constexpr engine::Vec2 star = engine::Vec2{2 * pitch, pitch} + IconSize * scale;
    // Columns from the middle and rows from the top. The three middle columns of the upper two
    // rows are left out for the star. That leaves nine cells, so there must be exactly ten cards,
    // which SeatsFor ensures.
    constexpr engine::Vec2 cells[] = {{-2, 0}, {2, 0}, {-2, 1}, {2, 1}, {-2, 2},
                                      {-1, 2}, {0, 2}, {1, 2},  {2, 2}};
    // Of several equally rare cards the first one drawn is taken.
    const auto rarest = std::ranges::max_element(cards, {}, &GachaResultData::cardRarityCode);
    std::vector<Seat> seats;
    const engine::Vec2* cell = cells;
    for (auto card = cards.begin(); card != cards.end(); ++card) {
        if (card == rarest) {
            // The size is divided by the scale that is applied to it afterwards, so the star ends
            // up filling exactly its room.
            seats.push_back({.position = {0, top - pitch / 2},
                             .size = star / starScale,
                             .scale = starScale,
                             .isStar = true});
            continue;
        }
        seats.push_back(
            {.position = {cell->x * pitch, top - cell->y * pitch}, .size = IconSize, .scale = scale});
        // Moves on only for cards that took a cell. The star is skipped, yet its seat stays at its
        // own index, so seats and cards still match.
        ++cell;
    }
    constexpr engine::Vec2 side{577, -352};
    // The character of the rarest card stands on the left, and the first different one on the
    // right. If all ten cards show the same character, the right side stays empty.
    seats[static_cast<std::size_t>(rarest - cards.begin())].person = engine::Vec2{-side.x, side.y};
    const auto other = std::ranges::find_if(
        cards, [&](const GachaResultData& card) { return card.characterId != rarest->characterId; });
    if (other != cards.end())
        seats[static_cast<std::size_t>(other - cards.begin())].person = side;
    return seats;
}

std::vector<Seat> SeatsFor(const std::vector<GachaResultData>& cards)
{
    if (cards.size() <= 5)
        return SeatsOfFew(cards.size());
    // Ten cards that are all R have no star and go into plain rows, like any other number above
    // five.
    const bool hasStar = std::ranges::any_of(
        cards, [](const GachaResultData& card) { return card.cardRarityCode > CardRarityCode::R; });
    return cards.size() == 10 && hasStar ? SeatsAroundTheRarest(cards) : SeatsOfMany(cards.size());
}

} // namespace

// A card

void GachaResultCardIcon::Init(const GachaResultData& card, const Seat& seat,
                               Delegate<void(Own<CardData>)> showDetail)
{
    const auto data = engine::New<GachaResultCardData>(card.characterCardId);
    data->isNew = card.isNew;
    cardIcon->SetInfo(data);
    cardIcon->SetLayout(CardLayoutType::Default);
    cardIcon->HideKiraKiraParObj();
    // The click passes on the data made here, with its isNew mark, and not the argument it is
    // given.
    cardIcon->InitClick(Bind(this, [data, show = std::move(showDetail)](CardData&) { show(data); }));
    cardIcon->SetClickSE(CommonSE::None);
    newMark->SetActive(card.isNew);
    // A card that isn't known yet shows its back and no poster, even on a star seat.
    isStar = seat.isStar && card.isKnown;
    const bool isRare = card.cardRarityCode == CardRarityCode::SR;
    const bool isRarest = card.cardRarityCode == CardRarityCode::SSR;
    // An SSR is best on any seat, an SR only as a star. Appear takes its light and its entrance
    // from this.
    isBest = isRarest || (isRare && isStar);
    srEffect->SetActive(isRare);
    // A star goes without the name plate, because ShowPicture writes the rarity on the poster.
    srName->SetActive(isRare && !isStar);
    ssrEffect->SetActive(isRarest);
    ssrName->SetActive(isRarest && !isStar);
    poster->SetActive(isStar);
    back->SetActive(!card.isKnown);
    if (isStar)
        ShowPicture(card, seat.size);
}

void GachaResultCardIcon::ShowPicture(const GachaResultData& card, engine::Vec2 size)
{
    // Than the whole height of the illustration. An upright poster has room for both hands.
    const float closer = size.x > size.y ? 1.2F : 0.92F;
    // Scaled by the height of the seat, keeping 2100 to 1200. The lone card, 318 high, gets about
    // 668 by 382, and an upright poster of 340 about 547 by 313.
    illust->GetNode().SetSize(engine::Vec2{2100, 1200} * (size.y / 1200 * closer));
    picture.Show(illust, Util::GetCardIllustFileName(card.characterCardId));
    const int number = static_cast<int>(card.cardRarityCode);
    rarity->GetNode().SetActive(card.cardRarityCode != CardRarityCode::R);
    rarity->SetText(Util::GetRarityString(number));
    // An R would get the SR style here, but its label was hidden above.
    rarity->SetStyle(card.cardRarityCode == CardRarityCode::SSR ? "RaritySSR" : "RaritySR");
    characterName->SetText(card.characterName);
    cardName->SetText(card.characterCardName);
}

void GachaResultCardIcon::PutPersonInto(engine::Node& layer, const GachaResultData& card, const Seat& seat)
{
    // Only a star to the right of the middle takes the comfort pose. seat.person must be set, and
    // Init must have run, as isStar comes from there.
    const char* pose = isStar && seat.person->x > 0 ? "characters/comfort_" : "characters/cheer_";
    const auto sprite = engine::Sprite::TryLoad(pose + std::to_string(static_cast<int>(card.characterId)));
    // Without a picture the person stays below the icon, which is how Appear knows to hide it.
    if (!sprite)
        return;
    personPicture->SetSprite(sprite);
    person->SetParent(&layer);
    person->SetAnchoredPosition(*seat.person);
    person->SetScale(seat.personScale);
}

void GachaResultCardIcon::PutLightInto(engine::Node& layer)
{
    // The rays move to a layer of their own and copy position and scale from the icon's parent, so
    // both must be set before this call.
    const engine::Node& place = *GetNode().Parent();
    ssrRays->SetParent(&layer);
    ssrRays->SetAnchoredPosition(place.AnchoredPosition());
    ssrRays->SetScale(place.Scale());
}

void GachaResultCardIcon::Appear(bool atOnce)
{
    engine::Node& node = GetNode();
    node.SetActive(true);
    // The rays lie in another layer by now and aren't switched on along with the icon.
    ssrRays->SetActive(isBest);
    // Shown only if PutPersonInto has moved it away from the icon.
    person->SetActive(person->Parent() != &node);
    if (atOnce)
        return node.SetScale(1);
    // The best ones come down from 2.4 to their size, the others grow from 0.4.
    node.SetScale(isBest ? 2.4F : 0.4F);
    Tweens::Scale(&node, 1, isBest ? 0.32F : 0.26F).SetEase(isBest ? Ease::OutQuint : Ease::OutBack);
}

// The model

void GachaResultSceneModel::AfterBind()
{
    GachaResultSceneDataPack& pack = Pack();
    const bool isShop = pack.openType == GachaResultOpenType::Shop;
    // The flag is cleared as it is read, so coming back from the animation leads to the results
    // and not to another animation.
    const bool isFirst = std::exchange(pack.isOpenAnimationScene, false);
    if (isFirst)
        ShowGachaAnimation();
    // A shop result is set up on the first binding too, along with the animation.
    if (!isFirst || isShop) {
        userData->InAppNotificationTable->SetShouldDisplayNotification(true);
        if (isShop)
            OnSetShopTypeUI();
        OnInitCharacterIcon(pack.resultList);
        // A shop result has neither exchange points nor a next draw.
        if (!isShop) {
            UpdateUserStatus();
            SetGachaButton();
        }
        // Comes last, since the panel needs the icons and points set above. ShowReward is handed
        // over to follow once the cards are out.
        ShowPanel(Bind(this, &GachaResultSceneModel::ShowReward));
    }
    Model::AfterBind();
}

void GachaResultSceneModel::ShowGachaAnimation()
{
    sceneLoaderManager->OpenGachaAnimationScene(Pack().resultList, GachaAnimationOpenType::gachaResult,
                                                Pack().gachaButtonId);
}

/// Once for each draw, however often the screen comes back.
void GachaResultSceneModel::ShowReward()
{
    Item::ItemReceiveSceneDataPack rewards;
    // Moved out of the pack, which is left with an empty list. The next time the check below finds
    // nothing to open.
    rewards.ReceiveDataList = std::exchange(Pack().rewardList, {});
    rewards.ItemReceiveWindowTextType = Item::ItemReceiveWindowTextType::GachaReward;
    if (!rewards.ReceiveDataList.empty())
        sceneLoaderManager->OpenItemReceiveScene(std::move(rewards));
}

void GachaResultSceneModel::UpdateUserStatus()
{
    // Leads from the button to its gacha and on to the exchange. If any link is missing, an empty
    // file name goes out, and the view hides the points for it.
    const auto* button = table->MstGachaButtonTable->TryFindByGachaButtonId(Pack().gachaButtonId);
    const auto* gacha = button ? table->MstGachaTable->TryFindByGachaId(button->GachaId) : nullptr;
    const auto* exchange = gacha ? table->MstExchangeTable->TryFindByExchangeId(gacha->ExchangeId) : nullptr;
    if (!exchange)
        return OnUpdateUserStatus({}, 0, 0);
    const MstItem* item = table->MstItemTable->TryFindByItemId(exchange->CostItemId);
    const std::int64_t count = userData->UserItemTable->FindById(exchange->CostItemId)->ItemCount;
    const auto drawn = static_cast<std::int64_t>(Pack().resultList.size());
    // The stored count already includes this draw, at one point a card: with 30 points after ten
    // cards the display runs from 20 to 30. Zero is the least it starts from.
    OnUpdateUserStatus(item ? std::string(item->ItemFileName) : std::string(),
                       std::max<std::int64_t>(count - drawn, 0), count);
}

void GachaResultSceneModel::SetGachaButton()
{
    const MstGachaButton* button = options.NextAfter(Pack().gachaButtonId);
    // Kept for ShowGachaConfirmation. Without a next draw the id is empty, and the button that
    // would use it is hidden.
    next = button ? button->GachaButtonId : GachaButtonId{};
    OnSetGachaButton(button && button->GachaStepNo != GachaStepNo{}, button != nullptr);
}

void GachaResultSceneModel::ShowGachaConfirmation()
{
    sceneLoaderManager->OpenGachaConfirmScene(next);
}

void GachaResultSceneModel::OpenCardDetails(Own<CardData> card)
{
    sceneLoaderManager->OpenCardDetailsScene(std::move(card));
}

void GachaResultSceneModel::ReceiveData(const std::any& data)
{
    // Given a pointer, any_cast returns null for any other type, so other data is ignored.
    if (const auto* button = std::any_cast<GachaButtonId>(&data))
        GachaRun(*button).Forget();
}

Task<> GachaResultSceneModel::GachaRun(GachaButtonId button)
{
    auto drawn = co_await gachaDraw->Run(button);
    // Without a result the old cards stay, and the button is worked out again, as the limits may
    // have changed.
    if (!drawn)
        co_return SetGachaButton();
    GachaResultSceneDataPack& pack = Pack();
    // The pack is filled before the animation starts, which reads the cards and the button from
    // it. isOpenAnimationScene stays false, so the way back leads to the results.
    pack.gachaButtonId = button;
    pack.resultList = std::move(drawn->cards);
    pack.rewardList = std::move(drawn->rewards);
    ShowGachaAnimation();
}

void GachaResultSceneModel::Close()
{
    LeaveScreen(HistoryManager::RefreshFrontScreen).Forget();
}

// The view

void GachaResultSceneView::Initialize()
{
    for (MainButton* button : {closeButton.Get(), closeButtonShopType.Get()})
        button->OnClick.Set(Bind(this, [this] { OnClose(); }));
    infoBar->Initialize({{.type = Home::HomeInfoBarContentType::SplitCrystal, .isActionButton = true}});
    gachaButton->OnClick.Set(Bind(this, [this] { OnShowGachaConfirm(); }));
    // The tap only sets a flag. Rest watches it, and Present reads it for each card.
    touch->OnClick.Set(Bind(this, [this] { isAtOnce = true; }));
    // These parts stay hidden until the model's calls or Present bring them in.
    panel->SetActive(false);
    iconTemplate->SetActive(false);
    gachaButton->GetNode().SetActive(false);
    closeButtonShopType->GetNode().SetActive(false);
    exchangePtLabel->SetActive(false);
}

/// The cards have their moment first.
Task<> GachaResultSceneView::PlayGuide()
{
    // Ends with the view, so the guide doesn't start on a screen that has been left.
    co_await engine::Delay(2000, DestroyToken());
    tutorialUtil->PlayGuildTutorial(GuidedTutorialScene::GachaResult,
                                    &defaultCanvasFadeController->GetNode());
}

void GachaResultSceneView::AfterBind()
{
    defaultCanvasFadeController->Show().Forget();
}

void GachaResultSceneView::UpdateUserStatus(const std::string& fileName, std::int64_t before,
                                            std::int64_t after)
{
    exchangePtLabel->SetActive(!fileName.empty());
    picture.Show(ptIcon, fileName);
    exchangePtBefore->SetText(Util::GroupDigits(before));
    // Starts at the old number on purpose; CountPoints runs it up to pointsAfter when the cards
    // are out.
    exchangePtAfter->SetText(Util::GroupDigits(before));
    points = before;
    pointsAfter = after;
}

void GachaResultSceneView::SetGachaButton(bool isStepGacha, bool isActive)
{
    textUtil->SetMainButtonText(gachaButton.Get(), isStepGacha ? 70000038 : 70000037);
    gachaButton->GetNode().SetActive(isActive);
}

void GachaResultSceneView::SetShopTypeUI()
{
    closeButton->GetNode().SetActive(false);
    infoBar->GetNode().SetActive(false);
    closeButtonShopType->GetNode().SetActive(true);
}

void GachaResultSceneView::InitCharacterIcon(const Results& results)
{
    std::vector<GachaResultData> cards;
    for (const auto& result : results)
        cards.push_back(GachaResultData::Of(*table, result->CharacterCardId, result->IsNew));
    // One seat for each card, in the same order, so the loop below can use one index for both.
    const std::vector<Seat> seats = SeatsFor(cards);
    // The note appears as soon as one card isn't new, and never for an empty result.
    note->SetActive(!std::ranges::all_of(cards, &GachaResultData::isNew));
    // Persons and rays were moved out of their icons, so destroying the icons alone would leave
    // them behind from the last draw.
    people->DestroyChildren();
    IconParent->DestroyChildren();
    lights->DestroyChildren();
    icons.clear();
    std::set<CharacterId> standing; // Whoever is on several cards stands there once.
    for (std::size_t i = 0; i < cards.size(); ++i) {
        const Seat& seat = seats[i];
        // The copy of the template holds position, angle and scale, and the icon sits inside it.
        // Appear can thus scale the icon without disturbing its seat.
        engine::Node* place = engine::Instantiate(*iconTemplate, IconParent);
        place->SetActive(true);
        place->SetSize(seat.size);
        place->SetScale(seat.scale);
        place->SetAngle(seat.angle);
        place->SetAnchoredPosition(seat.position);
        auto* icon = place->GetInChildren<GachaResultCardIcon>(true);
        icon->Init(cards[i], seat,
                   Bind(this, [this](Own<CardData> card) { OnShowGachaResultDetail(std::move(card)); }));
        // Only after the place has been set, because the light copies its position and scale.
        icon->PutLightInto(*lights);
        // The insertion is tested last: a card without room for a person, or one not yet known,
        // must not use up its character.
        if (seat.person && cards[i].isKnown && standing.insert(cards[i].characterId).second)
            icon->PutPersonInto(*people, cards[i], seat);
        icon->GetNode().SetActive(false);
        icons.emplace_back(icon);
    }
}

Task<bool> GachaResultSceneView::Rest(double seconds)
{
    // Ends at the tap or when the time is up. After a tap the condition stays true, so all later
    // rests end at once.
    return engine::WaitUntil([this] { return isAtOnce; }, engine::Within(seconds), DestroyToken());
}

/// The curtain opens, cards come by turns, and the best ones last. A tap shows all at once.
Task<> GachaResultSceneView::Present(Delegate<void()> onShown)
{
    // Nobody leaves before the guide, who has yet to lead on from here.
    std::optional<TouchBlock::Hold> guided;
    // The hold lives as long as this coroutine, so touches are blocked until PlayGuide at the end
    // has finished.
    if (tutorialUtil->ShouldPlayGuildTutorial())
        guided.emplace();
    panel->SetActive(true);
    // A tap from the last showing would otherwise skip this one as well.
    isAtOnce = false;
    touch->GetNode().SetActive(true);
    Tweens::MoveX(leftCurtain, -660, 0.4F).SetEase(Ease::OutCubic);
    Tweens::MoveX(rightCurtain, 660, 0.4F).SetEase(Ease::OutCubic);
    co_await Rest(0.35);
    for (const auto turn : {GachaResultCardIcon::Turn::Soon, GachaResultCardIcon::Turn::Late,
                            GachaResultCardIcon::Turn::Last}) {
        // Both later turns get the pause, the flash and the sound.
        const bool isBest = turn != GachaResultCardIcon::Turn::Soon;
        for (const auto& icon : icons) {
            if (icon->WhoseTurn() != turn)
                continue;
            if (isBest)
                co_await Rest(0.35);
            // The flag is read anew for each card, so a tap halfway shows the remaining ones at
            // full size at once.
            icon->Appear(isAtOnce);
            if (isBest) {
                // The parent is moved, as the places are the siblings here; the icon is inside one
                // of them.
                icon->GetNode().Parent()->SetAsLastSibling();
                // After a tap the flash starts at 0, or all the remaining best cards would flash
                // together.
                flash->SetAlpha(isAtOnce ? 0.0F : 0.8F);
                Tweens::Kill(flash);
                Tweens::Fade(flash.Get(), 0, 0.4F);
                PlaySE(CommonSE::Achieve);
            }
            // Small cards follow each other quickly: ten of them take 0.6 seconds, while each
            // poster gets 0.34.
            co_await Rest(isBest ? 0.25 : icon->IsStar() ? 0.34 : 0.06);
        }
    }
    touch->GetNode().SetActive(false);
    CountPoints();
    // Rewards wait until the last card is out, so they don't cover the presentation.
    onShown();
    co_await PlayGuide();
}

void GachaResultSceneView::CountPoints()
{
    // Only the label follows the tween; points keeps the old number. Adding 0.5 before the cast
    // rounds to the nearest whole, so 20.6 is shown as 21.
    Tweens::To<float>([this] { return static_cast<float>(points); },
                      [this](const float& value) {
                          exchangePtAfter->SetText(
                              Util::GroupDigits(static_cast<std::int64_t>(value + 0.5F)));
                      },
                      static_cast<float>(pointsAfter), 0.6F)
        .SetTarget(this);
}

// Connecting

void GachaResultScenePresenter::BindToModel()
{
    using View = GachaResultSceneView;
    // The model calls these from AfterBind, each on the view that belongs to this presenter.
    model->OnUpdateUserStatus = Bind(view, &View::UpdateUserStatus);
    model->OnSetGachaButton = Bind(view, &View::SetGachaButton);
    model->OnSetShopTypeUI = Bind(view, &View::SetShopTypeUI);
    model->OnInitCharacterIcon = Bind(view, &View::InitCharacterIcon);
    model->ShowPanel = Bind(view, &View::ShowPanel);
}

void GachaResultScenePresenter::BindToView()
{
    // The other direction: the view knows only these delegates and decides nothing about scenes
    // itself.
    view->OnClose = Bind(model, &GachaResultSceneModel::Close);
    view->OnShowGachaConfirm = Bind(model, &GachaResultSceneModel::ShowGachaConfirmation);
    view->OnShowGachaResultDetail = Bind(model, &GachaResultSceneModel::OpenCardDetails);
}

} // namespace k7n::Gacha
