#pragma once

#include "client/frame/packs/Home.h"
#include "client/models/PuppetController.h"
#include "client/ui/LatePicture.h"

#include <array>

namespace k7n {
class CardIllustAnimation;
class IBackgroundUtil;
class MainButton;
} // namespace k7n

namespace k7n::Home {

/// Who is at home, and where: one or two characters before a place and in its light, or a card's picture.
/// The newest wish wins, whatever is still loading for an older one.
class HomeStage : public engine::Component
{
    COMPONENT(HomeStage)

public:
    using Models = std::array<PuppetCon, 2>;

    /// The places may keep what stands there already.
    Task<> ShowModels(Models& models, BackgroundId background);
    /// With a smile and a wave, and no word: while the guide speaks, nobody else does.
    void Greet();
    /// The models stand further away, and are seen from head to foot above a panel at the lower edge.
    void StandBack(bool value);
    bool StandsBack() const { return standsBack; }
    /// What hangs on the hour: the place's picture, and the light.
    Task<> RefreshLight(BackgroundId background);
    /// The next card comes from the side, over the old one; from the left for a negative `fromX`.
    Task<> ShowCard(CharacterCardId card, bool isMoving, float fromX);
    void SetMoving(bool value);

    PuppetController* ModelAt(int place) const { return models[static_cast<std::size_t>(place)].puppet; }

    /// While one stands there, and where two do.
    MainButton* MidButton() const { return puppetMidBtn; }
    MainButton* LeftButton() const { return puppetLeftBtn; }
    MainButton* RightButton() const { return puppetRightBtn; }
    MainButton* CardButton() const { return cardBtn; }

private:
    struct Shown
    {
        std::string file;
        Ref<PuppetController> puppet;
    };
    void ShowBackground(BackgroundId background);
    Task<> Place(int place, PuppetCon& con, engine::Vec2 pos, int wish);
    Task<> Light(PuppetController& puppet) const;
    void RemoveModels();
    void PlaceModel(PuppetController& puppet, engine::Vec2 pos, float seconds) const;

    Inject<IBackgroundUtil> backgroundUtil;

    Ref<engine::Image> homeBG;
    Own<engine::Sprite> defaultBgSprite;
    Ref<engine::Node> puppetParent;
    engine::Vec2 centerPos;
    engine::Vec2 leftPos{-330, 0};
    engine::Vec2 rightPos{330, 0};
    Ref<MainButton> puppetMidBtn;
    Ref<MainButton> puppetLeftBtn;
    Ref<MainButton> puppetRightBtn;
    Ref<MainButton> cardBtn;
    Ref<engine::Node> cardIllustParent;
    Ref<CardIllustAnimation> cardIllustPrefab;

    std::array<Shown, 2> models;
    std::string lightingFileName;
    LatePicture background;
    Ref<CardIllustAnimation> cardIllust;
    CharacterCardId currentCard{};
    int wishes = 0;
    bool standsBack = false;
};

} // namespace k7n::Home
