/*
 * Fills a row of the list with a section's data and reports taps and hearts through two callbacks.
 * The loop list hands a section to a row, whose ShowData then sets everything from it. A row may
 * show one section after another, so ShowData must set each mark both ways and leave nothing from
 * the section before.
 */
#include "game/storylists/SectionList.h"

#include "client/frame/ColorUtil.h"
#include "client/frame/TextUtil.h"
#include "client/ui/MainButton.h"
#include "engine/anim/Particles.h"
#include "engine/draw/Image.h"
#include "engine/text/Label.h"
#include "game/storylists/UnlockConditions.h"

namespace k7n::Story {

using engine::Own;

REGISTER_COMPONENT(SectionContent, LoopContent, btn, favBtn, unFavObj, favObj, favMark, title, unLockText,
                   ground, face, chapterSprites, chapter, infoObj, freshObj, shadow, newMark, bookmarkMark,
                   puzzleMark, cardMark, voiceMark)
REGISTER_COMPONENT(SectionContentLoop, BasicLoopList)

void SectionContent::Init(const Callbacks& callbacks)
{
    // The section is looked up at the tap and not bound here, so the buttons follow whatever the
    // row shows by then.
    btn->OnClick.Set({this, [this, callbacks] { callbacks[0](info); }});
    favBtn->OnClick.Set({this, [this, callbacks] { FavBtn_OnClick(callbacks); }});
}

void SectionContent::FavBtn_OnClick(const Callbacks& callbacks)
{
    // The flip comes before the callback, because its receiver reads the new state from the
    // section.
    info->isFavorite = !info->isFavorite;
    callbacks[1](info);
    SetFavBtn(info->isFavorite);
    if (info->isFavorite)
        favMark->Play();
}

void SectionContent::SetFavBtn(bool isFavorite)
{
    favObj->SetActive(isFavorite);
    unFavObj->SetActive(!isFavorite);
}

void SectionContent::ShowData()
{
    // Exactly one of the three looks is active: the shadow when locked, the fresh look when open
    // but unread, else the plain one.
    const bool isFresh = info->isUnlock && info->isUnread;
    for (const auto& label : title)
        label->SetText(info->title);
    infoObj->SetActive(info->isUnlock && !isFresh);
    freshObj->SetActive(isFresh);
    shadow->SetActive(!info->isUnlock);
    ShowPicture();
    newMark->SetActive(info->isUnread);
    bookmarkMark->SetActive(info->isBookMark);
    puzzleMark->SetActive(info->isPuzzleStory);
    cardMark->SetActive(info->isCardReward);
    voiceMark->SetActive(info->isVoiceStory);
    if (unLockText) {
        // Overrides the mark set above: in rows with an unlock text, a locked section isn't shown
        // as new even if it counts as unread. The text itself appears only once the section before
        // has been read.
        newMark->SetActive(isFresh);
        unLockText->GetNode().SetActive(!info->isUnlock && info->isPreSectionRead);
        unLockText->SetText(FilledText(*textUtil, 50100029, {{"<val>", std::to_string(info->key)}}));
    }
    btn->clickSE = info->AsksFirst() ? CommonSE::Open : CommonSE::Decision;
    // Ends a burst that may still be running from an earlier heart.
    favMark->Stop();
    SetFavBtn(info->isFavorite);
    info->isUnlock ? favBtn->ShowButton() : favBtn->HideButton();
}

/// Pictures that follow one another differ.
void SectionContent::ShowPicture()
{
    // Section 3 gets the lively face or a picture at -30, section 4 the calm face or a picture at
    // 30.
    const bool isOdd = info->No() % 2 == 1;
    const bool hasTeller = info->teller != CharacterId{};
    face->GetNode().SetActive(hasTeller);
    chapter->GetNode().SetActive(!hasTeller && !chapterSprites.empty());
    if (hasTeller) {
        ground->fill = ColorUtil::GetCharacterColor(info->teller);
        ground->SetDirty();
        face->SetSprite((isOdd ? "spin/film/lively-" : "spin/film/calm-") +
                        std::to_string(static_cast<int>(info->teller)));
    } else if (!chapterSprites.empty()) {
        constexpr float aside = 30;
        // The pictures repeat when there are more chapters than pictures: with 3 of them, chapter
        // place 7 takes number 1.
        chapter->SetSprite(chapterSprites[static_cast<std::size_t>(info->chapter) % chapterSprites.size()]);
        chapter->GetNode().SetAnchoredPosition(
            {isOdd ? -aside : aside, chapter->GetNode().AnchoredPosition().y});
    }
}

void SectionContentLoop::ContentSetInfo(Content& item, const Own<SectionData>& /*section*/)
{
    // Turns the row back by the list's own angle: in a list at 10 degrees it gets -10.
    item.GetNode().SetAngle(-GetNode().AngleZ());
    static_cast<SectionContent&>(item).ShowData();
}

/// A short list that leans stands in the middle.
float SectionContentLoop::RestingOffset() const
{
    // Content of 400 in a view of 1000 gives -300, half of the free space; content longer than the
    // view gives 0.
    return GetNode().AngleZ() != 0 ? std::min(0.0F, (ContentLength() - ViewLength()) / 2) : 0;
}

} // namespace k7n::Story
