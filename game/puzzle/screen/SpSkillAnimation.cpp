/*
 * Plays the cut-in of a skill, for one role or two, and the text for the combos gained. Initialize
 * must come before Play: it hands each part the time it has to fill, paints the pictures and
 * names, and notes whether there is a partner. Play then starts the solo parts and the contents
 * together and waits out the whole length, while PlayDuo, on a delay of its own, brings in the
 * partner's parts. Within a part, events of its animator switch the speed.
 */
#include "game/puzzle/screen/SpSkillAnimation.h"

#include "client/frame/GradientUtil.h"
#include "engine/core/Finally.h"
#include "engine/core/Loop.h"
#include "engine/draw/Image.h"
#include "engine/text/Label.h"
#include "game/puzzle/screen/Paint.h"

namespace k7n::Puzzle {

REGISTER_COMPONENT(SpSkillCutinSingleAnimator, engine::Component, targetAnimationLength, fixedAnimationLength,
                   animator)
REGISTER_COMPONENT(SpSkillAnimation, engine::Component, duo, soloBack, soloChara, soloName, duoBack, duoChara,
                   duoName, contents, descriptionText, skillIconImage, leaderPicture, combiPicture,
                   leaderGround, combiGround, pieces, filmHoles, leaderNameTexts, leaderSecondNameTexts,
                   combiNameTexts, combiSecondNameTexts)
REGISTER_COMPONENT(SpSkillComboAnimation, engine::Component, comboText, animator)

// One part

void SpSkillCutinSingleAnimator::Initialize(float totalLength)
{
    // What is left for the stretched middle once the fixed beginning and end are taken off. Zero
    // or less means that there is no room for it.
    freeTime = totalLength - fixedAnimationLength;
    animator->On("AdjustSpeed", Bind(this, &SpSkillCutinSingleAnimator::AdjustSpeed));
    animator->On("SetSpeedDefault", Bind(this, &SpSkillCutinSingleAnimator::SetSpeedDefault));
}

void SpSkillCutinSingleAnimator::Play(std::string_view stateName)
{
    // A run that broke off inside the stretched middle would otherwise leave its speed to the next
    // one.
    SetSpeedDefault();
    animator->Play(stateName);
}

void SpSkillCutinSingleAnimator::AdjustSpeed()
{
    constexpr float Fastest = 10;
    // With a target of 1 s, a fixed length of 0.5 s and a total of 2.5 s, 2 s are free: the speed
    // is 0.5, and the authored second takes two. With no free time the division is avoided and the
    // middle rushes by at 10.
    animator->SetSpeed(freeTime > 0 ? targetAnimationLength / freeTime : Fastest);
}

void SpSkillCutinSingleAnimator::SetSpeedDefault()
{
    animator->SetSpeed(1);
}

// The whole

void SpSkillAnimation::Show(const Role& role, engine::Graphic& ground, engine::Image& picture,
                            const std::vector<Ref<engine::Label>>& names,
                            const std::vector<Ref<engine::Label>>& secondNames)
{
    picture.SetSprite(role.picture);
    const auto material = Paint(ground, "Puzzle/CutInGround");
    if (role.colors) {
        // Blue is lowered less than red and green, so the lower end turns darker and a little
        // cooler: a grey of 0.5 becomes 0.36, 0.36, 0.39. Alpha is set to 1.
        const auto darker = [](const engine::Color& c) {
            return engine::Color{c.r * 0.72F, c.g * 0.72F, c.b * 0.78F, 1};
        };
        material->SetColor("_TopColor", role.colors->LeftColor);
        material->SetColor("_BottomColor", darker(role.colors->RightColor));
    }
    for (const auto& label : names)
        label->SetText("<i>" + role.names[0]);
    for (const auto& label : secondNames)
        label->SetText("<i>" + role.names[1]);
}

void SpSkillAnimation::Initialize(const Role& leader, const Role& combi,
                                  engine::Own<engine::Sprite> skillIcon, int animationEndMilliSec,
                                  int newCombiAnimationStartMilliSec)
{
    animationLengthMilliSec = animationEndMilliSec;
    combiAnimationStartMilliSec = newCombiAnimationStartMilliSec;
    hasPartner = combi.picture != nullptr;
    const float whole = static_cast<float>(animationLengthMilliSec) / 1000;
    // The partner's parts start late but must end with the others: of 5000 ms with a start at
    // 2000, they get 3 s.
    const float later = static_cast<float>(animationLengthMilliSec - combiAnimationStartMilliSec) / 1000;
    for (const auto& part : {soloBack, soloChara, soloName, contents})
        part->Initialize(whole);
    for (const auto& part : {duoBack, duoChara, duoName})
        part->Initialize(later);
    for (const auto& holes : filmHoles)
        Paint(*holes, "Puzzle/Film");
    Show(leader, *leaderGround, *leaderPicture, leaderNameTexts, leaderSecondNameTexts);
    if (hasPartner)
        Show(combi, *combiGround, *combiPicture, combiNameTexts, combiSecondNameTexts);
    // Tested before the move below, which hands the icon away.
    skillIconImage->GetNode().SetActive(skillIcon != nullptr);
    skillIconImage->SetSprite(std::move(skillIcon));
}

void SpSkillAnimation::SetPieces(const engine::Own<engine::Sprite>& picture)
{
    pieces->SetActive(picture != nullptr);
    for (engine::Image* piece : pieces->AllInChildren<engine::Image>(true))
        piece->SetSprite(picture);
}

Task<> SpSkillAnimation::Play(std::string description)
{
    // Hides the node however this coroutine is left, so also when the wait below is broken off by
    // an exception.
    const engine::Finally isOver([this] { GetNode().SetActive(false); });
    GetNode().SetActive(true);
    duo->SetActive(false);
    descriptionText->SetText(description);
    soloBack->Play("skillcutin_solo_back");
    soloChara->Play("skillcutin_solo_chara");
    soloName->Play("skillcutin_solo_name");
    contents->Play("skillcutin_contents");
    // Not awaited: it runs beside the wait below, which alone sets the length. The partner's start
    // must lie before the end, or the duo would begin on a node that is already hidden.
    if (hasPartner)
        PlayDuo().Forget();
    co_await engine::Delay(animationLengthMilliSec, DestroyToken());
}

Task<> SpSkillAnimation::PlayDuo()
{
    co_await engine::Delay(combiAnimationStartMilliSec, DestroyToken());
    duo->SetActive(true);
    duoBack->Play("skillcutin_duo_back");
    duoChara->Play("skillcutin_duo_chara");
    duoName->Play("skillcutin_duo_name");
}

void SpSkillComboAnimation::Play(std::uint32_t comboCount)
{
    // Nothing here turns the node off again. A count of 30 reads "+30COMBO", with the number in
    // its own size.
    GetNode().SetActive(true);
    comboText->SetText("<i><size=80>+" + std::to_string(comboCount) + "</size>COMBO");
    animator->Play("SP_combo_in");
}

} // namespace k7n::Puzzle
