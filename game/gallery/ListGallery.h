/*
 * Sample entries, the content that draws them and the lists that hold them. SampleList is a layer
 * over any list type from the client: it answers the list's request to fill a place by calling
 * SampleContent::Show. The three named lists differ only in the base they pass to it, and
 * ListGallery starts them and handles taps on presents.
 */
#pragma once

#include "client/ui/lists/AutoSwipeList.h"
#include "client/ui/lists/FadeInList.h"
#include "engine/math/Math.h"

#include <string>

namespace engine {
class BoxGraphic;
class Label;
} // namespace engine

namespace k7n {

class MainButton;

struct SampleEntry
{
    std::string title;
    std::string icon;
    engine::Color color;
    engine::Color colorEnd{0, 0, 0, 0}; ///< Where its ground ends in another one.
    // Only the title counts: two entries with the same title are equal whatever their icon or
    // colours. Receive removes presents by this, so titles in one list should differ.
    bool operator==(const SampleEntry& other) const { return title == other.title; }
};

/// Shows as much of an entry as it has parts for.
class SampleContent : public LoopContentBase<SampleEntry>
{
    COMPONENT(SampleContent)

public:
    void Init(const Callbacks& actions) override;
    void Show();

private:
    // Each part may be missing, so the code must test it before use.
    engine::Optional<engine::Label> title;
    engine::Optional<engine::Image> icon;
    engine::Optional<engine::BoxGraphic> ground;
    engine::Optional<MainButton> button;
};

template <class TList>
class SampleList : public TList
{
protected:
    void ContentSetInfo(LoopContentBase<SampleEntry>& item, const SampleEntry& /*entry*/) override
    {
        // Unchecked cast: the places of such a list must be SampleContent.
        static_cast<SampleContent&>(item).Show();
    }
};

class SampleBanners : public SampleList<AutoSwipePageContentLoopHorizontal<SampleEntry>>
{
    COMPONENT(SampleBanners)
};
class SampleDial : public SampleList<StaggeredPageContentLoopHorizontal<SampleEntry>>
{
    COMPONENT(SampleDial)
};
class SamplePresents : public SampleList<FadeInContentLoopVertical<SampleEntry>>
{
    COMPONENT(SamplePresents)
};

/// The gallery's page of lists.
class ListGallery : public engine::Component
{
    COMPONENT(ListGallery)

protected:
    void Start() override;

private:
    void Receive(const SampleEntry& present);

    Ref<SampleBanners> banners;
    Ref<SampleDial> dial;
    Ref<SamplePresents> presents;
};

} // namespace k7n
