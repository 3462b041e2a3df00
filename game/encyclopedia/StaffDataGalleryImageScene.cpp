/*
 * Fills a screen with one card's illustration, its rarity and a line naming the character and the
 * card. AfterBind joins master data and the player's own record into one info struct and sends it
 * through OnInit to the view's Init, which writes the widgets. In the other direction, a press of
 * the full-screen button reaches OpenFullScreenScene through the view's delegate.
 */
#include "game/encyclopedia/StaffDataGalleryImageScene.h"

#include "client/frame/CardData.h"
#include "client/frame/screens/SceneLoaderManager.h"
#include "client/frame/services/Cards.h"
#include "client/ui/MainButton.h"
#include "client/ui/SimpleToggle.h"
#include "client/ui/illust/CardIllustAnimation.h"
#include "client/user/UserData.h"
#include "client/user/UserTables.h"
#include "engine/text/Label.h"
#include "schema/ITable.h"
#include "schema/master/Cards.h"
#include "schema/messages/Player.h"

namespace k7n::StaffData {

REGISTER_COMPONENT(StaffDataGalleryImageSceneView, View, cardIllustAnimation, rarityText, infoText,
                   liveClipToggle, fullScreenButton)
REGISTER_COMPONENT(StaffDataGalleryImageSceneLifeTimeScope, MVPLifetimeScope)

void StaffDataGalleryImageSceneModel::AfterBind()
{
    const MstCharacterCard& card = table->MstCharacterCardTable->FindByCharacterCardId(Card());
    const auto own = userData->UserCharacterCardTable->FindById(Card());
    // Only an owned SSR card ranked above RevisionRank::Two can move; one at Two stays still. The
    // test of own comes before its rank is read, since the player may lack the card.
    OnInit({.cardId = Card(),
            .charactername = characterUtil->GetCharacterJpnName(card.CharacterId),
            .cardName = std::string(card.CharacterCardName),
            .rarity = card.CardRarityCode,
            .isLiveClip =
                card.CardRarityCode == CardRarityCode::SSR && own && own->RevisionRank > RevisionRank::Two});
    Model::AfterBind();
}

void StaffDataGalleryImageSceneModel::OpenFullScreenScene()
{
    sceneLoaderManager->OpenCardFullScreenScene(engine::New<CardData>(Card()));
}

void StaffDataGalleryImageSceneView::Initialize()
{
    cardIllustAnimation->Init(true, true);
    liveClipToggle->Onclick = {this,
                               [this](bool isOn) { cardIllustAnimation->SetPlayAnimation(isOn, true); }};
    // The lambda looks the delegate up at press time, so the presenter may bind it after this has
    // run.
    fullScreenButton->OnClick.Set(Bind(this, [this] { OnClickedFullScreenButton(); }));
}

void StaffDataGalleryImageSceneView::Init(const StaffDataGalleryIamgeInfo& info)
{
    rarityText->SetText(EnumText(info.rarity));
    infoText->SetText(info.charactername + " [" + info.cardName + "]");
    // A card that can't move has its toggle hidden as well as off, so the player can't start the
    // animation by hand.
    liveClipToggle->GetNode().SetActive(info.isLiveClip);
    liveClipToggle->SetIsOn(info.isLiveClip);
    cardIllustAnimation->SetCharacterCard(info.cardId, CardIllustType::Home, true);
    cardIllustAnimation->SetPlayAnimation(info.isLiveClip, false);
}

} // namespace k7n::StaffData
