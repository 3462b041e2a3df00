/*
 * Fills and opens the popup in one call: Init keeps the closing callback, picks the texts by type,
 * wires the button, shows the player if one is given, and then starts the opening. The button and
 * CurtainCallBack share one way out, which hands on the kept callback. ShowPlayer takes its room
 * from the main text's current size, so a second run on the same window would shrink the text
 * again.
 */
#include "client/ui/icons/FriendPopUpSSWindow.h"

#include "client/frame/ColorUtil.h"
#include "client/frame/TextUtil.h"
#include "client/ui/MainButton.h"
#include "client/ui/Sound.h"
#include "client/ui/icons/CardContent.h"
#include "client/user/OthersCards.h"
#include "engine/draw/Image.h"
#include "schema/ITable.h"
#include "schema/master/Cards.h"

namespace k7n::Friend {

REGISTER_COMPONENT(FriendPopUpSSWindow, PopUpBase, titleSS, mainTextSS, btnSS, glad, calm, player, ground,
                   cardIcon, userName, rankLabel)

void FriendPopUpSSWindow::Init(FriendPopUpType type, const engine::Shared<FriendInfo>& friendInfo,
                               Delegate<void()> closed)
{
    _closeCallBack = std::move(closed);
    const auto textOf = [](FriendPopUpType kind) {
        switch (kind) {
        case FriendPopUpType::Follow:
            return 10900031;
        case FriendPopUpType::UnFollow:
            return 10900030;
        case FriendPopUpType::FollowerUnfollow:
            return 10900043;
        default:
            return 10900017;
        }
    };
    // Without a player the name is empty, yet the placeholder still gets a value.
    const StringReplaceParam name[] = {{"<val>", friendInfo ? AsPlainText(friendInfo->UserName) : ""}};
    textUtil->SetLabelText(titleSS, type == FriendPopUpType::Text ? 10900012 : 10900025);
    textUtil->SetLabelText(mainTextSS, textOf(type), name);
    btnSS->OnClick.Set(Bind(this, &FriendPopUpSSWindow::CurtainCallBack));
    // Exactly one of the two figures is active, and every type but Follow gets the calm one.
    glad->SetActive(type == FriendPopUpType::Follow);
    calm->SetActive(type != FriendPopUpType::Follow);
    if (friendInfo)
        ShowPlayer(friendInfo);
    PlaySE(CommonSE::Decision);
    OpenWindow().Forget();
}

void FriendPopUpSSWindow::ShowPlayer(const engine::Shared<FriendInfo>& friendInfo)
{
    player->SetActive(true);
    const auto card = CardOfOther(friendInfo->ProfileCharacterCard, friendInfo);
    cardIcon->SetInfo(card);
    cardIcon->SetLayout(CardLayoutType::Default);
    cardIcon->NotTap();
    const auto* row = table->MstCharacterCardTable->TryFindByCharacterCardId(card->CharacterCardId);
    // A card without a master row falls back to the colour for the zero character id.
    ground->SetColor(ColorUtil::GetCharacterColor(row ? row->CharacterId : CharacterId{}));
    userName->SetPlainText(friendInfo->UserName);
    const StringReplaceParam rank[] = {{"<val>", std::to_string(friendInfo->Rank)}};
    textUtil->SetLabelText(rankLabel, 10900032, rank);

    // The text loses the player's height and moves down by half of it. With a centred pivot its
    // bottom edge then stays put: 300 tall at y 0 and a player of 100 give 200 tall at y -50, so
    // the top drops from 150 to 50 and the bottom remains at -150.
    engine::Node& words = mainTextSS->GetNode();
    const float height = player->Size().y;
    words.SetSizeDelta({words.SizeDelta().x, words.SizeDelta().y - height});
    words.SetAnchoredPosition({words.AnchoredPosition().x, words.AnchoredPosition().y - height / 2});
}

} // namespace k7n::Friend
