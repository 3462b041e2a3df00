#pragma once

#include "client/ui/lists/LoopList.h"
#include "game/storylists/SectionData.h"

namespace engine {
class BoxGraphic;
class Image;
class Label;
class ParticleSystem;
} // namespace engine

namespace k7n {
class ITextUtil;
class MainButton;
} // namespace k7n

namespace k7n::Story {

/// A section in a list: its name, its marks, and the heart of the player's favourites.
class SectionContent : public LoopContentBase<engine::Own<SectionData>>
{
    COMPONENT(SectionContent)

public:
    /// The callbacks: a tap, and a heart that came or went.
    void Init(const Callbacks& callbacks) override;
    void ShowData();

private:
    void FavBtn_OnClick(const Callbacks& callbacks);
    void SetFavBtn(bool isFavorite);
    void ShowPicture();

    engine::Inject<ITextUtil> textUtil;
    Ref<MainButton> btn;
    Ref<MainButton> favBtn;
    Ref<engine::Node> unFavObj;
    Ref<engine::Node> favObj;
    Ref<engine::ParticleSystem> favMark;   ///< Bursts when a heart comes.
    std::vector<Ref<engine::Label>> title; ///< For each of the three looks below.
    engine::Optional<engine::Label> unLockText;
    Ref<engine::BoxGraphic> ground; ///< Of whose story it is: in his colour, his face.
    Ref<engine::Image> face;
    std::vector<engine::Own<engine::Sprite>> chapterSprites; ///< What stands for the main story.
    Ref<engine::Image> chapter;
    Ref<engine::Node> infoObj;
    Ref<engine::Node> freshObj; ///< Open and not read yet.
    Ref<engine::Node> shadow;   ///< Locked.
    Ref<engine::Node> newMark;
    Ref<engine::Node> bookmarkMark;
    Ref<engine::Node> puzzleMark;
    Ref<engine::Node> cardMark;
    Ref<engine::Node> voiceMark;
};

/// The sections stand upright, however the list leans.
class SectionContentLoop : public ContentLoopVertical<engine::Own<SectionData>>
{
    COMPONENT(SectionContentLoop)

protected:
    void ContentSetInfo(Content& item, const engine::Own<SectionData>& section) override;
    float RestingOffset() const override;
};

} // namespace k7n::Story
