/*
 * Shows off texts, icons and moving things on the gallery's pages. GalleryTexts types its lines in
 * an endless round, each ShowLine calling the next through a tween, and names the link that is
 * tapped. GalleryIcons builds its grid from the files in the icon folder, and GalleryMotion ties
 * buttons to particles, an animator and a movie.
 */
#include "game/gallery/GalleryShow.h"

#include "client/frame/UtilText.h"
#include "engine/anim/Animator.h"
#include "engine/anim/Particles.h"
#include "engine/anim/Tween.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/Image.h"
#include "engine/io/Files.h"
#include "engine/movie/MovieSurface.h"
#include "engine/scene/Templates.h"
#include "engine/text/Label.h"
#include "engine/ui/Button.h"
#include "engine/ui/Toggle.h"
#include "game/gallery/GallerySound.h"

#include <set>

namespace k7n {

using namespace engine;

REGISTER_COMPONENT(GalleryTexts, Component, tagText, linkText, speechText, countText, lines)
REGISTER_COMPONENT(GalleryIcons, Component, icon)
REGISTER_COMPONENT(GalleryMotion, Component, effects, particles, animator, leaveButton, movie, movieSwitch)

// GalleryTexts

void GalleryTexts::OnEnable()
{
    // Each time the page is shown, the speech begins again at its first line and the figure at 0.
    line = 0;
    ShowLine();
    Tweens::To<int>([] { return 0; }, [this](int value) { countText->SetText(Util::GroupDigits(value)); },
                    1'284'500, 0.9F)
        .SetTarget(countText)
        .SetEase(Ease::OutCubic);
}

void GalleryTexts::ShowLine()
{
    constexpr float TimePerLetter = 0.06F;
    constexpr float ReadingTime = 2;
    speechText->SetText(lines[line]);
    // Wraps around: with three lines the order is 0, 1, 2, 0. The list needs at least one line.
    line = (line + 1) % lines.size();
    // Counted after SetText and from the label's characters, not the string's bytes, so tags and
    // multi-byte letters don't distort the pace. 20 characters take 1.2 seconds.
    const int count = static_cast<int>(speechText->Characters().size());
    speechText->SetMaxVisibleCharacters(0);
    // The typing and the pause after it both have speechText as their target, so this stops either
    // one and no second round runs beside the first.
    Tweens::Kill(speechText);
    Tweens::To<int>([] { return 0; }, [this](int value) { speechText->SetMaxVisibleCharacters(value); },
                    count, TimePerLetter * static_cast<float>(count))
        .SetTarget(speechText)
        .SetEase(Ease::Linear)
        .OnComplete(
            [this] { Tweens::DelayedCall(ReadingTime, [this] { ShowLine(); }).SetTarget(speechText); });
}

void GalleryTexts::OnPointerClick(PointerEvent& event)
{
    // The pointer comes in screen coordinates, the link lookup wants the label's own. A tap beside
    // the links leaves the last message standing.
    const std::string link = tagText->LinkAt(ScreenToLocal(tagText->GetNode(), event.position));
    if (!link.empty())
        linkText->SetText("<color=#33FFCC>" + link + "</color> を押しました");
}

// GalleryIcons

void GalleryIcons::Awake()
{
    std::set<std::string> names;
    for (const auto& file : std::filesystem::directory_iterator(ContentPath("pictures/icons"))) {
        const std::string name = file.path().filename().string();
        names.insert(name.substr(0, name.find_first_of("@.")));
    }
    for (const std::string& name : names) {
        Node* cell = Instantiate(*icon, icon->Parent());
        cell->GetInChildren<Image>(true)->SetSprite("icons/" + name);
        cell->GetInChildren<Label>(true)->SetText(name);
    }
}

// GalleryMotion

void GalleryMotion::Start()
{
    for (const Effect& effect : effects) {
        effect.button->onClick.Add(Delegate<void()>(this, [this, name = effect.effect] {
            particles->SetEffect(name);
            // Removes what is left of the previous effect before the new one plays.
            particles->Clear();
            particles->Play();
            GallerySound::PlayEffect("nice_get");
        }));
    }
    leaveButton->onClick.Add(Delegate<void()>(this, [this] { animator->SetTrigger("Leave"); }));
    // The switch says whether the movie runs, Pause whether it stands, hence the negation.
    movieSwitch->onValueChanged.Add(Delegate<void(bool)>(this, [this](bool isOn) { movie->Pause(!isOn); }));
}

} // namespace k7n
