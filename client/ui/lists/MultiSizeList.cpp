/*
 * Lays out a vertical list of uneven lines by showing each entry once on a hidden object and
 * adding up the heights. Measure() leaves the running sums in lineEnds, from which the line
 * starts, the content's length and the first visible line are read. So it has to run before the
 * base class refreshes or follows the entries.
 */
#include "client/ui/lists/MultiSizeList.h"

#include "engine/core/Log.h"

#include <algorithm>
#include <cmath>

namespace k7n {

COMPONENT_FIELDS(MultiSizeList, BasicLoopList)

/// As many as are needed for the smallest entries; none before they are measured.
int MultiSizeList::PoolLines() const
{
    // A view of 450 over entries of 90 with gaps of 10 needs ceil(4.5) + 1 = 6 lines.
    return minHeight > 0 ? static_cast<int>(std::ceil(ViewLength() / (minHeight + verticalSpace))) + 1 : 0;
}

void MultiSizeList::Measure()
{
    if (!sizeCheckContentBase)
        sizeCheckContentBase =
            MakeContent(contentsParent->Parent() ? *contentsParent->Parent() : *contentsParent);
    isGuessed = !GetNode().IsActive();
    lineEnds.clear();
    engine::Node& check = sizeCheckContentBase->GetNode();
    float smallest = 0;
    float end = 0;
    float tallest = 0;
    for (int entry = 0; entry < EntryCount(); ++entry) {
        check.SetActive(true); // Texts measure themselves only while they are active.
        Fill(*sizeCheckContentBase, [&] { ShowEntry(*sizeCheckContentBase, entry); });
        const float height = LengthOf(*sizeCheckContentBase);
        smallest = entry == 0 ? height : std::min(smallest, height);
        tallest = std::max(tallest, height);
        // In two columns, heights of 40, 60 and 50 with a gap of 10 give the ends 70 and 130.
        if ((entry + 1) % columns == 0 || entry + 1 == EntryCount()) {
            end += std::exchange(tallest, 0) + verticalSpace;
            lineEnds.push_back(end);
        }
    }
    check.SetActive(false);

    if (EntryCount() == 0)
        return;
    if (smallest <= 0) {
        engine::LogError("multiSizeContentBaseのサイズが0になるときがあります。");
    } else if (minHeight <= 0 || smallest < minHeight) {
        // It only ever falls, so the pool can grow here but never shrinks.
        minHeight = smallest;
        GrowPool(std::max(lines, PoolLines()));
    } else {
        engine::LogInfo("新規でコンテンツを生成する必要はありません");
    }
}

void MultiSizeList::OnEnable()
{
    BasicLoopList::OnEnable();
    if (std::exchange(isGuessed, false))
        FollowEntries();
}

void MultiSizeList::RefreshScrollContents()
{
    Measure();
    BasicLoopList::RefreshScrollContents();
}

void MultiSizeList::FollowEntries()
{
    Measure();
    if (EntryCount() == 0)
        engine::LogWarning("Info数が0です。");
    BasicLoopList::FollowEntries();
}

float MultiSizeList::LineStart(int line) const
{
    if (line <= 0 || lineEnds.empty())
        return topSpace;
    return topSpace + lineEnds[std::min(static_cast<std::size_t>(line), lineEnds.size()) - 1];
}

float MultiSizeList::ContentLength() const
{
    return LineStart(LineCount()) + bottomSpace;
}

int MultiSizeList::FirstLine() const
{
    const auto line = std::ranges::upper_bound(lineEnds, Offset() - topSpace) - lineEnds.begin();
    return std::min(static_cast<int>(line), std::max(LineCount() - 1, 0));
}

void MultiSizeList::Place(LoopContent& item)
{
    item.SetPos(PlaceAt(LineStart(item.Line()) + LengthOf(item) / 2, item.Column()));
}

} // namespace k7n
