#pragma once

#include "client/frame/Mvp.h"
#include "client/models/PuppetController.h"

namespace k7n {
class PuppetCharacterPosAndScaleData;
}

namespace k7n::StaffData {

/// What one of the cast says, and does meanwhile.
struct SpokenLine
{
    std::string sheet;
    std::string cue;
    std::vector<PuppetMotionData> motions;
    double endTime = 0; ///< Of the last motion, after the words.
};

/// One of the cast in a costume. It makes its models below its own object.
class CastPuppet : public engine::Component
{
    COMPONENT(CastPuppet)

public:
    /// Fades over to another costume. The newest request counts. Ends when the model stands there, or when
    /// there is none.
    Task<> Show(std::string fileName, CharacterId character);
    void Clear();
    /// Ends when the character is at rest again; `onSpoken` is told when the words are over.
    Task<> Speak(SpokenLine line, Delegate<void()> onSpoken, CancellationToken token);
    void Rest();

protected:
    void OnDestroy() override { loading.Cancel(); }

private:
    Ref<PuppetCharacterPosAndScaleData> places;

    Ref<PuppetController> puppet;
    engine::CancellationSource loading;
};

} // namespace k7n::StaffData
