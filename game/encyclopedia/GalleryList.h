#pragma once

#include "client/ui/icons/CardContent.h"
#include "client/ui/lists/LoopList.h"

namespace k7n {
class CardThumbnail;
class ICardUtil;
} // namespace k7n

namespace k7n::StaffData {

struct StaffDataGalleryInfo : NotShowAttributeCardData
{
    using NotShowAttributeCardData::NotShowAttributeCardData;
    bool isUnlock = false;
};
using GalleryCard = Own<StaffDataGalleryInfo>;

/// A card, as a large picture or as its icon. One that the player doesn't have is locked.
class StaffDataGalleryContent : public LoopContentBase<GalleryCard>
{
    COMPONENT(StaffDataGalleryContent)

public:
    void Init(const Callbacks& actions) override;
    void ShowData(CardLayoutType caption);

private:
    Inject<ICardUtil> cardUtil;
    engine::Optional<CardThumbnail> cardThumbnail;
    engine::Optional<CardContent> cardContent;
    engine::Optional<engine::Label> cardTitle; ///< Large pictures have room for it.
    Ref<engine::Node> cardLock;
};

class StaffDataGalleryContentLoop : public ContentLoopVertical<GalleryCard>
{
    COMPONENT(StaffDataGalleryContentLoop)

public:
    void SetCaption(CardLayoutType value) { caption = value; }

protected:
    void ContentSetInfo(Content& item, const GalleryCard&) override
    {
        static_cast<StaffDataGalleryContent&>(item).ShowData(caption);
    }

private:
    CardLayoutType caption = CardLayoutType::Default;
};

} // namespace k7n::StaffData
