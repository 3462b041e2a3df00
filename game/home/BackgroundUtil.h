/*
 * Declares the service behind IBackgroundUtil: three loading tasks and a set of lookups by
 * background id. It keeps no state of its own beyond the injected tables, user data and texts, so
 * a lookup by time may give another file an hour later.
 */
#pragma once

#include "client/frame/services/Home.h"

namespace k7n {

class ITable;
class ITextUtil;
class IUserData;
struct MstBackgroundDetail;

/// The home screen's backgrounds have a picture and a light for each time of the day.
class BackgroundUtil final : public IBackgroundUtil
{
public:
    Task<> BackgroundResourceLoad() override;
    Task<> LiveClipResourceLoad(std::vector<CharacterCardId> cardList) override;
    Task<> PuppetResourceLoad(std::vector<std::string> puppetList) override;

    std::string GetHomeBackgroundFileName(BackgroundId id) override;
    std::string GetHomeBackgroundFileName(BackgroundDetailId id) override;
    std::string GetHomeLightingFileName(BackgroundId id) override;
    std::string GetHomeBackgroundIconFileName(BackgroundId id) override;
    std::string GetHomeBackgroundName(BackgroundId id, bool isSetFormat) override;

private:
    TimeDivisionId GetTimeDivisionId() const;
    // Null if no row fits the present time and none has the zero division; check before use.
    const MstBackgroundDetail* DetailForNow(BackgroundId id) const;

    Inject<ITable> table;
    Inject<IUserData> userData;
    Inject<ITextUtil> textUtil;
};

} // namespace k7n
